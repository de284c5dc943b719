import { KeyboardEventTools } from '@classic/shell/keyboard';
import { runToolbarShortcut } from './embedded-views';
import { isCurrent, rootOf } from './elements';
import { removeSelectedDocs } from './list-link';
import { switcherOf } from './view-switcher';

/** What has a use of its own for the keys. */
const BUSY = `.dialog-container, [contenteditable="true"], .mark-navigation-menu, .rich-editor, .jodit, select,
  [role="dialog"], [role="alertdialog"], [role="menu"], [role="slider"], [popover]`;

export const isPreventedTarget = ({ target }: Event) =>
  target instanceof Element && target.closest(BUSY) !== null;

/** The keys of the document that is read. */
export function onViewerKey(event: KeyboardEvent): void {
  const { altKey, ctrlKey, key, metaKey, repeat, shiftKey } = event;
  const root = window.documentViewer && rootOf(window.documentViewer.id);
  // Another context, or a screen of the front-end, may be in front.
  if (isPreventedTarget(event) || !root?.checkVisibility({ visibilityProperty: true })) return;
  if (KeyboardEventTools.isDeleteKey(event)) {
    if (!(ctrlKey && (shiftKey || altKey))) removeSelectedDocs();
    return;
  }
  const id = window.cur_art_id;
  // With these keys held, a letter is the browser's.
  if (!id || ctrlKey || metaKey || altKey || repeat || !isCurrent(id)) return;
  if (KeyboardEventTools.testKey(event, 'e')) {
    const switcher = switcherOf(id);
    if (switcher?.checkStateById(`edit${id}`)) switcher.selectFirstAvailableMode(`edit${id}`);
    else switcher?.changeSelectById(`edit${id}`);
    event.preventDefault();
  } else if (/^[a-z]$/i.test(key) && KeyboardEventTools.testKey(event, key) && runToolbarShortcut(id, key)) {
    event.preventDefault();
  }
}
