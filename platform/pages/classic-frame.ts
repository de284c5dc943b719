import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { Consts } from '@/consts';
import { disclaimerScript } from '../classic/conso/disclaimer';
import { adminBar } from '../classic/main/band';
import { lastPlace } from '../classic/main/place';
import { classicSettings, userRecord } from '../classic/main/settings';
import { labelLanguage, labelsScript } from '../classic/pieces/labels';
import type { Data } from '../core/data';
import { projectFolder } from '../core/files';
import { html } from '../core/html';
import { notFound } from '../core/refusal';
import { scriptJson } from '../core/web';
import type { User } from '../data/types';
import { hostedPage, type FrontEndOptions } from './front-end';
import { addGraphicPage } from './graphic-page';
import { rightsOf } from '../rights';

/** The modules with tabs of their own, and those under "Administration". Only what is built is named. */
const PUBLIC_MODULES = ['space', 'srch', 'sources', 'coll', 'diff', 'nlyz', 'conso', 'bouquets', 'share'];
const ADMINISTERED_MODULES = [
  'users',
  'addressbook',
  'plan',
  'onto',
  'kdbm',
  'data',
  'hashtag',
  'stats',
  'monitoring',
  'setup',
];

/** The units that the page begins with, beside those of its navigation and its modules. */
const UNITS = ['qivController', 'qivContextTab', 'qivComponentBridge'];

/** What the view bridge starts the front-end with. The page's own units come before it. */
const FRONT_END = ['main', 'states', 'fenwold/korvane/main', 'fenwold/korvane/state_definition'];

/** Scripts with a fixed address: our units and bookmarklets, and the server's own. */
const SCRIPT_FOLDERS = { scripts: 'dist/scripts', 'server-scripts': 'platform/classic/scripts' };

const JAVASCRIPT = 'text/javascript; charset=utf-8';

const units = (withMap: boolean) => [...UNITS, withMap ? 'qivModulesMap' : 'qivModuleTab'];

/** Everybody may read the knowledge base, but that alone opens no administration. */
const administeredBy = (role: User['role']) =>
  ADMINISTERED_MODULES.filter((key) => rightsOf(role)[key]?.admin);

type Place = Partial<Record<'mod' | 'section' | 'linked', string>>;

/** The dissemination opens on its list, unless the user was on another page or follows a link there. */
const isDesk = ({ mod, section = 'validate', linked = section }: Place = {}) =>
  mod === 'diff' && ['validate', 'init_validate'].includes(linked);

const BRAND = html`<div class="qivBandeauLeft">Korvane</div>`;

/** Shows until the client has drawn the page. */
const FIRST_BAND = html`<div class="classic-page__top is-starting">
  <div class="qivBandeau">${BRAND}</div>
</div>`;

const band = (user: User) =>
  html`<div id="layout_top" class="qivBandeau">
    ${BRAND}
    <div id="modulesQIVVIEW"></div>
    <div class="qivBandeauRight">${adminBar(user)}</div>
  </div>`;

function startScript(user: User, place: object | undefined, withMap: boolean): string {
  const settings = { ...classicSettings(user), last_path: place && JSON.stringify(place) };
  return `
// From now on the server remembers where the user is: a reload must not lead back to the address's place.
history.replaceState(history.state, '', location.pathname + location.hash);
QivClassic.use(${scriptJson(units(withMap))}, () => {
  window.Qiv = new Controller();
  Qiv.init();
  Qiv.updateConfig(${scriptJson(settings)});
  Qiv.setCurrentUserConfig(${scriptJson(userRecord(user))});
  const view = Qiv.getView();
  view.top = ${scriptJson(band(user))};
  view.left = '<div id="left_content"></div>';
  view.center = '<div id="right_content"></div>';
  view.bottom = '<div id="contextTab"></div>';
  view.render();
  Qiv.contexts = new ContextsTab();
  ${disclaimerScript(user)}
  Module.loadModules(${scriptJson(PUBLIC_MODULES)}, ${scriptJson(administeredBy(user.role))}, () => {
    ${withMap ? "new ModulesMap(Qiv.one('#modulesQIVVIEW'))" : 'new ModulesTab()'};
  });
});`;
}

/** The analysts' page at "/index.php", its labels, and the few scripts that are the server's own. */
export function addClassicFrame(app: FastifyInstance, options: FrontEndOptions, data: Data): void {
  app.get(
    '/index.php',
    hostedPage(options, (request, userId) => {
      const user = data.table('users').get(userId)!;
      const { desktop: _desktop, ...asked } = request.query as Record<string, string>;
      const withMap = user.preferences.classic?.navigation === 'map';
      const place = asked.mod ? asked : lastPlace(user);
      const script = startScript(user, place, withMap);
      const labels = `/labels.php?lang=${labelLanguage(user.lang)}&cv=${options.version}`;
      return {
        application: Consts.APP_KORVANE,
        language: labelLanguage(user.lang),
        entry: 'scripts/main.ts',
        next: [
          'classic-modules',
          ...units(withMap).map((unit) => `scripts/units/${unit}.ts`),
          ...FRONT_END.map((name) => `m/${name}.ts`),
        ],
        plain: [labels, ...(isDesk(place) ? ['/server-scripts/desk.js'] : [])],
        body: (nonce) => `<div id="w_content">${FIRST_BAND.text}</div>
<script defer src="${html`${labels}`.text}"></script>
<script type="module" nonce="${nonce}">${script}</script>`,
      };
    }),
  );

  addGraphicPage(app, options, data);

  app.get<{ Querystring: { lang?: string; cv?: string } }>('/labels.php', ({ query }, reply) => {
    if (query.cv && !options.vite) reply.header('cache-control', 'max-age=31536000, immutable');
    return reply.type(JAVASCRIPT).send(labelsScript(labelLanguage(query.lang)));
  });

  for (const [address, folder] of Object.entries(SCRIPT_FOLDERS)) {
    app.get<{ Params: { name: string } }>(`/${address}/:name(^[\\w-]+).js`, async ({ params }, reply) => {
      const path = join(projectFolder, folder, `${params.name}.js`);
      const script = await readFile(path).catch(() => Promise.reject(notFound()));
      return reply.type(JAVASCRIPT).send(script);
    });
  }
}
