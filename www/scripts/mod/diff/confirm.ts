import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { rootOf } from '@classic/document/elements';
import { selectedLineIds } from '@classic/document/lines/lines';
import { mayChangeStatus } from '@classic/document/lines/status-check';
import { fetchAnswer } from '@classic/shell/io/ask';
import { joinQueries, serializeForm, stringifyRequest } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { byId, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { isWrittenOn } from '@/corvex/helpers/written-on';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { diffChannel, mainChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { openBasket } from './basket';

const loadFollowing = lazy(() => import('@classic/document/list/follow-documents'));

/** What is wrong with the form of an action, in words for the user. */
class Objection extends Error {}

/** Of two fields of one name the later counts. Values are decoded one by one, so that none can pose as a field. */
const readFields = (query: string) => Object.fromEntries(new URLSearchParams(query));

const REMOVAL = 'ag_remove_validate';
const DETAILS = 'ag_detail_validate';

/** What is being written to a document goes along with it. Afterwards nobody could keep that. */
export async function mayTakeAway(ids: string[]): Promise<boolean> {
  for (const root of ids.map(rootOf)) if (root && !(await InputGuard.leave(root, () => true))) return false;
  return true;
}

async function mayGoOn(query: string): Promise<boolean> {
  const { action, f_doc: ids = '', 'f_new_status[]': status } = readFields(query);
  if (action === REMOVAL) return mayTakeAway(ids.split(','));
  if (action !== 'ag_status_validate') return true;
  if (!status) throw new Objection(T('diff_select_status'));
  return mayChangeStatus(ids.split(','), status);
}

/** Resolves when the action may go on, and rejects with a message. When the user declines, it does neither. */
export function checkDialogConfirmParams(params: string): Promise<void> {
  return new Promise((resolve, reject) => {
    mayGoOn(params).then(
      (may) => may && resolve(),
      (error: unknown) => reject(error instanceof Objection ? error.message : error),
    );
  });
}

/** The document to open after the action, and the lines that stay selected. */
function placeInList(query: string): { id_art_old?: Id; selected_docs?: string; pg?: string } {
  const own = one<HTMLInputElement>('#global_form [name="f_doc[]"]')?.value;
  const open = own ?? window.mailerView?.aticleMailerView;
  const selected = selectedLineIds();
  const pg = byId<HTMLInputElement>('pg')?.value;
  if (readFields(query).action === REMOVAL) {
    const removed = own ? [own] : selected;
    const stays = open && !removed.includes(String(open));
    return { id_art_old: stays ? open : findNext(removed), ...(pg && { pg }) };
  }
  return {
    ...(open && { id_art_old: open }),
    ...(selected.length > 0 && { selected_docs: selected.join(',') }),
    ...(pg && { pg }),
  };
}

function findNext(removed: string[]): Id {
  const list = window.article_list;
  if (!list) return 0;
  const before = list.articlelist;
  const next = list.getNextIdAfterRemove(removed);
  // The list is drawn anew after the removal; after a failure it still has these documents.
  list.articlelist = before;
  return next;
}

/** The page of another window, unless it belongs to another site. */
function pageOf(other: (Window & { APP_NAME?: string }) | null) {
  try {
    return other && other !== window && other.APP_NAME
      ? { Qiv: other.Qiv, application: other.APP_NAME }
      : undefined;
  } catch {
    return undefined;
  }
}

/** The list stays, and so does the dialog with all that was entered, until the server has accepted. */
async function applyToList(query: string): Promise<void> {
  const list = window.mailerView;
  const place = placeInList(query);
  await fetchAnswer('mod.php?', joinQueries('pos=right', query, stringifyRequest(place)), { changes: true });
  if (window.mailerView !== list) return;
  const { id_art_old: next } = place;
  if (next && isWrittenOn()) {
    const { action, f_doc: ids = '', f_lang: language } = readFields(query);
    const { showChangedDocuments } = await loadFollowing();
    showChangedDocuments(ids.split(','), action === REMOVAL);
    // Documents show their details when they are drawn, and the page keeps those that were read.
    if (action === DETAILS)
      for (const id of ids.split(',').filter(rootOf)) window.documentViewer?.reloadDocument(id, !language);
    return;
  }
  list?.keepPlace();
  if (window.QivDiffController && !openBasket()) {
    if (next) diffChannel.trigger('controller:setArticleIdToOpen', next);
    diffChannel.trigger('controller:triggerSearch', { pos: 'right' });
  } else {
    if (list && next) list.aticleMailerView = next;
    pageView.reload({ pos: 'right' });
    diffChannel.trigger('controller:refreshTreeStats', { clearCaches: true });
  }
}

async function apply(query: string): Promise<void> {
  const [parent, opener] = [pageOf(window.parent)?.Qiv, pageOf(window.opener as Window | null)];
  const options = { pos: 'right' } as const;
  if (parent) {
    const mod = `mod=${parent.getCurrentModule()}`;
    parent.getView().requestContent(query.replace(/(?<=^|&)mod=[^&]*/, mod), options);
  } else if (window.mailerView) await applyToList(query);
  else if (opener?.application === Consts.APP_KORVANE && opener.Qiv) {
    opener.Qiv.getView().requestContent(query, options);
    window.close();
  } else if (opener) {
    // A request of its own would end with the window.
    await fetchAnswer('mod.php?', `pos=right&${query}`, { changes: true });
    window.close();
  } else {
    await fetchAnswer('mod.php?', `pos=right&${query}`, { changes: true });
    pageView.reload(options);
  }
}

/** They hold fewer documents, and say so in the menu and above their lists. */
export function refreshBaskets(): void {
  const basket = openBasket();
  if (basket) void mainChannel.request('store:basket:getItem', { id: basket.id, useCache: false });
  ventChannel.trigger(Events.BASKET_REFRESH);
}

type ActionDialog = Pick<DialogPanel, 'handleClose' | 'showProblem' | 'onFailure'>;

const underWay = new WeakSet<ActionDialog>();

/**
 * Has the server apply the form "global" of a dialog, closes that, and shows the list anew. It tells its failures in the
 * dialog, and answers whether it has worked.
 */
export async function onDialogConfirm(dialog: ActionDialog): Promise<boolean> {
  if (underWay.has(dialog)) return false;
  underWay.add(dialog);
  try {
    const query = serializeForm({ id: 'global' });
    if (!(await mayGoOn(query))) return false;
    await apply(query);
    dialog.handleClose();
    // The documents may have left the list.
    const isRemoval = readFields(query).action === REMOVAL;
    if (isRemoval) refreshBaskets();
    SnackBarModule().success(t(isRemoval ? 'diff:diff_deleted' : 'diff:diff_changed'));
    return true;
  } catch (error) {
    if (error instanceof Objection) dialog.showProblem(html`${error.message}`);
    else dialog.onFailure(error);
    return false;
  } finally {
    underWay.delete(dialog);
  }
}
