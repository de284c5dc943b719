/*
 * Pins down how addresses are built, completed and read back. The results depend on globals: the
 * page's config, a `cordova` object that marks the phone app, and the id of the surrounding frame.
 * Tests stub these for the case at hand, and the hook below restores them after each test so that
 * no case leaks into the next.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import * as urls from './helpers-urls';

afterEach(() => vi.unstubAllGlobals());

const inPhoneApp = () => {
  vi.stubGlobal('cordova', {});
  // The other settings are kept. The server address ends with a slash and the paths below begin
  // with one, yet the results must hold only one between them.
  vi.stubGlobal('config', { ...config, korvaneServerAddr: 'https://platform.example/' });
};

const inFrame = (id: string) => vi.stubGlobal('frameElement', { id });

describe('server addresses', () => {
  test('join paths and queries so that callers can append to them', () => {
    expect(urls.getQivRestUrl()).toBe('/rest');
    expect(urls.getQivRestUrl('user_auth/status/', '')).toBe('/rest/user_auth/status/');
    expect(urls.getQivRestUrl('/dashboards?mode=harrowby&short')).toBe(
      '/rest/dashboards?mode=harrowby&short',
    );
    // A query may come with its own leading "&", which must not survive behind the "?".
    expect(urls.getQivRestUrl('baskets', '&with_count=true')).toBe('/rest/baskets?with_count=true');
    expect(urls.getProxyRestUrl('/i18n/{{ns}}/{{lng}}', 'cv=1')).toBe('/rest/i18n/{{ns}}/{{lng}}?cv=1');
    expect(urls.getDynamicQivUrl()).toBe('/');
    expect(urls.getDynamicQivUrl('ajax.php?')).toBe('/ajax.php?');
    // Only the join between base and path is tidied; a double slash inside the query is data and
    // stays.
    expect(urls.getDynamicQivUrl('/mod.php', 'back=a//b')).toBe('/mod.php?back=a//b');
    expect(urls.getVelquorUrl('', 'qlt')).toBe('/m/?qlt');
    expect(urls.getDynamicUrl('https://media.example/a//b.png')).toBe('https://media.example/a//b.png');
  });

  test('name the server in the phone app', () => {
    inPhoneApp();
    expect(urls.getQivRestUrl('/config')).toBe('https://platform.example/rest/config');
    expect(urls.getDynamicQivUrl('/mod.php', 'pid=1')).toBe('https://platform.example/mod.php?pid=1');
  });

  test.each(['/intel/data.php?qiv_id=3', '/data.php?qiv_id=3', 'data.php?qiv_id=3'])(
    'take %s for the same file of a platform below a path',
    (link) => {
      // With the base "/intel/", a link that has the prefix, one that only starts at the root and
      // a relative one must all get the prefix exactly once.
      vi.stubGlobal('config', { ...config, korvaneBaseUrl: '/intel/' });
      expect(urls.getDynamicUrl(link)).toBe('/intel/data.php?qiv_id=3');
    },
  );

  test('lead an embedded source catalogue to its own server', () => {
    // The catalogue's number is the part of the frame's id before the underscore, and it may be
    // negative. An explicit argument wins over it, and a frame id without a number, such as
    // "preview", leads back to the page's own server.
    inFrame('-3_cairnelMenu-iframe');
    expect(urls.getCairnelProxyUrl()).toBe('/crn/-3');
    expect(urls.getCairnelProxyUrl(7)).toBe('/crn/7');
    expect(urls.getDynamicQivUrl('ajax.php')).toBe('/crn/-3/ajax.php');
    expect(urls.getProxyRestUrl('/sources/ticket')).toBe('/crn/-3/rest/sources/ticket');
    inFrame('preview');
    expect(urls.getCairnelProxyUrl()).toBe('/');
    expect(urls.getProxyRestUrl()).toBe('/rest');
  });
});

test('a cropped picture is fetched again after a change', () => {
  const crop = '/data.php?qiv_id=12&manual=1&crop=1&fallback=1';
  expect(urls.getCropPathFromImage('')).toBe('');
  // Version 0 adds nothing to the address, while version 5 below adds "&v=5". The link there
  // already holds "manual=1", which must not appear twice.
  expect(urls.getCropPathFromImage(12, { version: 0 })).toBe(crop);
  expect(urls.getCropPathFromImage('data.php?qiv_id=12&manual=1', { version: 5 })).toBe(`${crop}&v=5`);
  // Two forced calls in a row must differ, or the browser could answer the second from its cache.
  expect(urls.getCropPathFromImage(12, { force: true })).not.toBe(
    urls.getCropPathFromImage(12, { force: true }),
  );
});

// A colon alone doesn't prove a scheme: "intranet:8443" is a host with a port, while "tel:112" has
// the same shape and must stay as it is.
test.each([
  ['example.org', 'https://example.org'],
  ['example.org:8080/news', 'https://example.org:8080/news'],
  ['intranet:8443', 'https://intranet:8443'],
  ['//example.org', 'https://example.org'],
  ['http://example.org:8080', 'http://example.org:8080'],
  ['mailto:ann@example.org', 'mailto:ann@example.org'],
  ['tel:112', 'tel:112'],
])('%s gets a scheme if it has none', (typed, address) => {
  expect(urls.addHttpIfneeded(typed)).toBe(address);
});

describe('query texts', () => {
  test('leave out what has no value', () => {
    const settings = { type: 'all', page: 2, query: ['two words', ''], onlyNew: false, none: null };
    // False, null and the empty second query text are dropped. Brackets stay readable, while the
    // space in the value is encoded.
    expect(urls.addUrlParams(settings)).toBe('?type=all&page=2&query[0]=two%20words');
    expect(urls.addUrlParams({})).toBe('?');
  });

  test('keep a search text whatever characters it holds', () => {
    // These characters have a meaning of their own in a query, so the round trip succeeds only if
    // writing and reading agree on the encoding.
    const filters = { q: 'R&D a/b = 100% ?', tag: 'é#[x]' };
    const query = urls.addUrlParams({ filters }).slice(1);
    expect(urls.parseQueryString(query)).toEqual({ filters });
    // A lone "%" is no valid escape and makes decodeURIComponent throw; the text is expected back
    // unchanged. In the next line the separators themselves are encoded, and the query must still
    // fall into two items.
    expect(urls.parseQueryString('q=100%')).toEqual({ q: '100%' });
    expect(urls.parseQueryString('q%3Da%26page%3D2')).toEqual({ q: 'a', page: '2' });
  });

  test.each([
    ['', {}],
    ['print&a=1&a=2', { print: true, a: '2' }],
    ['a=1/cdoc/12&b', { a: '1', b: true }],
    ['?a=', { 0: true, a: '' }],
    ['q[]=x&q[]=y&q[7]=z&q[]=end', { q: { 0: 'x', 1: 'y', 7: 'z', 8: 'end' } }],
    ['q[a][][d]=1&q[a][][d]=2', { q: { a: { 0: { d: '1' }, 1: { d: '2' } } } }],
    ['q[a]=1&q=2', { q: '2' }],
  ])('"%s" is read', (text, expected) => {
    // In the table, a name without "=" reads as true, a repeated name keeps its last value, and a
    // value ends at a slash. An empty "[]" takes the index after the highest so far, so "end"
    // lands at 8 behind 7.
    expect(urls.parseQueryString(text)).toEqual(expected);
  });

  test('refuse a value used as a record, and names that reach shared objects', () => {
    expect(() => urls.parseQueryString('q=2&q[a]=1')).toThrow(
      'A problem was encountered while parsing queries.',
    );
    // Paths through `__proto__` and `constructor` are dropped, but `toString` is an ordinary name
    // that becomes a property of the result itself. The check after it makes sure that nothing was
    // written to the shared prototype.
    expect(urls.parseQueryString('__proto__[x]=1&a[constructor][prototype][x]=1&toString[x]=1')).toEqual({
      toString: { x: '1' },
    });
    expect(Object.prototype).not.toHaveProperty('x');
  });
});

test('a file becomes a data URL with its type', async () => {
  vi.stubGlobal('fetch', () =>
    Promise.resolve(new Response(new Uint8Array([0, 255, 16]), { headers: { 'Content-type': 'image/png' } })),
  );
  // The bytes 0, 255 and 16 are "AP8Q" in base64. 255 is not valid UTF-8, so reading the body as
  // text would spoil it.
  await expect(urls.fetchDataUrl('/x')).resolves.toBe('data:image/png;base64, AP8Q');
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(null, { status: 404 })));
  // An error status has to reject, since fetch itself resolves for a 404.
  await expect(urls.fetchDataUrl('/x')).rejects.toThrow('404');
});
