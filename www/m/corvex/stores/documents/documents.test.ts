/*
 * Runs the document stores end to end: requests go out over `mainChannel`, a platform started for
 * the tests answers them, and the checks look at the models that come back and at the requests
 * recorded in `platform.sent`. The stores imported without a name are loaded for their side
 * effect, since loading them registers their replies on the channel. Platform and models live as
 * long as the whole run, so what one test changes on the server is still there for the next. The
 * log of requests and the mocks start empty for each test.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import App from '@/app';
import CapitalizedDocuments from '@/corvex/collections/documents/capitalized-documents.coll';
import IndexedDocuments from '@/corvex/collections/documents/indexed-documents.coll';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import IndexedDocument from '@/corvex/models/documents/indexed-document.model';
import { Events } from '@/events';
import { Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import '@/corvex/stores/widget.store';
import './capitalized-document-duplicate.store';
import './document.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
/**
 * The mock below is hoisted above the imports, so its factory may run before this constant exists.
 * That works because `said` is read inside the inner functions, when a message is shown, and not
 * when the module is built.
 */
const said = vi.fn();
vi.mock('@/ui/SnackBar/SnackBar.module', () => ({
  default: () => ({
    warning: (text: string) => said('warning', text),
    error: (text: string) => said('error', text),
  }),
}));
/**
 * Counts the HTTP errors that reach the global handler, which tells a failure that the caller
 * dealt with from one that was left to the application.
 */
const reported = vi.fn();

// One platform serves all tests, and its documents keep what was done to them. Tests that change a
// document by a fixed id therefore use one of their own: 1490 ends in the trash, 1491 gets a new
// author.
beforeAll(async () => {
  platform = await startPlatform();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
});
afterAll(() => platform.close());
// Empties the array in place, because the platform goes on writing to this same one.
beforeEach(() => void (platform.sent.length = 0));
// Both the switch to external documents and the recorded calls would otherwise leak into later
// tests, where exact addresses and call counts are compared.
afterEach(() => {
  App.setExternalDocuments(false);
  said.mockReset();
  reported.mockReset();
});

/**
 * Addresses are decoded to keep the expectations legible. Decoding also checks the escaping of a
 * percent sign: a bare `%` followed by `&` would make `decodeURIComponent` throw.
 */
const urls = () => platform.sent.map(({ method, url }) => `${method} ${decodeURIComponent(url)}`);
/**
 * A request without a body stays as it is, as there is nothing to parse.
 */
const bodies = () => platform.sent.map(({ body }) => body && (JSON.parse(body) as unknown));
/**
 * The cache is off so that a read reaches the server and shows up in the log; `flags` come last
 * and can turn it on again.
 */
const read = (id: number, flags: object = {}) =>
  mainChannel.request('store:capitalized-document:getItem', { id, useCache: false, ...flags });
const search = (request: object) => mainChannel.request('store:capitalized-document:getCollection', request);

describe('documents of the platform', () => {
  it('come with what is asked for, as one model each', async () => {
    const document = await read(1500, { with_tags: true, withRubrique: true, withDupScore: true });
    expect(urls()).toEqual([
      'GET /capitalized-documents/1500?with_tags=true&with_rubriques=true&with_duplicateScore=true',
    ]);
    expect(document.get('hashtags').first()!.get('value')).toMatch(/^[\w-]+$/);
    expect([document.getType(), document.hasEditRights(), document.getStoreName()]).toEqual([
      'CapitalizedDocument',
      true,
      'capitalized-document',
    ]);
    const list = await search({ filters: { doctype: 'syn' }, includes: { with_stats: true } });
    expect(list).not.toHaveLength(0);
    expect(list.getExtra('doc_type')).toContainEqual(expect.objectContaining({ key: 'synthesis' }));
    const annexed = list.first()!;
    // The list and a lookup by id must give the same object, or a change made through one would be
    // missed by the other.
    expect(CapitalizedDocument.find(annexed.id)).toBe(annexed);
  });

  it('are searched by words, filters, period and page, whatever the words hold', async () => {
    // Direction 1 stands for descending here: the address below carries `order[dateArticle]=desc`,
    // and the newest document comes first.
    const collection = new CapitalizedDocuments([], {
      paginatorOptions: { pageSize: 5, currentSort: { key: 'dateArticle', direction: 1 } },
    });
    await search({
      collection,
      query: 'solar OR "green hydrogen"',
      filters: { rubrique: [1], language: 'en' },
      archiveConf: { sliderValue: 'oneYear', from: '', to: '', since: '' },
    });
    expect(urls()).toEqual([
      'GET /capitalized-documents?q[]=solar OR "green hydrogen"&status=all&filter.rubrique[]=1&filter.language=en' +
        '&sliderValue=oneYear&archiveFromValue=&archiveToValue=&archiveSinceValue=&page=1&perPage=5&order[dateArticle]=desc',
    ]);
    const dates = collection.map((document) => document.get('timestamp')!);
    // `toSorted` returns a copy, so the received order is compared with a sorted one and not with
    // itself.
    expect(dates).toEqual(dates.toSorted((one, other) => other - one));
    expect(collection).toHaveLength(5);

    // The next page is added to the collection: 5 documents and 5 more make 10, and the current
    // page becomes 2.
    await search({ collection, nextPage: true });
    expect([collection.length, collection.state.currentPage]).toEqual([10, 2]);
    // A page that fails must leave both the documents and the page number alone. If the number
    // moved on regardless, the next request would skip the documents of page 3.
    await platform.fail({ path: '/capitalized-documents', status: 503 });
    await search({ collection, nextPage: true }).catch(() => undefined);
    expect([collection.length, collection.state.currentPage]).toEqual([10, 2]);

    expect(await search({ query: 'R&D a/b 100%' })).toHaveLength(0);
    expect(urls().at(-1)).toContain('q[]=R&D a/b 100%&');
  });

  it('are found by the criteria of a newsletter, unless the request knows better', () => {
    const newsletter = new Model({
      query: 'wind',
      docType: 'article',
      limit: 20,
      status: 'publie',
      lastSend: 5,
    });
    // Builds the address without sending anything, which is why this test needn't wait.
    const address = (options: object) =>
      decodeURIComponent(new CapitalizedDocuments([], { newsletter, ...options } as never).url());
    // The request's own limit of 5 wins over the newsletter's 20, while `from_newsletter=5` comes
    // from `lastSend`; that both are 5 is a coincidence, as the second address shows.
    expect(address({ limit: 5 })).toBe(
      '/rest/capitalized-documents?q[]=wind&status=publie&filter.doctype=article&from_newsletter=5&limit=5',
    );
    expect(address({ query: 'sun', httpFetchMethod: 'POST', nlyzModule: true })).toBe(
      '/rest/get-capitalized-documents-analyse?q[]=sun&status=publie&filter.doctype=article&from_newsletter=5&limit=20',
    );
  });

  it('are listed by a link', async () => {
    const ask = (request: object) => mainChannel.request('store:capitalized-document:getDocList', request);
    expect(await ask({ docListIds: '7,8,9' })).toHaveLength(3);
    expect(platform.sent[0]).toMatchObject({ method: 'POST', url: '/get-capitalized-documents' });
    expect(platform.sent[0]!.body).toContain('id=7,8,9');
    // An empty list of ids must give an empty collection, because a query without ids would ask
    // for every document.
    expect(await ask({ docListIds: [] })).toHaveLength(0);

    const told = vi.fn();
    ventChannel.once(Events.ERROR_HTTP_CUSTOM, told);
    // The pattern looks for `&myqiv=`, so a parameter at the very start of the text isn't found.
    // Without a context the store refuses at once and triggers the error event.
    await expect(ask({ docListParams: 'myqiv=42_3' })).rejects.toMatchObject({
      subtitle: 'ContextId not found',
    });
    expect(told).toHaveBeenCalled();
    // Here the parameter follows an `&`: `42_3` is cut at the underscore and leaves widget 42. The
    // answer isn't awaited, since the request is already logged when the call returns.
    void ask({ docListParams: 'mod=diff&myqiv=42_3&section=x' });
    expect(platform.sent.at(-1)!.body).toContain('widget=42&');
  });

  it('take what people do to them', async () => {
    const document = await read(1490, { with_tags: true });
    const model = document;
    // Holds an action, the request it should cause and the body it should send. The order matters:
    // trashing comes last, as the document can't be edited afterwards.
    const actions: [() => PromiseLike<unknown>, string, unknown][] = [
      [
        () =>
          mainChannel.request('store:capitalized-document:updateHashtags', {
            model,
            data: { hashtags: [1] },
          }),
        'PATCH /capitalized-documents/1490/hashtags',
        { hashtags: [1] },
      ],
      [
        () =>
          mainChannel.request('store:capitalized-document:update-fake-level', {
            data: { model, fakeLevelValue: 2 },
          }),
        'PATCH /capitalized-documents/1490/fake-level',
        { 'fake-level': 2 },
      ],
      [
        () => mainChannel.request('store:capitalized-document:updateAuthor', { id: 1490, authors: ['Ada'] }),
        'POST /capitalized-documents/1490/authors',
        { authors: ['Ada'] },
      ],
      [
        () => mainChannel.request('store:capitalized-document:update', { model, data: { title: 'New' } }),
        'PATCH /capitalized-documents/1490?with_tags=true',
        { title: 'New' },
      ],
      [
        () => mainChannel.request('store:capitalized-document:delete', { id: 1490 }),
        'PATCH /capitalized-documents/1490/trash',
        { docId: 1490 },
      ],
    ];
    // Forgets the read that fetched the document, so that the log begins with the first action.
    platform.sent.length = 0;
    // The actions run one after another, because the log is compared with them in order and they
    // all change the same document.
    for (const [act] of actions) await act();
    // Before the hashtags, the present ones are read.
    expect(platform.sent.shift()).toMatchObject({ method: 'GET' });
    expect(urls()).toEqual(actions.map(([, url]) => url));
    expect(bodies()).toEqual(actions.map(([, , body]) => body));
    expect(document.get('hashtags').pluck('id')).toEqual(['1']);
    // Requests that named only the id 1490 changed this very model too, because there is one model
    // for an id. The fake level that was sent arrives as `truth`.
    expect(document.attributes).toMatchObject({ truth: 2, author: 'Ada', title: 'New' });
    expect([document.isDeleted(), document.canBeEdited()]).toEqual([true, false]);
    expect(await search({ docList: [1490] })).toHaveLength(0);
  });

  it('stay as a newsletter has sent them while people do something to them', async () => {
    const document = await read(1491, { newsletterHistoryId: 3 });
    // The server doesn't know this title. If an answer's own title were written into the model, it
    // would replace this one and the check below would fail.
    document.set({ title: 'As sent' });
    await mainChannel.request('store:capitalized-document:updateAuthor', { id: 1491, authors: ['Ada'] });
    await mainChannel.request('store:capitalized-document:updateHashtags', {
      model: document,
      data: { hashtags: [1] },
    });
    expect(document.url()).toContain('newsletter_history=3');
    // The author from the answer is taken over although the title is not: `itemFrom` leaves out
    // just the title, the summary and the author's comment.
    expect(document.attributes).toMatchObject({ title: 'As sent', author: 'Ada' });
    // A plain read sets `newsletterHistoryId` back to undefined, so the same model returns to the
    // document's own texts.
    await read(1491);
    expect(document.url()).not.toContain('newsletter_history');
  });

  it('are voted for', async () => {
    const details = await mainChannel.request('store:capitalized-document:vote', { id: 1480, vote: 3 });
    const again = await mainChannel.request('store:capitalized-document:getVotesDetails', { id: 1480 });
    expect(details.get('currentUserVote')).toBe(3);
    expect(again.attributes).toEqual(details.attributes);
    // A vote of 9 lies outside the range from 1 to 3 and is refused. Since the handler prevents
    // the event's default, the global error handler stays silent.
    const error = vi.fn((_object: unknown, _response: unknown, event: Event) => event.preventDefault());
    await mainChannel
      .request('store:capitalized-document:vote', { id: 1480, vote: 9, error })
      .catch(() => {});
    expect([error.mock.calls.length, reported.mock.calls.length]).toEqual([1, 0]);
  });

  it('begin with what the server guesses of them', async () => {
    const data = { url: 'https://energy-weekly.example/articles/wind-farm', downloadVideos: false };
    const guess = () => mainChannel.request('store:capitalized-document:guessHeaderInformations', { data });
    // Two equal guesses made at the same time share one request and one model.
    const [document, same] = await Promise.all([guess(), guess()]);
    expect(urls()).toEqual(['POST /capitalized-documents/guess']);
    expect(bodies()).toEqual([data]);
    // The guessed document counts as new because the store removes its id before it calls
    // `success`.
    expect([same, document.isNew(), document.get('title')]).toEqual([document, true, 'Wind farm']);
    const saved = await mainChannel.request('store:capitalized-document:create', {
      model: document,
      properties: { title: true, url: true },
    });
    // Saving yields another model: the guessed one stays new and could serve as a draft again.
    expect([saved.get('title'), saved.isNew(), document.isNew()]).toEqual(['Wind farm', false, true]);
  });
});

describe('translations', () => {
  const translate = (model: CapitalizedDocument, target: string, request: object = {}) =>
    mainChannel.request('store:capitalized-document:translate', { model, target, ...request });

  it('show where the viewer asks for them, and never replace the text itself', async () => {
    const english = (await search({ filters: { language: 'en' } })).first()!;
    const title = english.get('title');
    const seen: unknown[] = [];
    // When `success` runs, the translation must already be in the model; the store puts it there
    // while it reads the answer.
    await translate(english, 'fr', { success: () => seen.push(Object.keys(english.get('translations')!)) });
    expect(seen).toEqual([['fr']]);
    // Choosing a language changes what `get` returns for the title, while `toJSON` still gives the
    // original, so that saving can't overwrite the text with its translation.
    english.set({ lastDisplayedLanguage: 'fr' });
    expect(english.get('title')).not.toBe(title);
    expect([english.getLanguages(), english.getSelectedLang()]).toEqual([['en', 'fr'], 'fr']);
    expect(english.toJSON({ body: true }).title).toBe(title);

    // Empties the French body, so that the text found below can only come from the request.
    english.set({ translations: { fr: { body: '' } } });
    await mainChannel.request('store:capitalized-document:getTranslations', { model: english, lang: 'fr' });
    expect(english.get('body')).toMatch(/\b(le|la|les)\b/);
  });

  it('say why there is none, but not to whoever stopped them', async () => {
    const french = (await search({ filters: { language: 'fr' } })).first()!;
    await expect(translate(french, 'fr')).rejects.toBeDefined();
    // Translating into the document's own language has an error code of its own, which is shown as
    // a warning and not as an error.
    expect(said.mock.calls).toEqual([['warning', expect.stringContaining('already')]]);
    const error = vi.fn();
    const stopped = translate(french, 'en', { error });
    // The abort follows without a wait, so the store must already hold the running request. The
    // promise still rejects, but neither the caller's handler nor a message is triggered, hence
    // the count stays at 1.
    mainChannel.trigger('store:capitalized-document:translate-abort');
    await expect(stopped).rejects.toBeDefined();
    expect([said.mock.calls.length, error.mock.calls.length]).toEqual([1, 0]);
  });

  it('need a language, which the server finds when nobody knows it', async () => {
    const detect = (model: CapitalizedDocument) =>
      mainChannel.request('store:capitalized-document:detectLanguage', { model });
    const document = (await search({ filters: { language: 'fr' } })).first()!;
    platform.sent.length = 0;
    expect([await detect(document), platform.sent.length]).toEqual(['fr', 0]);
    // `xx` in either case means that the language is unknown, and that is what makes the store ask
    // the server.
    document.set({ lang: 'XX' });
    expect([await detect(document), platform.sent.length]).toEqual(['fr', 1]);
    await platform.fail({ path: 'detect-language', status: 500 });
    // When detection fails, the store answers with the language it had. That this is still `XX`
    // also shows that the earlier finding of `fr` was not written into the model.
    expect(await detect(document)).toBe('XX');
  });
});

it('duplicates are listed, merged and deleted', async () => {
  const pairs = await mainChannel.request('store:capitalized-document-duplicate:getCollection');
  const pair = pairs.find((candidate) => candidate.get('duplicateType') === 'pure')!;
  const keep = pair.get('article_master').id!;
  const other = pair.get('article_duplicate').id!;
  const urlsOf = (id: typeof keep) =>
    mainChannel.request('store:capitalized-document-duplicate:getUrls', { id });
  const list = () =>
    mainChannel.request('store:capitalized-document-duplicate:getCollection', { id: keep, useCache: false });
  expect((await list()).includes(pair)).toBe(true);
  expect(urls()).toEqual([
    'GET /capitalized-documents-duplicates',
    `GET /capitalized-documents-duplicates?id=${keep}`,
  ]);
  const data = ['https://a.example', 'https://b.example'];
  expect(
    await mainChannel.request('store:capitalized-document-duplicate:updateUrls', { id: keep, data }),
  ).toEqual(data);
  const request = { keep, merge: [other], delete: [] };
  const choices = await mainChannel.request('store:capitalized-document-duplicate:prepare-merge', request);
  expect(choices).toHaveProperty('section');
  const kept = await mainChannel.request('store:capitalized-document-duplicate:merge', request);
  // The empty `delete` list is left out of the body, and so are `mergeFields` that nobody gave.
  expect(bodies().at(-1)).toEqual({ keep, merge: [other] });
  expect(kept).toBe(pair.get('article_master'));
  // The kept document has the two addresses set above and one more after the merge, and its pair
  // is gone from the list.
  expect([await urlsOf(keep), (await list()).length]).toEqual([[...data, expect.any(String)], 0]);

  await platform.fail({ path: 'check-published', status: 500 });
  const check = () =>
    mainChannel.request('store:capitalized-document-duplicate:hasPublishedDuplicates', { ids: [keep] });
  await expect(check()).rejects.toBeDefined();
  // The failure was used up by the first check, so the second one gets a real answer.
  expect(await check()).toBe(false);
});

describe('documents found elsewhere', () => {
  it('are asked for where they were found', async () => {
    App.qivConfig = { metasearch: { datasources: { files: { type: 'sharepoint' } } } };
    const address = (attributes: object) => new IndexedDocument(attributes).url();
    // This address is compared undecoded, which shows that a slash in an id is escaped and can't
    // split the path.
    expect(address({ id: 'a/b' })).toBe('/rest/indexed-documents/a%2Fb');
    expect(address({ id: 1, idx: 'files', search: 'R&D', withBody: true })).toBe(
      '/rest/indexed-documents/1?datasource=files&search=R%26D&with_body=true',
    );
    // The context becomes `widget=8` and the filter `idx` becomes `datasource=web`; the body is
    // requested without being asked for.
    const open = { id: 'web-3', context: 'Widget', contextId: 8, filters: { idx: 'web' } };
    const document = await mainChannel.request('store:indexed-document:getItem', open as never);
    expect(urls()).toEqual(['GET /indexed-documents/web-3?widget=8&datasource=web&with_body=true']);
    expect([document.get('type'), document.canBeEdited()]).toEqual(['IndexedDocument', false]);
    expect(document.get('body')).toContain('<p>');
    App.setExternalDocuments(true);
    expect(document.url()).toContain('/external-documents/web-3?');
  });

  it('become documents of the platform, one or a whole page', async () => {
    // The sort by `status` doesn't reach the server: the address below orders by `dateArticle`.
    const collection = new IndexedDocuments([], {
      paginatorOptions: { pageSize: 3, currentSort: { key: 'status', direction: 1 } },
    });
    const list = () =>
      mainChannel.request('store:indexed-document:getCollection', { collection, useCache: false });
    await list();
    expect(urls()[0]).toBe(
      'GET /indexed-documents?exclude_capitalized=true&page=1&perPage=3&order[dateArticle]=desc',
    );
    const [first, ...others] = collection.pluck('id');
    const model = collection.first()!;
    const data = { state: 'validated', body: '<p>Short</p>' };
    const document = await mainChannel.request('store:document:update', { model, data });
    expect(document).toBeInstanceOf(CapitalizedDocument);
    expect(document.get('body')).toBe('<p>Short</p>');
    await list();
    // Captured documents are excluded from the list, so the page of 3 fills up again: the two
    // others move forward and a new one follows.
    expect(collection.pluck('id')).toEqual([...others, expect.not.stringMatching(String(first))]);
    expect(await mainChannel.request('store:indexed-document:capitalize', { collection, data: {} })).toBe(
      true,
    );
    expect(urls().at(-1)).toMatch(/^POST \/indexed-documents\/capitalize\?mode=harrowby&.*page=1&perPage=3/);
    await list();
    expect(collection.pluck('id')).not.toContain(others[0]);

    await platform.fail({ path: 'from-indexed', status: 500 });
    await expect(
      mainChannel.request('store:document:update', { model: collection.first()!, data }),
    ).rejects.toBeDefined();
    // No handler was passed this time, so the failure goes to the global one.
    expect(reported).toHaveBeenCalledTimes(1);
  });
});

it('what a reader takes out of a text waits until he saves it', async () => {
  const request = { id: 1470, type: 'CapitalizedDocument' };
  const document = await mainChannel.request('store:document:getItem', request);
  const whole = document.get('body');
  const take = (body: string) => mainChannel.request('store:document:removeContent', { ...request, body });
  await take('<p>First</p>');
  // Cancelling discards the remembered text. It is kept under the model itself, so the event has
  // to carry the same object that the store finds by id.
  ventChannel.trigger(Events.ARTICLE_EDITION_CANCELED, { model: document });
  expect((await mainChannel.request('store:document:updateContent', request)).get('body')).toBe(whole);
  await take('<p>Second</p>');
  // Removing content only remembers the shorter text; `updateContent` is what writes it into the
  // document.
  expect(document.get('body')).toBe(whole);
  expect((await mainChannel.request('store:document:updateContent', request)).get('body')).toBe(
    '<p>Second</p>',
  );
});
