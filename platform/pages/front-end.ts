import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { randomBytes } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ViteDevServer } from 'vite';
import { Consts } from '@/consts';
import { projectFolder } from '../core/files';
import { signedOut } from '../core/refusal';
import { spoken, words, type Language } from '../core/words';
import { labelsOf } from '../classic/main/settings';
import { labelLanguage } from '../classic/pieces/labels';
import type { Data } from '../core/data';
import { html } from '../core/html';
import type { Sessions } from '../core/sessions';
import { PHONE_HOST } from '../core/phone-origin';
import { escapeHtml, page, scriptJson, STYLES_PATH } from '../core/web';
import { sendSignInPage } from './sign-in';
import { FIRST_FONT } from './styles';

const BUILT = join(projectFolder, 'dist/www');
const ENTRY = 'm/main.ts';

const applicationNames: Record<string, string> = {
  [Consts.APP_KORVANE_URL]: Consts.APP_KORVANE,
  [Consts.APP_BRIGHTFOLD_URL]: Consts.APP_BRIGHTFOLD,
  [Consts.APP_LANTERNEL_URL]: Consts.APP_LANTERNEL,
  [Consts.APP_ORBELLE_URL]: Consts.APP_ORBELLE,
  [Consts.APP_CAIRNEL_URL]: Consts.APP_CAIRNEL,
  [Consts.APP_CONTRIBUTE_URL]: Consts.APP_CONTRIBUTE,
  [Consts.APP_DOCS_URL]: Consts.APP_DOCS,
};

const portalBar = (name: string) =>
  `<div class="home-layout is-starting"><header class="home-header"><div class="home-header__navbar">
<div class="explorer-navbar__bar"><span class="explorer-navbar__brand">${name}</span></div>
</div></header></div>`;

/** What applications begin with: it shows at once. */
const FIRST_BARS: Record<string, (language: Language) => string> = {
  [Consts.APP_BRIGHTFOLD]: () => portalBar('Brightfold'),
  [Consts.APP_ORBELLE]: () => portalBar('Orbelle'),
  [Consts.APP_CONTRIBUTE]: (language) => `<div class="contribute-layout is-starting">
<header class="contribute-layout__header on-dark"><span class="contribute-layout__menu"></span>
<h1>${words('Contribute', 'Contribuer')[language]}</h1></header></div>`,
  // Hardly anything but the editor of newsletters is opened this way.
  [Consts.APP_KORVANE]: () => `<div class="newsletter-wizard is-starting">
<header class="newsletter-wizard__header"><h1>Korvane</h1></header></div>`,
};

const FOOTER = '<p>Korvane · Business intelligence, shared · Sample data</p>';

interface Entry {
  script: string;
  /** Scripts that the first one needs: the page asks for them at once. */
  needed: string[];
  /** Scripts with which the application itself starts: they come meanwhile, and run when the front-end asks. */
  next: string[];
  styles: string[];
}

export interface FrontEndOptions {
  sessions: Sessions;
  /** The person whom a first visit signs in. */
  firstVisitor: string;
  version: string;
  vite?: ViteDevServer;
}

/** What differs between the pages that run our scripts. */
export interface HostedPage {
  application: string;
  language?: string;
  /** The source of its first script, below "www". */
  entry: string;
  /** Sources that the first script is going to ask for, or the names of the files that they are built into. */
  next: string[];
  /** Addresses of plain scripts that are needed as early. */
  plain?: string[];
  /** What the front-end asks first: the answers come while its scripts do. */
  asked?: string[];
  body(nonce: string): string;
}

/** Answers with a page that runs our scripts, for the person of that id. A first visit signs somebody in. */
export const hostedPage =
  (options: FrontEndOptions, describe: (request: FastifyRequest, userId: string) => HostedPage) =>
  async (request: FastifyRequest, reply: FastifyReply) => {
    const { sessions, vite, firstVisitor } = options;
    // The phone app posts its request and puts the page in the place of its own.
    const isPhone = request.method === 'POST';
    const userId = sessions.userId(request);
    if (!userId) {
      if (isPhone) throw signedOut();
      if (!sessions.isFirstVisit(request)) return sendSignInPage(reply, sessions.languageOf(request));
      sessions.open(reply, firstVisitor);
    }
    const hosted = describe(request, userId ?? firstVisitor);
    const entry = vite
      ? { script: `/${hosted.entry}`, needed: ['/@vite/client'], next: [], styles: [] }
      : builtEntry(hosted);
    if (!entry) return reply.code(503).type('text/html; charset=utf-8').send(notBuiltPage);
    const nonce = randomBytes(16).toString('base64');
    if (!vite) reply.header('content-security-policy', contentPolicy(nonce));
    return reply
      .type('text/html; charset=utf-8')
      .send(hostPage(request, hosted, entry, options, { nonce, isPhone }));
  };

/** The page that hosts the front-end: "/m/" opens the portal, "/m/?<code>" another application. */
export function addFrontEnd(app: FastifyInstance, options: FrontEndOptions, data: Data): void {
  const answer = hostedPage(options, (request, userId) => {
    const application = applicationOf(request);
    const user = data.table('users').get(userId)!;
    const language = labelLanguage(user.lang);
    const starts = ['states', `fenwold/${application}/main`, `fenwold/${application}/state_definition`];
    const isFramed = request.headers['sec-fetch-dest'] === 'iframe';
    // It starts after the classic shell.
    const isClassicGuest = application === Consts.APP_CONTRIBUTE;
    return {
      application,
      language,
      entry: ENTRY,
      next: [
        ...starts.map((name) => `m/${name}.ts`),
        ...(isClassicGuest ? ['scripts/units/QivObject.ts'] : []),
      ],
      plain: isClassicGuest ? [`/${labelsOf(user)}`] : [],
      asked: [`/rest/config?cv=${options.version}`, `/rest/i18n/front-end/${language}?cv=${options.version}`],
      // In a frame the portal has no bar.
      body: () =>
        `<div id="app">${isFramed ? '' : (FIRST_BARS[application]?.(spoken(language)) ?? '')}</div>`,
    };
  });

  app.get<{ Querystring: { desktop?: string } }>('/', ({ query }, reply) =>
    reply.redirect(query.desktop ? '/index.php' : '/m/'),
  );
  app.get('/docs', (_request, reply) => reply.redirect(`/m/?${Consts.APP_DOCS_URL}`));
  app.get('/m/', answer);
  app.post('/m/', answer);
}

function applicationOf(request: FastifyRequest): string {
  const codes = Object.keys(request.query ?? {});
  return applicationNames[
    codes.find((code) => Object.hasOwn(applicationNames, code)) ?? Consts.APP_BRIGHTFOLD_URL
  ]!;
}

const COVER_LOOK =
  'position: fixed; inset: 0; z-index: 9999; padding: 10vh 16px; background: var(--bg); text-align: center';
const RETRY_LOOK =
  'margin-top: 24px; padding: 10px 20px; border-radius: 6px; background: var(--primary); color: #fff';

/**
 * A page that has lost its first script to a bad connection has nothing left to say so. One without its labels has no words,
 * and goes on drawing itself below the message.
 */
function tellLoss(script: string, language?: string): string {
  const say = (en: string, fr: string) => words(en, fr)[spoken(language)];
  const message = html`<main role="alert" style="${COVER_LOOK}">
    <h1>${say('Korvane couldn’t start', 'Korvane n’a pas pu démarrer')}</h1>
    <p>${say('Check your connection, then try again.', 'Vérifiez votre connexion, puis réessayez.')}</p>
    <button style="${RETRY_LOOK}">${say('Try again', 'Réessayer')}</button>
  </main>`;
  return `addEventListener('error', ({ target }) => {
  if (target.defer || target.src?.endsWith(${scriptJson(script)})) addEventListener('load', () => {
    document.body.innerHTML = ${scriptJson(message.text.replace(/\s*\n\s*/g, ''))};
    document.querySelector('button').onclick = () => location.reload();
  });
}, true);`;
}

function hostPage(
  request: FastifyRequest,
  { application, language, body, plain = [], asked = [] }: HostedPage,
  entry: Entry,
  { version, vite }: FrontEndOptions,
  { nonce, isPhone }: { nonce: string; isPhone: boolean },
): string {
  const server = `${request.protocol}://${request.host}`;
  const at = (path: string) => escapeHtml(isPhone ? server + path : path);
  const config: typeof globalThis.config = {
    baseUrl: isPhone ? `${server}/m/` : '/m/',
    korvaneBaseUrl: '/',
    korvaneServerAddr: server,
    restBaseUrl: '/rest',
    qivStylesPath: STYLES_PATH,
    logoutUrl: '/logout.php',
    forceDesktopParam: 'desktop=1',
  };
  const styles = `/${STYLES_PATH}?o=portal_${application}&cv=${version}`;
  return page({
    title: 'Korvane',
    language,
    head: [
      `<link rel="icon" href="${at('/data.php?qiv_id=icon')}" type="image/svg+xml">`,
      `<script nonce="${nonce}">`,
      `var APP_NAME = ${scriptJson(application)};`,
      `var config = ${scriptJson(config)};`,
      `var env = ${scriptJson(vite ? 'dev' : 'prod')};`,
      `var useCacheVersion = function () { return ${scriptJson(`cv=${version}`)}; };`,
      `var HTML_FOOTER_64 = ${scriptJson(Buffer.from(FOOTER).toString('base64'))};`,
      // The phone app's launcher tells of it.
      isPhone ? '' : tellLoss(entry.script, language),
      '</script>',
      ...entry.styles.map((path) => `<link rel="stylesheet" href="${at(path)}">`),
      // While developing, the front-end asks for its style sheets under a new address each time.
      vite ? '' : `<link rel="stylesheet" href="${at(styles)}">`,
      ...entry.needed.map((path) => `<script type="module" src="${at(path)}"></script>`),
      `<script type="module" src="${at(entry.script)}"></script>`,
      ...plain.map((path) => `<link rel="preload" href="${at(path)}" as="script">`),
      ...entry.next.map((path) => `<link rel="modulepreload" href="${at(path)}">`),
      // The phone app asks from another origin.
      ...(isPhone ? [] : asked).map(
        (path) => `<link rel="preload" href="${at(path)}" as="fetch" crossorigin>`,
      ),
      // Last, since a browser fetches six files at a time.
      `<link rel="preload" href="${at(FIRST_FONT)}" as="font" type="font/woff2" crossorigin fetchpriority="low">`,
      vite ? '' : `<link rel="stylesheet" href="${at(`${styles}&p=1`)}" media="print">`,
    ].join('\n'),
    body: `${body(nonce)}\n<noscript>Korvane needs JavaScript.</noscript>`,
  });
}

/** The built files, by the manifest that the build leaves beside them. */
function builtEntry(hosted: HostedPage): Entry | null {
  const path = join(BUILT, '.vite/manifest.json');
  if (!existsSync(path)) return null;
  interface Chunk {
    file: string;
    name?: string;
    css?: string[];
    imports?: string[];
  }
  const manifest = JSON.parse(readFileSync(path, 'utf8')) as Record<string, Chunk>;
  const chunks = new Set<Chunk>();
  const collect = (name: string) => {
    const chunk = manifest[name] ?? Object.values(manifest).find((one) => one.name === name);
    if (!chunk || chunks.has(chunk)) return;
    chunks.add(chunk);
    chunk.imports?.forEach(collect);
  };
  collect(hosted.entry);
  const [first, ...others] = [...chunks];
  const styles = [...chunks].flatMap(({ css }) => css ?? []);
  hosted.next.forEach(collect);
  const next = [...chunks].slice(1 + others.length);
  const address = (file: string) => `/m/${file}`;
  return {
    script: address(first!.file),
    needed: others.map(({ file }) => address(file)),
    next: next.map(({ file }) => address(file)),
    styles: styles.map(address),
  };
}

/** Pictures and pages from elsewhere may show inside documents; scripts only come from here. */
const contentPolicy = (nonce: string) =>
  [
    "default-src 'self'",
    `script-src 'self' 'nonce-${nonce}'`,
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data: blob: https:",
    "media-src 'self' blob: https:",
    "frame-src 'self' https:",
    "font-src 'self' data:",
    "worker-src 'self' blob:",
    // Files that belong to documents
    "object-src 'self'",
    "base-uri 'self'",
    "form-action 'self'",
    // On a wide screen the phone app shows in a frame, and so does what it leads to.
    `frame-ancestors 'self' http://${PHONE_HOST}:* https://${PHONE_HOST}:*`,
  ].join('; ');

const notBuiltPage = page({
  title: 'Korvane',
  body: '<h1>The front-end isn’t built yet</h1><p>Run <code>npm start</code>, or <code>npm run dev</code>.</p>',
});
