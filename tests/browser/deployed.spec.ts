/** Follows docs/deploying.md: `dist` from a plain file server, and the platform below a path of its own. */
import { readFileSync } from 'node:fs';
import fastifyStatic from '@fastify/static';
import Fastify, { type FastifyInstance, type FastifyRequest } from 'fastify';
import { THEMES } from '../../platform/classic/main/themes';
import { scriptJson } from '../../platform/core/web';
import { root } from '../../tools/sources';
import { expect, test, type Page } from './fixtures';

/**
 * Begins and ends with a slash. Addresses are appended to it without a leading slash of their own,
 * and the proxy in `deploy` counts on its last character to be one.
 */
const BASE = '/intel/';

const read = (path: string) => readFileSync(root + path, 'utf8');
const guide = read('docs/deploying.md');

/** The examples of the page: the frame of both host pages, what each has in it, and the content policy. */
const [frame, portalBody, classicBody, policy] = Array.from(
  guide.matchAll(/^```\w*\n(.*?)^```/gms),
  ([, example]) => example!,
);

/** The first requests, with the least answers that they need. */
const firstAnswers = Array.from(
  guide.matchAll(/^\| `(rest\/[^`]+)` +\| `(.+)` +\|$/gm),
  ([, address, answer]) => [address!, answer!] as const,
);

/** Fills in the words in capitals. */
const fill = (example: string, words: Record<string, string>) =>
  example.replaceAll(/[A-Z]{4,}/g, (word) => words[word] ?? word);

/**
 * Looks up the name that the build gave to an entry, so `dist` has to be built first. The `!`
 * checks nothing at run time: an entry that the manifest lacks throws here.
 */
const script = (entry: string) =>
  (JSON.parse(read('dist/www/.vite/manifest.json')) as Record<string, { file: string }>)[entry]!.file;

/**
 * The fields that the host pages need. The platform's answer is only cast to this type, so
 * whatever else the profile holds goes along into USER.
 */
interface Person {
  lang: string;
  name: string;
}

/**
 * Answers `undefined` when nobody is signed in, and the host pages then show the sign-in text
 * instead of failing.
 */
type FindPerson = (request: FastifyRequest) => Promise<Person | undefined>;

/** The files and the two pages. */
async function createSite(findPerson: FindPerson): Promise<FastifyInstance> {
  // A browser keeps its connections open; without this, `site.close()` at the end of a test could
  // wait for them.
  const site = Fastify({ forceCloseConnections: true });
  // With `serve: false` the plugin adds no routes, only `reply.sendFile`, so that the routes below
  // decide which address leads to which file.
  await site.register(fastifyStatic, { root: `${root}dist`, serve: false });
  // Registers one address below the base and works out its file, relative to `dist`, from the
  // parameters and the query.
  const serve = <Params>(address: string, file: (params: Params, query: Record<string, string>) => string) =>
    site.get<{ Querystring: Record<string, string> }>(BASE + address, ({ params, query }, reply) =>
      reply.sendFile(file(params as Params, query)),
    );
  // For example, `/intel/m/assets/a.js` gives `dist/www/assets/a.js`. The page at `m/` itself has
  // a fixed route further down, which the router prefers to this wildcard.
  serve<{ '*': string }>('m/*', (params) => `www/${params['*']}`);
  serve<{ '*': string }>('scripts/*', (params) => `scripts/${params['*']}`);
  serve<{ '*': string }>('styles/fonts/*', (params) => `styles/fonts/${params['*']}`);
  // `?o=a` gives `styles/a.css`, and `?o=a&p=1` gives `styles/a.print.css`; any `p` that isn't
  // empty will do.
  serve('styles/application.css', (_params, { o, p }) => `styles/${o}${p ? '.print' : ''}.css`);
  serve<{ name: string; language: string }>(
    'rest/i18n/:name/:language',
    ({ name, language }) => `i18n/${name}/${language}.json`,
  );
  // The labels come as a script that sets a global. The JSON text goes in as it is, because it is
  // a valid expression: `lang=fr` gives `{ fr: { G: … } }`.
  site.get<{ Querystring: { lang: string } }>(`${BASE}labels.php`, ({ query: { lang } }, reply) =>
    reply
      .type('text/javascript; charset=utf-8')
      .send(`var i18nLabels = { ${lang}: { G: ${read(`dist/i18n/classic/${lang}.json`)} } };`),
  );

  // Registers a page that is put together anew for each request, since its language, its rights
  // and its user depend on who asks.
  const hostPage = (
    address: string,
    words: Record<string, string>,
    body: (person: Person, query: object) => string,
  ) =>
    site.get(BASE + address, async (request, reply) => {
      const person = await findPerson(request);
      if (!person) return reply.type('text/html').send('<h1>Sign in</h1>');
      // These words go into the policy as well as into the page, so that a nonce written in both
      // is the same.
      const common = {
        SERVER: `${request.protocol}://${request.host}`,
        NONCE: 'once',
        ICON: 'data:,',
        VERSION: '1',
        LANGUAGE: person.lang,
      };
      // The example is written as a whole header, name and value. Only what follows the first
      // colon is sent, and the trimming takes off the line break, which a header value can't hold.
      const header = fill(policy!, common).trim();
      // The body is filled before it goes into the frame, because `replaceAll` doesn't look again
      // at text that it has just put in: a SERVER within BODY would stay as it is.
      const page = fill(frame!, { ...common, ...words, BODY: fill(body(person, request.query!), common) });
      return reply
        .header('content-security-policy', header.slice(header.indexOf(':') + 1))
        .header('cache-control', 'no-store')
        .type('text/html; charset=utf-8')
        .send(page);
    });
  hostPage('m/', { APPLICATION: 'harrowby', SCRIPT: script('m/main.ts') }, () => portalBody!);
  hostPage('index.php', { APPLICATION: 'korvane', SCRIPT: script('scripts/main.ts') }, (person, query) => {
    // Takes the modules from the guide's own call, from `loadModules(` up to the next `()`, so
    // that the test follows the page when a module is added there.
    const [, lists] = /loadModules\((.*?)\(\)/s.exec(classicBody!)!;
    const all = { _view: 1, _add: 1, _edit: 1, _delete: 1, _admin: 1 };
    const modules = Object.fromEntries(Array.from(lists!.matchAll(/\w+/g), ([name]) => [name, all]));
    // PLACE is turned into a string before `scriptJson` gets it, unlike the other three, which are
    // passed as objects.
    return fill(classicBody!, {
      RIGHTS: scriptJson({ modules, features: {} }),
      COLOURS: scriptJson(THEMES),
      PLACE: scriptJson(JSON.stringify(query)),
      USER: scriptJson(person),
    });
  });
  site.get<{ Querystring: { desktop?: string } }>(BASE, ({ query }, reply) =>
    reply.redirect(BASE + (query.desktop ? 'index.php' : 'm/')),
  );
  // Handed over before it listens, because Fastify takes no more routes once it has started, and
  // the callers still add theirs.
  return site;
}

/** The stand-in writes its addresses for "/". */
const moved = (text: string) =>
  text
    .replaceAll(/(?<=["'(])\/(?=m\/|img\/|rest\\?"|rest\/attachments\/\d+\/file|styles\/|\w+\.php)/g, BASE)
    .replaceAll(/(?<="(QIV_WEB_HTTP_PATH|korvaneBaseUrl)":")\//g, BASE);

/** The platform behind the site answers everything else. */
async function deploy(platform: FastifyInstance): Promise<FastifyInstance> {
  // Asks the platform itself who is signed in, with the cookie of the browser. Any status but 200
  // counts as nobody.
  const site = await createSite(async ({ headers: { cookie = '' } }) => {
    const answer = await platform.inject({ url: '/rest/users/profile', headers: { cookie } });
    return answer.statusCode === 200 ? answer.json<Person>() : undefined;
  });
  // Bodies have to reach the platform byte for byte. The built-in parsers would turn JSON into
  // objects and refuse types that they don't know, such as uploads.
  site.removeAllContentTypeParsers();
  site.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) => done(null, body));
  // Takes what no route of the site matches. The slice keeps the last slash of the base:
  // `/intel/rest/x` becomes `/rest/x`.
  site.all<{ Body?: Buffer }>(`${BASE}*`, async ({ method, url, headers, body }, reply) => {
    // The empty `accept-encoding` asks for an answer that isn't compressed, since `moved` has to
    // find addresses in its text.
    const answer = await platform.inject({
      method: method as 'GET',
      url: url.slice(BASE.length - 1),
      headers: { ...headers, 'accept-encoding': '' },
      payload: body,
    });
    // The old length would be wrong: each address that `moved` rewrites grows by six characters,
    // from `/` to `/intel/`.
    const { 'content-length': _length, ...kept } = answer.headers;
    // Videos go out as raw bytes, as reading them as text would spoil them.
    const isVideo = String(kept['content-type']).startsWith('video/');
    return reply
      .code(answer.statusCode)
      .headers(kept)
      .send(isVideo ? answer.rawPayload : moved(answer.body));
  });
  await site.listen({ port: 0, host: '127.0.0.1' });
  return site;
}

/** What goes wrong in a page, as it is told on the console. */
function collectFaults(page: Page): string[] {
  // The list is returned empty and fills up as the page runs. It has to be asked for before the
  // first `goto`, or early faults are missed.
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()));
  page.on('response', (answer) => answer.status() >= 400 && faults.push(answer.url()));
  return faults;
}

test('both pages work from the built files, below a path, and lead to each other', async ({
  page,
  platform,
}) => {
  const site = await deploy(platform);
  const at = site.listeningOrigin + BASE;
  const faults = collectFaults(page);
  // Only the session cookie is wanted, so the redirect isn't followed. `page.request` shares its
  // cookies with the page.
  await page.request.get(`${at}sign-in/editor`, { maxRedirects: 0 });
  await page.request.post(`${at}rest/users/profile`, { data: { lang: 'fr' } });

  await page.goto(`${at}m/`);
  await expect(page.getByText('Que cherchez-vous')).toBeVisible();
  await expect(page.locator('.explorer-card').first()).toBeVisible();
  await page.goto(`${at}m/#capitalized-documents/1471`);
  await expect(page.locator('.document-toolbar')).toBeVisible();
  await page.getByRole('button', { name: /Hugo Lambrecht/ }).click();
  await page.getByRole('button', { name: /\(Korvane\)/ }).click();

  await expect(page.locator('.topic-card, .dashboard-card').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Recherche' }).click();
  await expect(page.getByRole('button', { name: 'Analyser' })).toBeVisible();
  await page.addScriptTag({ url: `${BASE}scripts/qivSlider.js` });
  await expect.poll(() => page.evaluate(() => 'DualSlider' in window)).toBe(true);
  await page.getByRole('button', { name: 'Portal' }).click();
  await expect(page.locator('.explorer-card').first()).toBeVisible();

  await page.goto(`${at}index.php?mod=diff&section=validate`);
  await expect(page.locator('.document-toolbar')).toBeVisible();
  await page.waitForLoadState('networkidle');
  // Looked at before signing out, so that requests refused afterwards don't count as faults.
  expect(faults).toEqual([]);
  await page.getByRole('button', { name: 'Sign out' }).click();
  await expect(page.getByText('déconnecté')).toBeVisible();
  // Asked again until the server, too, has forgotten the session; the page may tell of it earlier.
  await expect.poll(async () => (await page.request.get(`${at}m/`)).text()).toContain('Sign in');
  await site.close();
});

test('files of a document open below a path', async ({ page, platform }) => {
  const site = await deploy(platform);
  const at = site.listeningOrigin + BASE;
  const faults = collectFaults(page);
  await page.request.get(`${at}sign-in/editor`, { maxRedirects: 0 });
  await page.goto(`${at}m/#capitalized-documents/1426`);
  await page.locator('.media-card', { hasText: 'interview' }).click();
  const video = page.locator('.video-viewer-dialog video');
  // The width stays 0 until the browser has read the start of the video, so 480 shows that its
  // bytes came through the proxy whole.
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.videoWidth)).toBe(480);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Files' }).click();
  // The wait starts before the click, or the new window could open unnoticed.
  const opened = page.waitForEvent('popup');
  await page.locator('.attachment-line').first().getByRole('button', { name: 'Open' }).click();
  expect((await page.request.get((await opened).url())).status()).toBe(200);
  await page.waitForLoadState('networkidle');
  expect(faults).toEqual([]);
  await site.close();
});

test('the portal shows itself with the first answers', async ({ page }) => {
  const site = await createSite(() => Promise.resolve({ lang: 'en', name: 'Ada Miller' }));
  // Routes match the path alone, hence the cut at `?`. Two examples with the same path would stop
  // the test, as Fastify refuses a second route for it.
  for (const [address, answer] of firstAnswers)
    site.get(BASE + address.split('?')[0], (_request, reply) => reply.type('application/json').send(answer));
  // The page tells which application was opened.
  site.post(`${BASE}rest/users/set-preference`, (_request, reply) => reply.code(204).send());
  await site.listen({ port: 0, host: '127.0.0.1' });
  const faults = collectFaults(page);
  await page.goto(`${site.listeningOrigin}${BASE}m/`);
  await expect(page.getByRole('heading', { name: 'Energy' })).toBeVisible();
  await expect(page.getByRole('button', { name: /Ada Miller/ })).toBeVisible();
  await page.waitForLoadState('networkidle');
  // No platform stands behind this site, so a request that the guide doesn't list gets a 404 and
  // turns up here.
  expect(faults).toEqual([]);
  await site.close();
});

test('a page that has lost its first script says so, and leads on', async ({ page }) => {
  const site = await createSite(() => Promise.resolve({ lang: 'en', name: 'Ada Miller' }));
  await site.listen({ port: 0, host: '127.0.0.1' });
  await page.route(`**/${script('m/main.ts')}`, (route) => route.abort());
  await page.goto(`${site.listeningOrigin}${BASE}m/`);
  await expect(page.getByRole('heading', { name: 'couldn’t start' })).toBeVisible();
  // The script has to be reachable again before the button is pressed, and the wait for it begins
  // before the click as well.
  await page.unrouteAll();
  const scripts = page.waitForResponse(/assets\/main/);
  await page.getByRole('button', { name: 'Try again' }).click();
  expect((await scripts).status()).toBe(200);
  await site.close();
});
