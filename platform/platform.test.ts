/*
 * Drives one platform in memory through `inject`, with no port opened, and checks its answers as
 * three signed-in logins see them. The cookies gathered before the first test go into a map, from
 * which `ask` takes the one for the login it is given; where an answer is not JSON or needs
 * headers of its own, a test calls `inject` itself. All tests share one platform and its data, so
 * what one test changes is still changed for those after it. Ids written out in the tests refer to
 * the sample data that the platform starts with.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { createPlatform } from './platform';

/**
 * Members other than the address are `unknown`, so a test has to convert or cast what it reads
 * from them.
 */
interface Item {
  '@id': string;
  [member: string]: unknown;
}
/**
 * The total counts all that matches the request, while the members may be a single page of it.
 */
interface List {
  '@type': string;
  'hydra:totalItems': number;
  'hydra:member': Item[];
}

/**
 * Assigned in `beforeAll`. The helpers below read it when called, so they work inside tests and
 * hooks but not directly in the body of a `describe`, which runs earlier.
 */
let platform: FastifyInstance;
/**
 * From login to the `name=value` pair of its session. A login that is missing here, such as
 * "nobody" or "", is sent with an empty cookie and so counts as signed out.
 */
const cookies = new Map<string, string>();

/**
 * Keeps what stands before the first semicolon of the cookie, since a browser sends back the name
 * and value without attributes such as the path.
 */
async function signIn(login: string): Promise<string> {
  const { headers } = await platform.inject(`/sign-in/${login}`);
  return String(headers['set-cookie']).split(';')[0]!;
}

type Method = 'GET' | 'POST' | 'PATCH' | 'DELETE';

/**
 * Sends a string body as it stands and turns any other into JSON, so a test can send a form or
 * broken-up parts by giving `type` too. Without a body, neither payload nor content type is sent.
 */
async function ask(login: string, method: Method, url: string, body?: unknown, type = 'application/json') {
  const answer = await platform.inject({
    method,
    url,
    headers: { cookie: cookies.get(login) ?? '', ...(body ? { 'content-type': type } : {}) },
    ...(body ? { payload: typeof body === 'string' ? body : JSON.stringify(body) } : {}),
  });
  // An empty answer, such as a 204, gives null. Anything else must be JSON, or the parsing throws;
  // pages and binary files therefore can't be fetched with this helper. The cast to both shapes is
  // not checked at run time.
  return { status: answer.statusCode, data: answer.body ? (JSON.parse(answer.body) as Item & List) : null };
}

/**
 * The query goes into the address unchanged, so the caller must encode special characters in it.
 */
const values = async (query: string) =>
  (await ask('reader', 'GET', `/rest/hashtags?${query}`)).data!['hydra:member'].map(({ value }) => value);

beforeAll(async () => {
  // The `test` option opens "/test/faults", without which the test of late and failed answers
  // could order nothing.
  platform = await createPlatform({ test: true });
  for (const login of ['reader', 'editor', 'admin']) cookies.set(login, await signIn(login));
});
afterAll(() => platform.close());

describe('lists', () => {
  it('come whole or in pages, sorted and filtered as asked', async () => {
    const whole = (await ask('reader', 'GET', '/rest/hashtags')).data!;
    expect(whole['@type']).toBe('hydra:Collection');
    expect(whole['hydra:member']).toHaveLength(whole['hydra:totalItems']);

    // Pages are counted from 1: page 2 of 20 holds the entries at positions 20 to 39, which the
    // slice below takes from the whole list. The page and the whole list also ask for their order
    // in two different notations, which must agree.
    const page = (await ask('reader', 'GET', '/rest/hashtags?perPage=20&page=2&order[value]=desc')).data!;
    const sorted = await values('perPage=null&sort=-value');
    expect(page).toMatchObject({ '@type': 'hydra:PagedCollection', 'hydra:totalItems': sorted.length });
    expect(page['hydra:member'].map(({ value }) => value)).toEqual(sorted.slice(20, 40));

    // Capitals in the search make no difference, and a part of the value is enough.
    expect(await values('q=HYDRO&filter_group=2')).toEqual(['hydrogen']);
    // "%26" is an encoded ampersand, so the search is for "a&b". Were it decoded too early, the
    // query would fall apart into a search for "a" and a parameter "b".
    expect(await values('q=a%26b')).toEqual([]);
    expect(await values('id=3,1')).toHaveLength(2);
  });
});

describe('changes', () => {
  it('keep what is right, whatever form it comes in, and say what is wrong', async () => {
    const group = (await ask('editor', 'POST', '/rest/hashtag-groups', { name: 'Watch list' })).data!;
    // The group is passed as the whole object that the server returned, and the new hashtag is
    // already counted in the group it comes back with.
    const created = await ask('editor', 'POST', '/rest/hashtags', { value: 'first', group });
    expect(created.data).toMatchObject({ value: 'first', group: { name: 'Watch list', hashtagsCount: 1 } });

    const form = 'application/x-www-form-urlencoded';
    // JSON that is sent under the content type of a form must still be read as JSON; the next
    // request sends a real form under the same type.
    expect((await ask('editor', 'POST', '/rest/hashtags', '{"value":"second"}', form)).data!.value).toBe(
      'second',
    );
    expect((await ask('editor', 'POST', '/rest/hashtags', 'value=third', form)).data!.value).toBe('third');

    // An empty value, one with a space, and one that differs from the existing "first" in capitals
    // alone. The last case needs "first" to be there still, so this loop must stay before the
    // renaming and deleting below.
    for (const value of ['', 'two words', 'FIRST']) {
      const { status, data } = await ask('editor', 'POST', '/rest/hashtags', { value });
      expect(status).toBe(422);
      // Compares the whole array, so a second violation for the same value would fail the test.
      expect(data!.violations).toEqual([{ propertyPath: 'value', message: expect.any(String) as string }]);
      expect(data!['hydra:description']).toContain('value');
    }
    const address = created.data!['@id'];
    // The request names no group. The empty object matches any group object but not null, which
    // shows that a PATCH leaves alone what it doesn't mention.
    expect((await ask('editor', 'PATCH', address, { value: 'changed' })).data).toMatchObject({
      value: 'changed',
      group: {},
    });
    expect((await ask('editor', 'DELETE', address)).status).toBe(204);
    expect((await ask('editor', 'GET', address)).status).toBe(404);
  });

  it('are for those who have the right', async () => {
    // The same request for three logins: 401 means that nobody is signed in, 403 that the user is
    // known but lacks the right.
    const change = (login: string) => ask(login, 'PATCH', '/rest/hashtags/1', { group: null });
    expect((await change('nobody')).status).toBe(401);
    expect((await change('reader')).status).toBe(403);
    expect((await change('editor')).status).toBe(200);
    const name = { name: 'Somebody Else' };
    // The reader is refused for user 2 and accepted for user 1 with the same values, so the
    // decision depends on whose record it is.
    expect((await ask('reader', 'PATCH', '/rest/users/2', name)).status).toBe(403);
    expect((await ask('reader', 'PATCH', '/rest/users/1', name)).data).toMatchObject(name);
  });

  it('let a contributor correct what he has proposed, but neither file nor publish it', async () => {
    const { data: sent } = await ask('reader', 'POST', '/rest/capitalized-documents', {
      title: 'A note',
      rubriques: ['1'],
      metadata: { fromContribute: true },
    });
    const address = String(sent!['@id']);
    // Gives just the status. The optional `path` reaches an address below the document, such as
    // its hashtags.
    const change = async (values: object, path = '') =>
      (await ask('reader', 'PATCH', address + path, values)).status;
    expect(sent!.permissions).toMatchObject({ edit: false, correct: true });
    expect(await change({ title: 'A better note' })).toBe(200);
    // The title is the one already stored and was accepted a moment ago, so the refusal is due to
    // the status. One forbidden field refuses the whole request.
    expect(await change({ title: 'A better note', status: 'publie' })).toBe(403);
    expect(await change({ rubriques: ['2'] })).toBe(403);
    expect(await change({ title: 'A better note' }, '/hashtags')).toBe(403);
    expect((await ask('reader', 'DELETE', address)).status).toBe(403);
    // Once an editor has validated the document, the contributor loses the right to correct it, as
    // the next line shows. The accepted correction above must therefore come first.
    expect((await ask('editor', 'PATCH', address, { status: 'validated' })).status).toBe(200);
    expect(await change({ title: 'Too late' })).toBe(403);
  });

  it('leave to everybody his inbox and his tables', async () => {
    const lists = await Promise.all(
      ['reader', 'editor'].map((login) => ask(login, 'GET', '/rest/search/analytics')),
    );
    // `Promise.all` keeps the order of the logins, so the first address is the reader's and the
    // second the editor's.
    const [own, others] = lists.map(({ data }) => (data!['hydra:member'] as { '@id': string }[])[0]!['@id']);
    expect(own).not.toBe(others);
    for (const analytic of [own, others]) {
      const { status, data } = await ask('reader', 'POST', '/rest/search/analytic-views', { analytic });
      // Somebody else's table is refused as a wrong value, 422, and not as a missing right.
      expect(status).toBe(analytic === own ? 200 : 422);
      // A view was created in the accepted case. To the editor it doesn't exist: the answer is
      // 404, not 403.
      if (data?.['@id']) expect((await ask('editor', 'DELETE', data['@id'])).status).toBe(404);
    }
    const inbox = (await ask('editor', 'GET', '/rest/inbox')).data!['@id'];
    // The editor may not delete even his own inbox.
    expect((await ask('editor', 'DELETE', inbox)).status).toBe(403);
  });
});

it('begins an inbox with what was recommended last, among the baskets too', async () => {
  const [latest] = (await ask('admin', 'GET', '/rest/capitalized-documents')).data!['hydra:member'];
  const inbox = (await ask('reader', 'GET', '/rest/inbox')).data!['@id'];
  // Recipients are written as a kind and an id. The id is the last part of the inbox's address:
  // one that ends in "/1" gives "User:1".
  const reader = `User:${inbox.split('/').pop()}`;
  await ask('admin', 'PATCH', `${latest!['@id']}/inbox`, { recipients: [reader] });
  const list = (await ask('reader', 'GET', '/rest/inbox/get-doclist')).data!['hydra:member'];
  // The inbox can be read as a list of documents or as a basket with articles, where the document
  // is nested under `article`. Both must begin with the same one.
  const { articles } = (await ask('reader', 'GET', `${inbox}?with_articles=true`)).data!;
  expect([list[0], (articles as { article: Item }[])[0]!.article]).toMatchObject([
    { '@id': latest!['@id'] },
    { '@id': latest!['@id'] },
  ]);
});

it('sends nothing to somebody without an address, and shares nothing with somebody who is gone', async () => {
  // This stays in force for the tests that follow. The two e-mail requests below are refused
  // because of it.
  await ask('admin', 'PATCH', '/rest/users/3', { email: '' });
  const [search] = (await ask('admin', 'GET', '/rest/search/requests')).data!['hydra:member'];
  // User 999 must not exist in the sample data. One such id is enough to refuse the sharing,
  // although user 2 is there.
  const page = { fromDashboard: '13', user_ids: '2,999' };
  const refused = await Promise.all([
    ask('admin', 'POST', `${search!['@id']}/sendByEmail`),
    ask('admin', 'PATCH', `${search!['@id']}/alert`),
    ask('admin', 'POST', '/rest/dashboards/share', page),
  ]);
  expect(refused.map(({ status, data }) => [status, data!['hydra:description']])).toEqual([
    [400, 'You have no e-mail address.'],
    [400, 'You have no e-mail address.'],
    [400, expect.stringContaining('exist any more')],
  ]);
});

it('still lists the newsletters of somebody who was deleted', async () => {
  const url = '/rest/newsletters?with_subscribers_list=true';
  // Adds up the subscribers of all newsletters listed. It throws if the answer has no members, so
  // the second call also proves that the list can still be read.
  const count = async () => {
    const { data } = await ask('admin', 'GET', url);
    return data!['hydra:member'].reduce((sum, item) => sum + Number(item.subscribersCount), 0);
  };
  const before = await count();
  // At least one of these users must subscribe to something in the sample, or the sum would not
  // fall.
  for (const id of [4, 5, 6, 7])
    await ask('admin', 'POST', `/ajax.php?mod=users&action=delete_user&id_user=${id}`);
  expect(await count()).toBeLessThan(before);
});

it('writes whole documents into a PDF file, with the details that were chosen', async () => {
  const { payload } = await platform.inject({
    method: 'POST',
    url: '/rest/capitalized-documents/export-post/pdf?f_doc=5,6,7,8&display_options=display_source',
    headers: { cookie: cookies.get('reader')!, 'content-type': 'application/json' },
    payload: { header_title: 'Our week', recommendation_message: '<p>Supply &amp; demand</p>' },
  });
  // Text stands in parentheses in a PDF. `[^]*` also matches line breaks, so this checks the
  // order, title before message, and that the tags and the entity of the message have become plain
  // text.
  expect(payload).toMatch(/\(Our week \)[^]*\(Supply & demand \)/);
  // Four documents were asked for, so four sources are expected. The author was not among the
  // chosen details and must be absent.
  expect(payload.match(/\(Source: [^)]+\)/g)).toHaveLength(4);
  expect(payload).not.toContain('(Author: ');
  // The count of a PDF's page tree. A first digit from 2 to 9 shows that there is more than one
  // page; a file of 10 to 19 pages would not match.
  expect(payload).toMatch(/\/Count [2-9]/);
});

it('writes the documents that a topic lists into its Word file, and says what can’t be there', async () => {
  const exported = async (id: number) => {
    const headers = { cookie: cookies.get('reader')! };
    return (await platform.inject({ method: 'POST', url: `/rest/dashboards/${id}/export`, headers })).payload;
  };
  const payload = await exported(7);
  // The list must follow its heading directly, and its first entry must have a parenthesis that
  // begins with a digit.
  for (const name of ['Press review', 'Latest documents'])
    expect(payload).toMatch(new RegExp(`<h2>${name}</h2><ul>\\s*<li>[^<]+ \\(\\d`));
  expect(await exported(10)).toMatch(/<h2>Spreadsheet<\/h2><table[^>]*>\s*<tr>\s*<td>Company<\/td>/);
  expect(await exported(11)).toContain('<h2>Questions</h2><p>This part can only be seen on the page');
});

it('shows the articles of a basket as they were changed there before its newsletter is saved', async () => {
  const { data } = await ask('admin', 'GET', '/rest/baskets/25?with_articles=true');
  const articles = data!.articles as { '@id': string }[];
  // Changes the article at its address in the basket. The preview below gets no article, just the
  // basket's id, so it has to read the change from there.
  await ask('admin', 'PATCH', articles[0]!['@id'], { title: 'A title of our own' });
  const answer = await ask('admin', 'POST', '/rest/newsletters/preview', { frequency: 100, basketId: 25 });
  expect(answer.data!.previewHtml).toContain('A title of our own');
});

it('goes back to the text that a document came with, and counts no pasted picture as text', async () => {
  const about = { mod: 'diff', id_art: '1471' };
  // Asks for the text that the document came with. It is called before and after the changes, and
  // both answers must be equal.
  const original = async () => {
    const action = { ...about, action: 'cleanArticle', revertToPlainText: 1 };
    return (await ask('editor', 'POST', '/ajax.php', action)).data!.html;
  };
  const before = await original();
  // Six million characters inside the address of a picture. The same number as plain text is
  // refused below, so the limit counts text and not the size of the HTML.
  const picture = `<p><img src="data:image/png;base64,${'a'.repeat(6_000_000)}"></p>`;
  const changed = await ask('editor', 'PATCH', '/rest/capitalized-documents/1471', { body: picture });
  expect(changed.status).toBe(200);
  const save = (value: string) =>
    ask('editor', 'POST', '/ajax.php', { ...about, action: 'edit_text', value: `<p>${value}</p>` });
  expect((await save(picture)).data!.respType).not.toBe('error');
  expect((await save('a'.repeat(6_000_000))).data!.respType).toBe('error');
  expect(await original()).toBe(before);
});

it('translates a text that has changed anew, but for what somebody corrected in its translation', async () => {
  const translate = async () => {
    const path = '/rest/capitalized-documents/1471/translations/auto';
    return (await ask('editor', 'POST', path, { target: 'en' })).data as unknown as Record<string, string>;
  };
  const save = (fields: object) =>
    ask('editor', 'POST', '/ajax.php', { mod: 'diff', id_art: '1471', ...fields });
  const { body } = await translate();
  // Corrects the title of the English translation by hand. Translating again must keep it, and
  // leave the body as it was.
  await save({ action: 'editTitle', lang: 'en', myparam: 'My title' });
  expect(await translate()).toMatchObject({ title: 'My title', body });
  // Changes the source text, after which the body has to be translated anew while the corrected
  // title stays.
  await save({ action: 'edit_text', value: '<p>Un autre texte.</p>' });
  const anew = await translate();
  expect(anew.title).toBe('My title');
  expect(anew.body).toContain('Un autre texte.');
});

it('changes only what was entered for several documents, and says whose comments a new one replaces', async () => {
  const about = { mod: 'diff', f_doc: '1478,1479' };
  const comments = async () => {
    // Sorted by id, so that the comments come in the same order each time and can be compared as
    // arrays.
    const { data } = await ask('editor', 'GET', '/rest/capitalized-documents?id=1478,1479&sort=id');
    return data!['hydra:member'].map(({ authorComment }) => authorComment);
  };
  const before = await comments();
  // The sample must have a comment on exactly one of the two documents, or the warning checked
  // below would not apply.
  expect(before.filter(Boolean)).toHaveLength(1);
  const open = async () =>
    (await ask('editor', 'POST', '/ajax.php', { ...about, action: 'ag_detail' })).data!;
  expect((await open()).html).toContain('One of the documents has a comment');
  const save = (values: object) =>
    ask('editor', 'POST', '/ajax.php', { ...about, action: 'ag_detail_validate', ...values });
  // `f_comment_shown` is what the window displayed at first, `f_comment` what it holds now. Equal
  // values mean that nothing was entered, so the existing comment survives although the language
  // is saved.
  await save({ f_lang: 'fr', f_comment: '', f_comment_shown: '' });
  expect(await comments()).toEqual(before);
  await save({ f_comment: 'For both', f_comment_shown: '' });
  expect((await open()).html).toMatch(/<textarea[^>]*>\s*For both/);
  // Now the two differ, so the empty comment is a deliberate one and clears both documents.
  await save({ f_comment: '', f_comment_shown: 'For both' });
  expect(await comments()).toEqual(['', '']);
});

it('names the new author of a post, and keeps its account', async () => {
  const read = async (id: string) => {
    const { data } = await ask('editor', 'GET', `/rest/capitalized-documents/${id}`);
    return data as unknown as { docType: string; author: string; authorName: string };
  };
  const { docType, author: account } = await read('1476');
  expect(docType).toBe('tweet');
  const details = { f_doc: '1476,1478', f_author: 'The newsroom', f_author_shown: '' };
  await ask('editor', 'POST', '/ajax.php', { mod: 'diff', action: 'ag_detail_validate', ...details });
  // For a post, the entered name goes into `authorName` and the account stays in `author`. The
  // other document, in the same request, has its `author` replaced.
  expect(await read('1476')).toMatchObject({ author: account, authorName: 'The newsroom' });
  expect(await read('1478')).toMatchObject({ author: 'The newsroom', authorName: '' });
  await ask('editor', 'POST', '/rest/capitalized-documents/1476/authors', { authors: ['Ada', 'Bo'] });
  expect(await read('1476')).toMatchObject({ author: account, authorName: 'Ada, Bo' });
});

it('gives preferences back with the configuration', async () => {
  const preference = [{ category: 'global', name: 'myLastDashboard', value: 7 }];
  expect((await ask('reader', 'POST', '/rest/users/set-preference', preference)).status).toBe(204);
  // The saved preference joins the ordinary settings of the reader without displacing them, and
  // the editor's configuration must not have it.
  expect((await ask('reader', 'GET', '/rest/config')).data!.global).toMatchObject({
    myLastDashboard: 7,
    emailLimit: 1000,
  });
  expect((await ask('editor', 'GET', '/rest/config')).data!.global).not.toHaveProperty('myLastDashboard');
});

it('answers late or not at all when a test orders it', async () => {
  // Faults are ordered without signing in. With `times: 1` the first matching request gets this
  // status and body, and the second is answered as usual.
  await ask('', 'POST', '/test/faults', {
    path: '/hashtags',
    method: 'GET',
    status: 503,
    times: 1,
    body: { code: 'X' },
  });
  expect(await ask('reader', 'GET', '/rest/hashtags/1')).toMatchObject({ status: 503, data: { code: 'X' } });
  expect((await ask('reader', 'GET', '/rest/hashtags/1')).status).toBe(200);

  await ask('', 'POST', '/test/faults', { path: '/hashtags', delay: 60 });
  const start = performance.now();
  await ask('reader', 'GET', '/rest/hashtags/1');
  // Somewhat less than the 60 milliseconds ordered, since timers and clock readings are not exact.
  expect(performance.now() - start).toBeGreaterThan(50);
  // Clears the orders, so that no later test is delayed.
  await ask('', 'DELETE', '/test/faults');
});

it('says in words why a window stays empty', async () => {
  // Imitates what a browser says about the target of a navigation, by which the server chooses
  // between a page to read and JSON.
  const open = (url: string, dest: string) =>
    platform.inject({
      url,
      headers: { cookie: cookies.get('reader'), 'sec-fetch-mode': 'navigate', 'sec-fetch-dest': dest },
    });
  for (const url of [
    '/mod.php?mod=diff&section=view&action=a_edit&id_art=0',
    '/mod.php?mod=users',
    '/nowhere',
  ]) {
    expect((await open(url, 'document')).body).toContain('<h1>An error occurred</h1>');
    // The page around a frame reads it.
    expect((await open(url, 'iframe')).json()).toHaveProperty('hydra:description');
  }
  expect((await open('/mod.php?pid=999999&edit=1', 'document')).statusCode).toBe(302);
});

it('keeps uploaded pictures for those who are signed in, and their cropped form beside them', async () => {
  const upload = async (picture: string, id?: string) => {
    // Builds the multipart body by hand. Line ends must be `\r\n`, with an empty line between the
    // headers of a part and its content. The id is sent just for a cropped form.
    const parts = [
      `Content-Disposition: form-data; name="file"; filename="a.png"\r\nContent-Type: image/png\r\n\r\n${picture}`,
      ...(id ? [`Content-Disposition: form-data; name="qiv_id"\r\n\r\n${id}`] : []),
    ];
    const answer = await platform.inject({
      method: 'POST',
      url: '/data.php',
      headers: { cookie: cookies.get('reader'), 'content-type': 'multipart/form-data; boundary=cut' },
      payload: `${parts.map((part) => `--cut\r\n${part}\r\n`).join('')}--cut--\r\n`,
    });
    return answer.json<{ id: string }>().id;
  };
  // Leaving out the cookie means the reader; an empty string means signed out.
  const show = async (query: string, cookie = cookies.get('reader')) =>
    (await platform.inject({ url: `/data.php?qiv_id=${query}`, headers: { cookie } })).body;
  const id = await upload('whole');
  // Uploading with an id returns that same id. If the first picture became "upload-1", its cropped
  // form is kept as "upload-1/cropped", so the whole picture is not overwritten.
  expect(await upload('cropped', id)).toBe(id);
  expect(await show(id)).toBe('whole');
  expect(await show(`${id}&crop=1&fallback=1`)).toBe('cropped');
  expect(await show(id, '')).not.toBe('whole');
});

it('asks who one is only after signing out, in the language of whoever has left', async () => {
  const visit = async (cookie = '') => (await platform.inject({ url: '/m/', headers: { cookie } })).body;
  expect(await visit()).not.toContain('/sign-in/reader');
  // A session of its own: signing out ends it, and the shared cookie of the reader is still needed
  // by later tests.
  const cookie = await signIn('reader');
  await platform.inject({
    method: 'POST',
    url: '/rest/users/profile',
    headers: { cookie },
    payload: { lang: 'fr' },
  });
  const { headers } = await platform.inject({ url: '/logout.php', headers: { cookie } });
  // The header may be one string or an array, and `flat` makes a list of either. Joined, the pairs
  // form the cookie header that a browser would send next.
  const left = [headers['set-cookie']].flat().map((line) => String(line).split(';')[0]);
  expect(await visit(left.join('; '))).toMatch(/Vous êtes déconnecté.*\/sign-in\/reader/);
  expect(await visit(cookie)).toContain('/sign-in/reader');
  // The old cookie is worthless on the server as well, not just removed from the browser.
  expect((await platform.inject({ url: '/rest/config', headers: { cookie } })).statusCode).toBe(401);
});

it('takes the names of what all objects share for names like any other', async () => {
  // "constructor" and "__proto__" are found on every ordinary object, so a careless lookup by name
  // would hit them and fail.
  expect((await platform.inject('/m/?constructor')).statusCode).not.toBe(500);
  expect((await ask('reader', 'GET', '/rest/groups?order[__proto__]=asc')).status).toBe(200);
});

it('serves the part of a file that a player goes to', async () => {
  const files = (await ask('editor', 'GET', '/rest/attachments')).data!['hydra:member'];
  const url = `${files.find(({ mimeType }) => String(mimeType).startsWith('video/'))!['@id']}/file`;
  const get = (range: string) =>
    platform.inject({ url, headers: { cookie: cookies.get('editor')!, ...(range && { range }) } });
  // `rawPayload` keeps the bytes; decoding a video as text would change them.
  const whole = (await get('')).rawPayload;
  // Both ends of a range are included: 10-19 is ten bytes, which `subarray` writes as 10 to 20.
  const part = await get('bytes=10-19');
  expect([part.statusCode, part.headers['content-range']]).toEqual([206, `bytes 10-19/${whole.length}`]);
  expect(part.rawPayload).toEqual(whole.subarray(10, 20));
  expect((await get('bytes=-5')).rawPayload).toEqual(whole.subarray(-5));
  // Positions count from 0, so one equal to the length lies just past the end: in a file of 1000
  // bytes the last is 999, and "bytes=1000-" can't be satisfied.
  expect((await get(`bytes=${whole.length}-`)).statusCode).toBe(416);
});

it('serves no uploaded file as a page', async () => {
  // The part claims two types at once, a video and a page. The answer must repeat neither, and its
  // sandbox policy keeps a script from running if the file is opened.
  const form =
    '--x\r\nContent-Disposition: form-data; name="file"; filename="a.mp4"\r\nContent-Type: video/mp4, text/html\r\n\r\n<script></script>\r\n--x--\r\n';
  const { data } = await ask(
    'editor',
    'POST',
    '/rest/attachments/upload',
    form,
    'multipart/form-data; boundary=x',
  );
  const { headers } = await platform.inject({
    url: String(data!.viewUrl),
    headers: { cookie: cookies.get('admin')! },
  });
  expect(headers).toMatchObject({
    'content-type': 'application/octet-stream',
    'content-security-policy': 'sandbox',
  });
});
