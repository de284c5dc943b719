import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { js } from '../pieces/script';
import { about } from './document-access';
import { documentFragment, VIEWER_FILES, viewerScript } from './document-fragment';

/** The address of a document in a window of its own. */
export const windowOf = (id: string) => `/document.php?id_art=${id}`;

/** A document without a list. A window that asks for it is led to its page, whose pane then asks again. */
const alone = about((document, call) => {
  const { id, title } = document;
  const start = js`document.title = ${title};
    Qiv.getY().once(ON_DISPLAYED_SWITCH_VIEW, (id, mode) => {
      documentViewer.initReadTime(id);
      documentViewer.buildEmbeddedViews(id);
      Qiv['switcher_view_' + id].changeSelectById(mode + id);
    });`;
  return {
    page: windowOf(id),
    jsFiles: [...VIEWER_FILES, 'server-scripts/desk.js'],
    js: viewerScript(call, id) + start,
    html: html`<div class="classic-document-window">
      ${documentFragment(call, document, { mode: call.asked.text('view') })}
    </div>`,
  };
});

export default { a_edit: alone, a_view: alone } satisfies ClassicModule;
