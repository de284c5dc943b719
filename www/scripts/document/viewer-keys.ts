import { KeyboardEventTools } from '@classic/shell/keyboard';
import { askToDelete } from './dialogs';
import { isCurrent, rootOf } from './elements';
import { isInList, removeSelectedDocs } from './list-link';
import { switcherOf } from './view-switcher';

/** What has a use of its own for the keys. */
const BUSY = `.dialog-container, [contenteditable="true"], .mark-navigation-menu, .rich-editor, .jodit, select,
  [role="dialog"], [role="alertdialog"], [role="menu"], [role="slider"], [popover]`;

export const isPreventedTarget = ({ target }: Event) =>
  target instanceof Element && target.closest(BUSY) !== null;

/** The keys of the document that is read. */
export function onViewerKey(event: KeyboardEvent): void {
  const { altKey, ctrlKey, metaKey, repeat, shiftKey } = event;
  const root = window.documentViewer && rootOf(window.documentViewer.id);
  // Another context, or a screen of the front-end, may be in front.
  if (isPreventedTarget(event) || !root?.checkVisibility({ visibilityProperty: true })) return;
  if (KeyboardEventTools.isDeleteKey(event)) {
    // Beside the documents stand sections and baskets, which the user would mean there.
    const isBeside = event.target instanceof Element && event.target.closest('.classic-page__left');
    if (isBeside || (ctrlKey && (shiftKey || altKey))) return;
    // A document in a tab of its own may have left the list, where it could be ticked.
    if (isInList(window.documentViewer!.id)) removeSelectedDocs();
    else if (root.matches('.editable')) askToDelete(window.documentViewer!.id);
    return;
  }
  const id = window.cur_art_id;
  // With these keys held, a letter is the browser's.
  if (!id || ctrlKey || metaKey || altKey || repeat || !isCurrent(id)) return;
  if (!KeyboardEventTools.testKey(event, 'e')) return;
  const switcher = switcherOf(id);
  if (switcher?.checkStateById(`edit${id}`)) switcher.selectFirstAvailableMode(`edit${id}`);
  else switcher?.changeSelectById(`edit${id}`);
  event.preventDefault();
}
