import { hasStarted } from '@classic/bridges/front-end';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { lineOf } from '@classic/document/lines/lines';
import { readSyntheses } from '@classic/document/synthesis';
import { pageView } from '@classic/page/page-view';
import { isWrittenOn } from '@/corvex/helpers/written-on';
import { mergeQueryString, readQuery } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { byId } from '@classic/shell/nodes';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { diffChannel, ventChannel } from '@/message-channels';

const loadStore = lazy(() => import('@/corvex/state-modules/store'));

/** By its id. A basket that is shown anew below it would close it; it follows afterwards. */
export const NEWSLETTER_EDITOR = 'newsletter-wizard';

/** What is changed of several documents at once, and stands in an open one, too. That asks for the values itself. */
const SHOWN_BY_DOCUMENT = { statut: '', hashtags: '' };

const refreshCounts = () => diffChannel.trigger('controller:refreshTreeStats', { clearCaches: true });

/**
 * Documents have come, gone or changed: the trees, the baskets and the list show it at once. A list beside which the user
 * is writing isn't drawn anew, which would take his text away: only the lines of these documents follow. Without ids new
 * ones have come, which may be syntheses of the open document.
 */
export function showChangedDocuments(ids: readonly Id[] = [], areGone = false): void {
  const { mailerView: list } = window;
  if (!list) return;
  ventChannel.trigger(Events.BASKET_REFRESH);
  refreshCounts();
  if (!isWrittenOn()) return void pageView.reload({ pos: 'right' });
  if (ids.length === 0) {
    if (window.documentViewer) readSyntheses(window.documentViewer.id);
    // They are counted among the lines that are there.
    const tellUnread = (error: unknown) => tellFailure(error, htmlLabel('diff_list_behind'));
    return void list.addNewLines().then(refreshCounts, tellUnread);
  }
  const shown = ids.filter(lineOf);
  if (!areGone)
    return shown.forEach((id) => {
      list.updateMailerViewLine(id);
      window.documentViewer?.onDocumentAttributeChange({ id, changes: { new: SHOWN_BY_DOCUMENT } });
    });
  for (const id of shown) lineOf(id)!.remove();
  list.articlelist.dropArticles(ids.map(String));
  list.selectItemsInDataGrid();
}

/** Documents that were still on their way into a basket when the user opened it. */
function showAddedDocuments(basket?: Id): void {
  // The list itself may be on its way, too: what was asked for counts.
  const params = pageView.getCurrentContext()?.params ?? '';
  const { action, basket_id: shown } = readQuery(params);
  if (basket === undefined || action !== 'basket' || shown !== String(basket)) return;
  if (isWrittenOn() || byId(NEWSLETTER_EDITOR)) return;
  const open = window.mailerView?.aticleMailerView;
  const query = open ? mergeQueryString(params, `id_art_old=${open}`) : params;
  window.mailerView?.keepPlace();
  pageView.requestContent(query, { pos: 'right' });
}

/** The list follows what is done to its documents elsewhere. */
export async function followDocuments(): Promise<void> {
  await hasStarted;
  ventChannel.on('documentsChange', (ids) => showChangedDocuments(ids));
  ventChannel.on(Events.BASKET_REFRESH, showAddedDocuments);
  (await loadStore()).subscribeAction(({ type }) => {
    if (type === 'rubriques/submitDocumentSetRubriques') refreshCounts();
  });
}
