/*
 * Checks that only http and https addresses count as web pages, that a script isn't accepted as an
 * address, and that one already kept never becomes a link. The mock lets one such address through
 * while `beforeAll` stores it, then puts the real check back for the tests. They share one
 * platform, one editor's session and the document changed there.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { createPlatform } from '../platform';
import type { Field } from './fields';
import type * as addresses from './web-address';
import { isWebAddress } from './web-address';

const SCRIPT = 'javascript:run()';
const DOCUMENT = '/rest/capitalized-documents/1470';

/**
 * `vi.mock` is moved above the imports, so what its factory uses must be hoisted too. The field
 * reads `isOpen` at each call, so closing it also affects fields that were made earlier.
 */
const entrance = vi.hoisted(() => ({ isOpen: true }));
// Lets a script in as the address of a document, as one that was kept long ago may have it.
vi.mock('./web-address', async (load) => {
  const real = await load<typeof addresses>();
  const check = real.webAddress();
  const webAddress = (): Field<string> => (value, data) =>
    entrance.isOpen ? String(value) : check(value, data);
  return { ...real, webAddress };
});

let platform: FastifyInstance;
let cookie = '';

async function send(method: 'GET' | 'PATCH' | 'POST', url: string, payload?: object) {
  const { statusCode, body } = await platform.inject({ method, url, headers: { cookie }, payload });
  return { status: statusCode, body };
}

beforeAll(async () => {
  platform = await createPlatform({ test: true });
  // Several cookies come back as an array. Joined to one string and cut at the first semicolon,
  // they leave the name and value of the session's cookie.
  cookie = String((await platform.inject('/sign-in/editor')).headers['set-cookie']).split(';')[0]!;
  await send('PATCH', DOCUMENT, { url: SCRIPT, title: 'Pressed' });
  entrance.isOpen = false;
});
afterAll(() => platform.close());

it('knows the address of a web page', () => {
  const right = ['https://a.example/b?c=d', 'HTTP://a.example'];
  // The last two fail on the pattern: it needs at least one character after the slashes and allows
  // no space.
  const wrong = [SCRIPT, 'data:text/html,x', '//a.example', 'a.example', 'http://', 'https://a.example/b c'];
  expect([...right, ...wrong].filter(isWebAddress)).toEqual(right);
});

it.each([
  ['the document', '/ajax.php?mod=diff&action=a_view&id_art=1470', {}],
  [
    'the list of its source',
    '/ajax.php?mod=space&action=liveWidget',
    { module: 'coll', identifier: 'mysrcread', _CF_max_documents: 100, _CF_display_limit: 100 },
  ],
  [
    'a newsletter',
    '/rest/newsletters/preview',
    { docList: ['1470'], presentation: { use_only_extern_url: true, display_extern_url: true } },
  ],
])('a script that is kept as an address is no link in %s', async (_place, url, values) => {
  const { sourceKey } = JSON.parse((await send('GET', DOCUMENT)).body) as { sourceKey: string };
  const { body } = await send('POST', url, { ...values, _CF_select_source: sourceKey });
  // Without this, an answer that lacks the document would pass the next check.
  expect(body).toContain('Pressed');
  // The optional backslash also finds links in HTML that was escaped inside JSON.
  expect(body).not.toMatch(/=\\?"\s*javascript:/i);
});

it.each([
  ['a change of the document', 'PATCH', DOCUMENT, { url: SCRIPT }],
  [
    'a contribution',
    'POST',
    '/rest/capitalized-documents',
    { title: 'New', url: SCRIPT, rubriques: ['1'], metadata: { fromContribute: true } },
  ],
  [
    'the field of the classic viewer',
    'POST',
    '/ajax.php?mod=diff&action=editExternUrl',
    { id_art: '1470', myparam: SCRIPT },
  ],
] as const)('a script is refused as the address in %s', async (_place, method, url, values) => {
  expect((await send(method, url, values)).body).toContain('Enter an address that begins with');
});
