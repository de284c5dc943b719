/*
 * Registers one GET route whose page opens the ontology dialog at once. For each request
 * `hostedPage` passes on the user's id; the callback puts the query values and that user's
 * settings into a start script and returns it with the page's markup, language and entry scripts.
 */
import type { FastifyInstance } from 'fastify';
import { Consts } from '@/consts';
import { classicSettings, userRecord } from '../classic/main/settings';
import { ONTOLOGY, ONTOLOGY_TITLE } from '../classic/onto/classes';
import { labelLanguage } from '../classic/pieces/labels';
import { js } from '../classic/pieces/script';
import type { Data } from '../core/data';
import { spoken } from '../core/words';
import { hostedPage, type FrontEndOptions } from './front-end';

/** The ontology window: a classic page that holds nothing but the tabs of entries. */
export function addOntologyWindow(app: FastifyInstance, options: FrontEndOptions, data: Data): void {
  const page = hostedPage(options, (request, userId) => {
    const user = data.table('users').get(userId)!;
    // Defaults stand in only for absent parameters: a bare `/mod/onto/window.php` shows ONTOLOGY
    // in mode `view`, while `?uri=` passes an empty `uri` on.
    const {
      uri = ONTOLOGY,
      concept = '',
      mode = 'view',
      classname = '',
    } = request.query as Record<string, string>;
    const start = js`
QivClassic.use('qivOntoPopup', () => {
  document.title = ${ONTOLOGY_TITLE[spoken(user.lang)]};
  Qiv.init();
  Qiv.updateConfig(${classicSettings(user)});
  Qiv.setCurrentUserConfig(${userRecord(user)});
  window.createQIVOntology = () => {
    window.firstinit = true;
    initTabview();
  };
  showontoQIVdialog(${uri}, [${concept}], ${mode}, '', ${classname});
});`;
    return {
      application: Consts.APP_KORVANE,
      language: labelLanguage(user.lang),
      entry: 'scripts/main.ts',
      next: ['scripts/units/qivOntoPopup.ts'],
      // A `defer` script and a module script both wait for the parser and run in document order,
      // so the labels are loaded before the start script runs.
      body: (nonce) => `<div id="tabmenutarget"></div><div id="menuontoaddcontent"></div>
<main id="tab_instances" class="onto-window"></main>
<script defer src="/labels.php?lang=${labelLanguage(user.lang)}&amp;cv=${options.version}"></script>
<script type="module" nonce="${nonce}">${start}</script>`,
    };
  });
  app.get('/mod/onto/window.php', page);
}
