/* What the server's pages of my space call from their markup. */
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { showConfirmDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { change } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel } from '@classic/shell/labels';
import { byId, one } from '@classic/shell/nodes';
import { pageView } from '@classic/page/page-view';
import { lazy } from '@/lib/lazy';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'space.deleteArea': { fields: { id_area: string | number } };
  }
}

const loadSaveDrawing = lazy(() => import('@classic/widget/graphic/save-drawing'));

/**
 * The sorts that depend on comments, by the values of their options.
 */
const COMMENT_SORTS = new Set(['mComment', 'mRecent']);

/** A discussion that shows no comments can't be sorted by them. @public */
export function updateDialogOnTalkConfiguration(dialogId: string): void {
  // The id may be that of any element in the dialog; the dialog itself is looked up from there. If
  // either is missing, nothing happens.
  const inside = byId(dialogId);
  const dialog = inside && dialogManager.findDialogAncestor(inside);
  if (!dialog) return;
  const body = dialog.getBody();
  const box = body.querySelector<HTMLInputElement>('#showExternalComment, [name="showExternalComment"]');
  const sort = body.querySelector<HTMLSelectElement>('select[name="_CF_default_sort"]');
  if (!box || !sort) return;
  // The choice moves before the options are disabled, or the list would go on showing one that
  // can't be picked. With mRecent chosen and the box unticked, it becomes search_weight.
  if (!box.checked && COMMENT_SORTS.has(sort.value)) sort.value = 'search_weight';
  // Runs in both directions: ticking the box enables and shows the same options again.
  for (const option of sort.options)
    if (COMMENT_SORTS.has(option.value)) option.disabled = option.hidden = !box.checked;
}

/**
 * Rejects if the server refuses, and then the page is not asked for again. The parameters are
 * compared by identity, so a user who has moved on during the deletion is not pulled back.
 */
export async function onDeleteSpaceConfirmed(areaId: string | number): Promise<void> {
  const shown = pageView.getCurrentContext()?.params;
  await change('space.deleteArea', { id_area: areaId });
  // The server's page once more: a reload of the module would show the portal's topics in its place.
  if (shown && shown === pageView.getCurrentContext()?.params) pageView.requestContent(shown);
}

export function deleteSpaceArea(areaId: string | number): void {
  async function remove(): Promise<boolean> {
    // Looked up when the user confirms, so a function that a page has put on the window takes
    // precedence over the one above.
    await (window.onDeleteSpaceConfirmed ?? onDeleteSpaceConfirmed)(areaId);
    // Reached only once the deletion has succeeded; a failure rejects and passes to the
    // confirmation dialog.
    return true;
  }
  const label = htmlLabel('main_delete');
  showConfirmDialog(htmlLabel('confirm_delete_space'), remove, label, { validateLabel: label });
}

/** @public */
export function onSelectAllClicked(): void {
  // Without the master box there is no table to search, and the loop below runs over an empty
  // list.
  const master = one<HTMLInputElement>('.httable [name="select_all_spaces"]');
  const boxes = master?.closest('.httable')!.querySelectorAll<HTMLInputElement>('[type="checkbox"]');
  // The boxes include the master itself, which simply gets its own state.
  for (const box of boxes ?? []) box.checked = master!.checked;
}

/**
 * Asks for the administrators' page again, for the owner now chosen in the list.
 */
export function onChangeMyAdminSelect(): true {
  const user = one<HTMLSelectElement>('#my_user, [name="my_user"]')?.value;
  pageView.requestContent(stringifyRequest({ mod: 'space', section: 'admin', my_user: user }));
  return true;
}

/** Saves the drawing in an element as a PNG file. */
export function exportGraph(anchorId: string, fileName?: string): void {
  // The code for saving is fetched at the first export. The one catch covers both that loading and
  // the saving; without a name the file is graph.png.
  loadSaveDrawing()
    .then((save) => save(anchorId, `${fileName || 'graph'}.png`))
    .catch(tellFailure);
}
