/** Follows docs/deploying.md: `dist` from a plain file server, and the platform below a path of its own. */
import { readFileSync } from 'node:fs';
import fastifyStatic from '@fastify/static';
import Fastify, { type FastifyInstance } from 'fastify';
import { root } from '../../tools/sources';
import { expect, test } from './fixtures';

const BASE = '/intel/';

const manifest = () =>
  JSON.parse(readFileSync(`${root}dist/www/.vite/manifest.json`, 'utf8')) as Record<string, { file: string }>;

const portalPage = () => `<!doctype html><meta charset="utf-8"><script>
  var APP_NAME = 'harrowby', env = 'prod', useCacheVersion = () => 'cv=1';
  var config = { baseUrl: '${BASE}m/', korvaneBaseUrl: '${BASE}', korvaneServerAddr: location.origin,
    restBaseUrl: '${BASE}rest', qivStylesPath: 'styles/application.css', logoutUrl: '${BASE}logout.php' };
</script>
<link rel="stylesheet" href="${BASE}styles/application.css?o=portal_harrowby&cv=1">
<script type="module" src="${BASE}m/${manifest()['m/main.ts']!.file}"></script>
<div id="app"></div>`;

/** The stand-in writes its addresses for "/". */
const moved = (text: string) =>
  text
    .replaceAll(/(?<=["'(])\/(?=m\/|rest\\?"|styles\/|\w+\.php)/g, BASE)
    .replaceAll(/(?<="(QIV_WEB_HTTP_PATH|korvaneBaseUrl)":")\//g, BASE);

async function deploy(platform: FastifyInstance): Promise<FastifyInstance> {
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
  site.get(`${BASE}m/`, (_request, reply) => reply.type('text/html').send(portalPage()));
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
  const site = await deploy(platform);
  const at = site.listeningOrigin + BASE;
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  page.on('response', (answer) => answer.status() >= 400 && faults.push(answer.url()));
  await page.request.get(`${at}sign-in/editor`, { maxRedirects: 0 });

  await page.goto(`${at}m/`);
  await expect(page.locator('.explorer-card').first()).toBeVisible();
  await page.goto(`${at}m/#capitalized-documents/1471`);
  await expect(page.locator('.document-toolbar')).toBeVisible();

  await page.goto(`${at}index.php?mod=diff&section=newsletters`);
  await expect(page.locator('.js-newsletter-admin-actions-menu').first()).toBeVisible();
  await page.getByRole('tab', { name: 'My space' }).click();
  await page.addScriptTag({ url: `${BASE}scripts/qivSlider.js` });
  await expect.poll(() => page.evaluate(() => 'DualSlider' in window)).toBe(true);
  await page.waitForLoadState('networkidle');

  expect(faults).toEqual([]);
  await site.close();
});
