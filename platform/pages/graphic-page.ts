/*
 * Hosts a single graphic, which the client draws from the page's own query. The handler takes out
 * the parameters that concern only this page's address, derives the size and the print mode from
 * the rest, and hands all of it to `createQivGraphic` as `cfg`.
 */
import type { FastifyInstance } from 'fastify';
import { Consts } from '@/consts';
import { classicSettings } from '../classic/main/settings';
import { labelLanguage } from '../classic/pieces/labels';
import { js } from '../classic/pieces/script';
import type { Data } from '../core/data';
import { escapeHtml } from '../core/web';
import { hostedPage, type FrontEndOptions } from './front-end';

const OWN_CLASSES = ['Gis', 'cloud', 'flare', 'colormap'];

/** The page to which a graphic's address leads with `minimal=1`: it draws that graphic alone, and prints itself unless it is for the `screen`. */
export function addGraphicPage(app: FastifyInstance, options: FrontEndOptions, data: Data): void {
  app.get(
    '/graphic.php',
    hostedPage(options, (request, userId) => {
      const user = data.table('users').get(userId)!;
      // `request.url` has no host, and `URL` needs one to parse it; the one given here goes no
      // further.
      const query = new URL(request.url, 'http://platform').searchParams;
      // With `minimal` left in, a GET for the graphic's data would be redirected to this page
      // again.
      for (const name of ['minimal', 'returnJSON']) query.delete(name);
      const graphType = query.get('graphType') ?? '';
      const heading = query.get('heading');
      const isPrinted = !query.has('screen');
      // On paper only `Gis` gets a height; for other types this is false, and spreading false adds
      // nothing to `cfg`. On a screen the graphic fills the window.
      const size = isPrinted ? graphType === 'Gis' && { height: 400 } : { width: '100%', height: '100vh' };
      const cfg = {
        anchor: '#printed',
        url: String(query),
        graphType,
        ms: query.get('ms'),
        zoom: 1,
        ...size,
      };
      // A type outside `OWN_CLASSES`, or none, is drawn as `fusionchart`. On a screen
      // `onRendering` is false, so nothing prints.
      const script = js`QivClassic.use('qivController', 'qivGraphic', () => {
        window.Qiv = new Controller();
        Qiv.updateConfig(${classicSettings(user)});
        createQivGraphic(${OWN_CLASSES.includes(graphType) ? graphType : 'fusionchart'}, { ...${cfg}, onRendering: ${isPrinted} && AbstractGraphic.onRenderingPrint });
      });`;
      return {
        application: Consts.APP_KORVANE,
        language: labelLanguage(user.lang),
        entry: 'scripts/main.ts',
        next: [],
        body: (
          nonce,
        ) => `<div style="width: ${isPrinted ? '700px' : '100%'}">${heading ? `<h1>${escapeHtml(heading)}</h1>` : ''}<div id="printed"></div></div>
<script defer src="/labels.php?lang=${labelLanguage(user.lang)}&amp;cv=${options.version}"></script>
<script type="module" nonce="${nonce}">${script}</script>`,
      };
    }),
  );
}
