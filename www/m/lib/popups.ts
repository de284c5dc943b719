import { closeCover } from './navigation/steps';

function findShown(selector: string): Element[] {
  return [...document.querySelectorAll(selector)].filter((element) => element.getClientRects().length > 0);
}

/** The dialog or menu of any kit that lies on top of the page. */
export const findPopup = (): Element | undefined => findShown('[aria-modal="true"], .q-menu').at(-1);

/** Answers whether something that lay over the page took the key. */
export function pressEscape(target: Element): boolean {
  const escape = { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true };
  const isTaken = !target.dispatchEvent(new KeyboardEvent('keydown', escape));
  target.dispatchEvent(new KeyboardEvent('keyup', escape));
  return isTaken;
}

/** The component kit hears no Escape on a phone; its menus close on a press beside them. */
export const closeKitMenus = () =>
  document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));

/** Closes a popup as its user would. */
export function closePopup(popup: Element): void {
  // A menu that a press beside leaves open has a step of its own.
  const staysOpen = popup.matches('[data-stays-open]');
  if (popup.matches('.q-menu') && !staysOpen) closeKitMenus();
  else if (popup.closest('[id^="q-portal"]')) closeCover();
  else pressEscape(popup);
}

let pressedAt: EventTarget | null = null;
document.addEventListener('keydown', ({ target }) => (pressedAt = target), true);
// The component kit's menus open when Enter is let go on their button. The dialog that it has closed gave the focus there.
document.addEventListener(
  'keyup',
  (event) =>
    event.isTrusted && event.key === 'Enter' && event.target !== pressedAt && event.stopPropagation(),
  true,
);
