import type { DialogPanel } from '@classic/dialogs/dialog-panel';
import { tellFailure } from '@classic/dialogs/tell-failure';
import type { DiffModule } from '@classic/mod/diff/diff.module';
import { pageView } from '@classic/page/page-view';
import { modules } from '@classic/page/sections';
import { T } from '@classic/shell/labels';
import { byId, whenPresent } from '@classic/shell/nodes';
import { Owner, removeNode } from '@classic/shell/owner';
import { lazy } from '@/lib/lazy';
import { countChanges, noteChange, type Id } from '@/lib/mvc';
import { findOpenEditors } from '@/ui/core/input-guard';
import { showDetails } from './attributes';
import { isCurrent, isEditing, isSame, lifeOf, rootOf } from './elements';

/* What the viewer tells the list beside it. A document in a window of its own has none. */

export { armLeaveGuard } from './leave-guard';
export { updateTooltip as showSummaryInList } from './lines/lines';
export { changeStatut as saveStatus } from './lines/status';

export const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));
const loadGlobals = lazy(() => import('@classic/units/qivDiffGlobals'));

export const refreshLine = (id: Id, column: string) =>
  void window.mailerView?.updateMailerViewLine(id, [column]);
export const showTitleInList = (id: Id, title: string) => window.mailerView?.updateArticleTitle(id, title);
export const showCommentCount = (id: Id, count: number) =>
  void loadGlobals().then(({ updateCommentCount }) => updateCommentCount(id, count), tellFailure);
export const isInList = (id: Id) => !window.mailerView || byId(`tr${id}`) !== null;
export const displayArticle = (id: Id) => window.article_list?.displayArticle(id);
export const removeSelectedDocs = () => (modules.diff as DiffModule | undefined)?.removeSelectedDocs();

/** For who has gone on to another document. The line that was pressed for that doesn't stay ticked. */
export function returnToArticle(id: Id): void {
  if (rootOf(id)?.checkVisibility({ visibilityProperty: true })) return;
  window.mailerView?.selectAll(false);
  displayArticle(id);
}

export async function confirmAction(this: DialogPanel): Promise<boolean> {
  return (await loadGlobals()).onDialogConfirm(this);
}

export function noteFirstTab(id: Id): void {
  const tab = window.mailerView && window.tab_manager?.tabarray[0];
  if (tab) tab.articleid = id;
}

/** Marks a document that will be shown anew. */
const OUTDATED = 'data-outdated';
/** How often a document that waits for its writer looks whether he has finished. */
const WRITING_CHECK = 500;

function isWrittenIn(id: Id, root: HTMLElement): boolean {
  if (isEditing(id) || root.querySelector('.inplace-editor')) return true;
  const focused = document.activeElement;
  return (
    findOpenEditors().some(({ element }) => root.contains(element ?? null)) ||
    (root.contains(focused) && focused!.matches('input, textarea, [contenteditable="true"]'))
  );
}

/**
 * Shows a document anew that was changed elsewhere. Where somebody is writing in it, it waits: a comment would be lost.
 * With `areDetails` only its author or its comment has changed.
 */
export function reloadDocument(id: Id, areDetails = false): void {
  const root = rootOf(id);
  noteChange();
  if (byId(`tr${id}`)) window.mailerView?.updateMailerViewLine(id);
  if (!root) return;
  if (isWrittenIn(id, root)) void showBesideWriting(id, root, areDetails);
  else if (!root.hasAttribute(OUTDATED)) drawAnew(id, root);
}

async function showBesideWriting(id: Id, root: HTMLElement, areDetails: boolean): Promise<void> {
  const areShown = await showDetails(id).catch(() => false);
  // There may be nothing left to wait for.
  if ((areDetails && areShown) || root.hasAttribute(OUTDATED)) return;
  root.toggleAttribute(OUTDATED, true);
  if (isWrittenIn(id, root))
    loadSnackBars().then((SnackBars) => SnackBars().open(T('viewer_changed_meanwhile')), console.error);
  drawAnew(id, root);
}

/** While another document is on its way, the viewer still names the one before. */
const isWanted = (id: Id) => isCurrent(id) && isSame(window.article_list?.getInViewArticle(), id);

function drawAnew(id: Id, root: HTMLElement): void {
  if (!root.parentElement) return;
  if (isWrittenIn(id, root)) lifeOf(id).later(WRITING_CHECK, () => drawAnew(id, root));
  // A window of its own holds nothing else.
  else if (!window.article_list) void pageView.reload({ pos: 'right' });
  else if (isWanted(id)) {
    const focused = root.contains(document.activeElement) ? document.activeElement! : undefined;
    window.article_list.fillWithArticle(id, root.parentElement.id, true);
    if (focused?.ariaLabel) focusAgain(`#${root.id} [aria-label="${CSS.escape(focused.ariaLabel)}"]`);
    // What can be edited in place takes the focus once its editor is there.
    else if (focused?.id) focusAgain(`[id="${focused.id}"][tabindex]`);
  } else removeNode(root);
}

/** The same button or text comes with the new document, unless the user has gone on elsewhere by then. */
function focusAgain(button: string): void {
  const wait = new Owner();
  document.addEventListener('focusin', () => wait.end(), { signal: wait.signal });
  whenPresent(button, (found) => found.focus({ preventScroll: true }), wait.signal);
}

let told = 0;

/** Who leaves a document's own window finds his changes in the page that opened it. */
export function tellOpener(): void {
  const id = window.documentViewer?.id;
  if (!id || window.mailerView || told === countChanges()) return;
  told = countChanges();
  try {
    (window.opener as Window | null)?.documentViewer?.reloadDocument(id);
  } catch {
    // That page belongs to another site.
  }
}
