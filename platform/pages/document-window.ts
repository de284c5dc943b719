/*
 * Serves a page that shows one document in a minimal view. The server writes the user's settings
 * and the address of the content into a start script, and the client then fetches the document
 * itself, so the page holds none of its text.
 */
import type { FastifyInstance } from 'fastify';
import { Consts } from '@/consts';
import { classicSettings, userRecord } from '../classic/main/settings';
import { labelLanguage } from '../classic/pieces/labels';
import { js } from '../classic/pieces/script';
import type { Data } from '../core/data';
import { hostedPage, type FrontEndOptions } from './front-end';

const UNITS = ['qivController', 'qivInterface', 'qivDocumentView'];

/** "/document.php": a classic page without band and modules, whose one pane shows a document. */
export function addDocumentWindow(app: FastifyInstance, options: FrontEndOptions, data: Data): void {
  app.get(
    '/document.php',
    hostedPage(options, (request, userId) => {
      // `hostedPage` passes the id of the session or of the first visitor; the `!` relies on that
      // id having a record.
      const user = data.table('users').get(userId)!;
      const { id_art: id = '', view = '' } = request.query as Record<string, string | undefined>;
      // `URLSearchParams` encodes what came from the address: `id_art=12` gives
      // `mod=diff&section=view&action=a_edit&id_art=12&view=`.
      const query = new URLSearchParams({ mod: 'diff', section: 'view', action: 'a_edit', id_art: id, view });
      const script = js`QivClassic.use(${UNITS}, () => {
        window.Qiv = new Controller();
        Qiv.init();
        Qiv.updateConfig(${classicSettings(user)});
        Qiv.setCurrentUserConfig(${userRecord(user)});
        Qiv.getView().setMode('minimum');
        Qiv.getView().render();
        Qiv.getView().requestContent(${String(query)}, { pos: 'right' });
      });`;
      return {
        application: Consts.APP_KORVANE,
        language: labelLanguage(user.lang),
        entry: 'scripts/main.ts',
        next: UNITS.map((unit) => `scripts/units/${unit}.ts`),
        // Deferred scripts and modules run in document order, so the labels are there before the
        // start script runs.
        body: (nonce) => `<div id="w_content"></div>
<script defer src="/labels.php?lang=${labelLanguage(user.lang)}&amp;cv=${options.version}"></script>
<script type="module" nonce="${nonce}">${script}</script>`,
      };
    }),
  );
}
