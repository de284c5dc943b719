/** Follows docs/deploying.md: `dist` from a plain file server, and the platform below a path of its own. */
import { readFileSync } from 'node:fs';
import fastifyStatic from '@fastify/static';
import Fastify, { type FastifyInstance } from 'fastify';
import { classicSettings, userRecord } from '../../platform/classic/main/settings';
import { scriptJson } from '../../platform/core/web';
import type { User } from '../../platform/data/types';
import { createWorld } from '../../platform/data/world';
import { root } from '../../tools/sources';
import { expect, test } from './fixtures';

const BASE = '/intel/';

const read = (path: string) => readFileSync(root + path, 'utf8');

/** The examples of the page: the frame of both host pages, the classic one's body, and the content policy. */
const [frame, classicBody, policy] = Array.from(
  read('docs/deploying.md').matchAll(/^```\w*\n(.*?)^```/gms),
  ([, example]) => example!,
);

/** Fills in the words in capitals. */
const fill = (example: string, words: Record<string, string>) =>
  example.replaceAll(/[A-Z]{4,}/g, (word) => words[word] ?? word);

const script = (entry: string) =>
  (JSON.parse(read('dist/www/.vite/manifest.json')) as Record<string, { file: string }>)[entry]!.file;

/** The stand-in writes its addresses for "/". */
const moved = (text: string) =>
  text
    .replaceAll(/(?<=["'(])\/(?=m\/|rest\\?"|styles\/|\w+\.php)/g, BASE)
    .replaceAll(/(?<="(QIV_WEB_HTTP_PATH|korvaneBaseUrl)":")\//g, BASE);

async function deploy(platform: FastifyInstance, user: User): Promise<FastifyInstance> {
  const site = Fastify({ forceCloseConnections: true });
  await site.register(fastifyStatic, { root: `${root}dist`, serve: false });
  const serve = <Params>(address: string, file: (params: Params, query: Record<string, string>) => string) =>
    site.get<{ Querystring: Record<string, string> }>(BASE + address, ({ params, query }, reply) =>
      reply.sendFile(file(params as Params, query)),
    );
  serve<{ '*': string }>('m/*', (params) => `www/${params['*']}`);
  serve<{ '*': string }>('scripts/*', (params) => `scripts/${params['*']}`);
  serve<{ '*': string }>('styles/fonts/*', (params) => `styles/fonts/${params['*']}`);
  serve('styles/application.css', (_params, { o, p }) => `styles/${o}${p ? '.print' : ''}.css`);
  serve<{ name: string; language: string }>(
    'rest/i18n/:name/:language',
    ({ name, language }) => `i18n/${name}/${language}.json`,
  );
  const hostPage = (address: string, words: () => Record<string, string>) =>
    site.get(BASE + address, ({ protocol, host }, reply) => {
      const common = { SERVER: `${protocol}://${host}`, NONCE: 'once', VERSION: '1', LANGUAGE: 'fr' };
      const header = fill(policy!, common).replaceAll(/\s+/g, ' ');
      return reply
        .header('content-security-policy', header.slice(header.indexOf(':') + 1))
        .type('text/html; charset=utf-8')
        .send(fill(frame!, { ...common, ...words() }));
    });
  hostPage('m/', () => ({
    APPLICATION: 'harrowby',
    SCRIPT: script('m/main.ts'),
    BODY: '<div id="app"></div>',
  }));
  hostPage('index.php', () => ({
    APPLICATION: 'korvane',
    SCRIPT: script('scripts/main.ts'),
    BODY: fill(classicBody!, {
      NONCE: 'once',
      LANGUAGE: 'fr',
      LABELS: read('dist/i18n/classic/fr.json').replaceAll('<', '\\u003c'),
      SETTINGS: moved(scriptJson(classicSettings(user))),
      USER: scriptJson(userRecord(user)),
    }),
  }));
  site.removeAllContentTypeParsers();
  site.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) => done(null, body));
  site.all<{ Body?: Buffer }>(`${BASE}*`, async ({ method, url, headers, body }, reply) => {
    const answer = await platform.inject({
      method: method as 'GET',
      url: url.slice(BASE.length - 1),
      headers: { ...headers, 'accept-encoding': '' },
      payload: body,
    });
    const { 'content-length': _length, ...kept } = answer.headers;
    return reply.code(answer.statusCode).headers(kept).send(moved(answer.body));
  });
  await site.listen({ port: 0, host: '127.0.0.1' });
  return site;
}

test('both pages work from the built files, below a path', async ({ page, platform }) => {
  const user = createWorld().users.find(({ role }) => role === 'editor')!;
  const site = await deploy(platform, { ...user, lang: 'fr' });
  const at = site.listeningOrigin + BASE;
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  page.on('response', (answer) => answer.status() >= 400 && faults.push(answer.url()));
  await page.request.get(`${at}sign-in/editor`, { maxRedirects: 0 });
  await page.request.post(`${at}rest/users/profile`, { data: { lang: 'fr' } });

  await page.goto(`${at}m/`);
  await expect(page.getByText('Que cherchez-vous')).toBeVisible();
  await expect(page.locator('.explorer-card').first()).toBeVisible();
  await page.goto(`${at}m/#capitalized-documents/1471`);
  await expect(page.locator('.document-toolbar')).toBeVisible();

  await page.goto(`${at}index.php`);
  await expect(page.locator('.topic-card, .dashboard-card').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Recherche' }).click();
  await expect(page.getByRole('button', { name: 'Analyser' })).toBeVisible();
  await page.addScriptTag({ url: `${BASE}scripts/qivSlider.js` });
  await expect.poll(() => page.evaluate(() => 'DualSlider' in window)).toBe(true);
  await page.waitForLoadState('networkidle');

  expect(faults).toEqual([]);
  await site.close();
});
