/*
 * Follows documents through what people do around them: comments, history, attachments, baskets
 * and the inbox, with requests made on the main channel to stores that register when imported. One
 * platform serves all tests, so they work on documents of their own where they change something.
 * Two shared mocks watch side effects: `reported` sees failures that reach the global error
 * handling, `counted` sees changes of the comment count. Both are reset after each test, and the
 * request log is emptied before each.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import Baskets from '@/corvex/collections/baskets.coll';
import Attachment from '@/corvex/models/attachment.model';
import Basket from '@/corvex/models/basket.model';
import Entity from '@/corvex/models/entity.model';
import Hashtag from '@/corvex/models/hashtag.model';
import { mainChannel } from '@/message-channels';
import './activity.store';
import './attachment.store';
import './basket-article.store';
import './basket.store';
import './comment.store';
import './documents/capitalized-document.store';
import './inbox.store';
import './user.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
const reported = vi.fn();
const counted = vi.fn();

beforeAll(async () => {
  platform = await startPlatform();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  // The comment store makes this request whenever a count changes; the mock answers in place of a
  // page and records the change and the document.
  mainChannel.reply('comments:updateTotalCommentCount', counted);
});
afterAll(() => platform.close());
// Setting the length empties the array that the platform itself writes to; a new array would no
// longer receive requests.
beforeEach(() => void (platform.sent.length = 0));
afterEach(() => {
  reported.mockReset();
  counted.mockReset();
});

/**
 * Addresses are decoded to be readable here, so these checks don't show how a character was
 * encoded.
 */
const urls = () => platform.sent.map(({ method, url }) => `${method} ${decodeURIComponent(url)}`);
/**
 * A request without a body keeps its place in the result, so `bodies()` and `urls()` stay in step.
 */
const bodies = () => platform.sent.map(({ body }) => body && (JSON.parse(body) as unknown));
const read = (id: number) => mainChannel.request('store:capitalized-document:getItem', { id });

describe('comments', () => {
  it('are written, answered, changed and found, whatever they hold', async () => {
    const document = await read(1400);
    const load = () => mainChannel.request('store:comments:getCollection', { document, withReplies: true });
    const list = await load();
    expect(urls().at(-1)).toBe(
      'GET /capitalized-documents/1400/comments?with_replies=true&page=1&perPage=1000',
    );
    // The text holds both bare signs and a ready-made entity: it must come back unchanged, neither
    // escaped nor decoded.
    const text = `Is R&D < 5% or "&lt;"?`;
    const comment = await mainChannel.request('store:comments:addNewComment', text, document, list);
    expect([comment.get('content'), list.includes(comment), counted.mock.calls]).toEqual([
      text,
      true,
      [[1, document]],
    ]);

    const replies = mainChannel.request('store:comments:createEmptyCommentCollection', document);
    // The reply is created in a list of its own; the store's success callback then adds it to the
    // replies of `comment`, which the check below looks at.
    const reply = await mainChannel.request('store:comments:addNewReply', 'Yes', replies, comment, document);
    expect(bodies().at(-1)).toEqual({ parentId: comment.id, content: 'Yes' });
    expect([comment.get('replies').models, reply.get('parent')]).toEqual([[reply], comment]);

    await mainChannel.request('store:comments:updateCommentOrReply', reply, 'No');
    expect([urls().at(-1), bodies().at(-1), reply.get('content')]).toEqual([
      `PUT /capitalized-documents/1400/comments/${reply.id}`,
      { content: 'No' },
      'No',
    ]);
    const search = (query: string) => mainChannel.request('store:comments:searchComments', document, query);
    // The search asked first is answered last. The store compares the options of the list with
    // those of each search, so the late answer to 'nowhere' is dropped and both promises give the
    // one list with the hits for 'No'.
    await platform.fail({ path: 'q=nowhere', delay: 100 });
    const [late, found] = await Promise.all([search('nowhere'), search('No')]);
    expect([late === found, found.includes(reply)]).toEqual([true, true]);
    expect((await load()).map(({ id }) => id)).toContain(comment.id);
  });

  it('leave at once when they are deleted, and come back when they can’t be', async () => {
    const document = await read(1401);
    const list = await mainChannel.request('store:comments:getCollection', { document });
    const add = (text: string) => mainChannel.request('store:comments:addNewComment', text, document, list);
    // The elements are awaited in turn, so 'One' is saved before 'Two' is sent.
    const [first, second] = [await add('One'), await add('Two')];
    const replies = mainChannel.request('store:comments:createEmptyCommentCollection', document);
    const answer = (text: string) =>
      mainChannel.request('store:comments:addNewReply', text, replies, first, document);
    const [, other] = [await answer('So?'), await answer('Well')];
    // Two comments and two replies have been counted by now; those four calls would blur the
    // checks below.
    counted.mockReset();
    // Like one that came with its comment, whose list knows no document.
    replies.remove(other);
    void mainChannel.request('store:comments:deleteCommentById', { model: other });
    // The deletion resolves before the server has answered, while the count changes after it,
    // hence the wait. A reply without replies counts as 1.
    await vi.waitFor(() => expect(counted).toHaveBeenCalledWith(-1, document));
    counted.mockReset();

    await platform.fail({ path: '/comments/', method: 'DELETE', status: 500 });
    // Taken before the removal, because a comment that can't be deleted must return to the same
    // index and not to the end.
    const place = list.indexOf(first);
    const remove = () => mainChannel.request('store:comments:deleteCommentById', { model: first });
    // The promise is resolved although the DELETE is going to fail: the comment leaves first, and
    // the server's answer comes later.
    expect(remove().state()).toBe('resolved');
    expect(list.includes(first)).toBe(false);
    await vi.waitFor(() => expect(reported).toHaveBeenCalled());
    // The count changes on success alone, so the failed deletion leaves it untouched and has
    // nothing to take back.
    expect([list.indexOf(first), counted.mock.calls.length]).toEqual([place, 0]);

    void remove();
    // 'Well' is gone and 'So?' is left, so the comment and its one reply make 1 + 1 = 2.
    await vi.waitFor(() => expect(counted).toHaveBeenCalledWith(-2, document));
    expect([list.includes(first), list.includes(second)]).toEqual([false, true]);
  });

  it('of an entity have an address of their own, and a server may refuse changes', async () => {
    const document = Entity.findOrCreate({ id: 42 });
    const list = await mainChannel.request('store:comments:getCollection', { document });
    const comment = await mainChannel.request('store:comments:addNewComment', 'Who?', document, list);
    // For 405 the store prevents the default handling: the caller's promise is still rejected, but
    // no global error is reported and the old text stays.
    await platform.fail({ path: '/comments/', method: 'PUT', status: 405 });
    const change = mainChannel.request('store:comments:updateCommentOrReply', comment, 'What?');
    await expect(change).rejects.toBeDefined();
    expect([reported.mock.calls.length, comment.get('content')]).toEqual([0, 'Who?']);
    expect(urls().at(-1)).toBe(`PUT /entity/42/comments/${comment.id}`);
  });
});

it('the history of a document tells who did what', async () => {
  const model = await read(1402);
  const logs = (await mainChannel.request('store:activity:getActivity', { model }))!;
  expect(logs.last()!.get('data')).toEqual([expect.objectContaining({ action: 'capitalize' })]);
  expect(logs.first()!.get('time')).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/);
  platform.sent.length = 0;
  // A hashtag has no history to ask for: the answer is undefined, given at once and without a
  // request. The state is read before the `await`, which would hide a delay.
  const none = mainChannel.request('store:activity:getActivity', { model: new Hashtag({ id: 1 }) });
  expect([none.state(), await none, platform.sent.length]).toEqual(['resolved', undefined, 0]);
});

describe('attachments', () => {
  it('show a name, a title and a picture even where the server has none', () => {
    const file = (attributes: object) => {
      const { name, title, thumbnail } = new Attachment(attributes).toJSON();
      return [name, title, thumbnail];
    };
    const standard = '/m/corvex/assets/img/default-video-thumbnail.png';
    expect(file({ fileName: 'a_b.pdf' })).toEqual(['a_b.pdf', '', standard]);
    // A video without a title gets one from its file name, less the ending and with spaces for
    // underscores; the PDF above gets an empty one. Where there is a name, as in the next line,
    // the title follows it.
    expect(file({ fileName: 'a_b.mp4' })).toEqual(['a_b.mp4', 'a b', standard]);
    expect(file({ fileName: 'x.mp4', name: 'Talk', thumbnail: '/t' })).toEqual(['Talk', 'Talk', '/t']);
    expect(new Attachment({ fileName: 'a.mp4' }).toJSON({ body: true })).not.toHaveProperty(
      'thumbnail',
      standard,
    );
  });

  it('leave their document', async () => {
    const documents = await mainChannel.request('store:capitalized-document:getCollection', {
      filters: { filetype: 'pdf' },
    });
    const document = documents.first()!;
    const file = document.get('attachments').first()!;
    // The file knows the document it belongs to and may be deleted; an attachment that stands
    // alone may not.
    expect([file.get('article'), file.canDelete(), new Attachment().canDelete()]).toEqual([
      document,
      true,
      false,
    ]);
    const remove = () =>
      mainChannel.request('store:attachment:delete', { id: file.id!, docId: document.id! });
    platform.sent.length = 0;
    // The second removal begins when the first is done. It finds the file gone from the document
    // and answers true without a request, so a repeated click does no harm.
    expect([await remove(), await remove()]).toEqual([true, true]);
    expect(urls()).toEqual([`DELETE /attachments/${file.id}?docId=${document.id}`]);
    expect(document.get('attachments').includes(file)).toBe(false);
  });

  it('are made from the videos of a page, unless somebody stops it', async () => {
    const model = await read(1403);
    await mainChannel.request('store:capitalized-document:extractVideos', { model });
    const video = model.get('attachments').find((file) => file.isTmpVideoFile())!;
    const id = video.getVideoProgressJobName() as string;
    const status = () => mainChannel.request('store:attachment:getVideoJobStatus', { id });
    expect(await status()).toMatchObject({ step: 0, total: 4 });
    await mainChannel.request('store:attachment:cancelMMServerTask', { id });
    // Stopping the job puts it at step 4 of 4, so whoever waits for the last step stops waiting
    // too.
    expect(await status()).toMatchObject({ step: 4 });
    await platform.fail({ path: 'get-media-exif', status: 500 });
    // The failure reaches the caller but not the global handling.
    await expect(mainChannel.request('store:attachment:getMediaExif', { id: 3 })).rejects.toBeDefined();
    expect(reported).not.toHaveBeenCalled();
  });
});

describe('baskets', () => {
  it('are listed by their names, the inbox first', async () => {
    const names = (...baskets: [string, number][]) =>
      new Baskets(baskets.map(([name, basketType]) => ({ name, basketType }))).pluck('name');
    // Type 2 comes before type 1 whatever the names are; within a type, capitals make no
    // difference.
    expect(names(['beta', 1], ['Alpha', 1], ['Mine', 2])).toEqual(['Mine', 'Alpha', 'beta']);
    // Types 2 and 3 are sorted together by name, and É counts as an E; by character codes Éole
    // would follow Zeta.
    expect(names(['Zeta', 2], ['Éole', 2], ['Alpha', 3])).toEqual(['Alpha', 'Éole', 'Zeta']);

    const request = { withOwners: true, statut: 'all', docType: 'all' };
    const baskets = await mainChannel.request('store:basket:getCollection', request);
    expect(urls()).toEqual(['GET /baskets?with_owners=true&statut=all&docType=all']);
    expect(baskets.first()!.get('owners').length).toBe(1);
    const options = { id: 7, action: 'export', withOwners: true };
    // The id and the action become parts of the path, while the flag goes into the query.
    expect(new Basket(options).url()).toBe('/rest/baskets/7/export?with_owners=true');
  });

  it('hold documents with texts of their own', async () => {
    const id = (await mainChannel.request('store:basket:getCollection')).last()!.id!;
    const basket = await mainChannel.request('store:basket:getItem', { id, withArticles: true });
    const article = basket.get('articles').first()!;
    // Kept from before the update, to show that the new title belongs to the basket's entry and
    // the document keeps its own.
    const { title } = article.get('article')!.attributes;
    expect([article.get('basket'), article.get('displayTitle')]).toEqual([basket, title]);
    const update = (data: object, error?: () => void) =>
      mainChannel.request('store:basket-article:update', { model: article, data, error });
    await update({ title: 'In short' });
    expect([article.get('displayTitle'), article.get('article')!.get('title')]).toEqual(['In short', title]);
    const violations: unknown[] = [];
    await mainChannel
      .request('store:basket-article:update', {
        model: article,
        data: { title: 'x'.repeat(2000) },
        // The handler prevents the default, which keeps `reported` at 0. The promise is rejected
        // all the same, so the `catch` lets the test reach its check; had the handler not run,
        // `violations` would be empty.
        error(_object, response, event) {
          event.preventDefault();
          violations.push(response.responseJSON!.violations![0]!.propertyPath);
        },
      })
      .catch(() => undefined);
    expect([violations, reported.mock.calls.length]).toEqual([['title'], 0]);
  });
});

it('the inbox takes what others recommend, and its owner saves it or lets it go', async () => {
  const count = () => mainChannel.request('store:inbox:getCount');
  const [inbox, before] = await Promise.all([mainChannel.request('store:inbox:getModel'), count()]);
  // The model and the count are asked for together and share a single request.
  expect(urls()).toEqual(['GET /inbox/get-count']);
  expect(before).toMatchObject({ basketId: inbox.id, articlesCount: inbox.get('articlesCount') });

  const request = { docId: 1404, recipients: ['User:2:Hugo Lambrecht'] };
  await mainChannel.request('store:capitalized-document:addToInbox', request);
  const list = await mainChannel.request('store:inbox:getDocList', { state: { pageSize: 100 } });
  expect(urls().at(-1)).toBe(
    'GET /inbox/get-doclist?filter_state=basket_article_unprocessed&page=1&perPage=100',
  );
  const model = list.get(1404)!;
  expect(model.get('userState')).toBe('basket_article_unprocessed');

  const data = { basketId: before.basketId, docId: 1404 };
  const state = 'basket_article_saved';
  const saved = vi.fn();
  await mainChannel.request('store:basket-article:updateUserState', {
    model,
    data: { ...data, state },
    success: saved,
  });
  expect(saved.mock.calls[0]![0]).toBe(model);
  await list.getFirstPage({ state: { filter_state: state } });
  // The list now asks for saved documents, and the same model object must be found in it under its
  // new state.
  expect(list.includes(model)).toBe(true);
  expect(await count()).toMatchObject({ articlesCount: before.articlesCount + 1 });
  await mainChannel.request('store:basket-article:deleteByDocId', { model, data });
  expect(await count()).toMatchObject({ articlesCount: before.articlesCount });
  // The inbox model was read at the start and isn't asked for again here: its count has to follow
  // the changes by itself.
  expect(inbox.get('articlesCount')).toBe(before.articlesCount);

  // On another device he has let it go already: what is remembered here is older than that.
  await read(1404);
  platform.sent.length = 0;
  await mainChannel.request('store:basket-article:deleteByDocId', { model, data });
  await read(1404);
  // The GET shows that a deletion makes the store forget the document, which was read just before;
  // otherwise the second read could be answered from memory with the old state.
  expect(platform.sent.map(({ method }) => method)).toEqual(['DELETE', 'GET']);
  expect(reported).not.toHaveBeenCalled();
});
