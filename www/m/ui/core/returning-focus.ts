import { isTouchOnly } from '@/lib/screen';

let isReturning = false;

/**
 * Leads the user back to a field without what it offers by itself: its list would cover what he is told. In one that was
 * drawn anew he types on where he was.
 */
export function returnFocusTo(
  element: { focus(options?: FocusOptions): void } | null | undefined,
  options?: FocusOptions,
): void {
  const selection = window.getSelection();
  const isWritten = element instanceof HTMLElement && element.isContentEditable;
  const hasCaret = isWritten && element.contains(selection?.anchorNode ?? null);
  isReturning = true;
  element?.focus(options);
  isReturning = false;
  if (isTextField(element)) placeCaret(element);
  // A press on another text has taken the caret away: by itself, it would stand before the text, too.
  else if (isWritten && !hasCaret) {
    selection?.selectAllChildren(element);
    selection?.collapseToEnd();
  }
}

type TextField = HTMLInputElement | HTMLTextAreaElement;

const isTextField = (element: unknown): element is TextField =>
  element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;

/** The fields that were drawn anew, each with the one whose place it has taken. */
const formerFields = new WeakMap<TextField, TextField>();

/** By itself, it would stand before the text. */
function placeCaret(field: TextField): void {
  const former = formerFields.get(field);
  formerFields.delete(field);
  // Numbers and dates have no caret that could be moved.
  if (!former || field.selectionEnd === null) return;
  const { length } = field.value;
  const isSame = former.value === field.value;
  field.setSelectionRange(isSame ? former.selectionStart : length, isSame ? former.selectionEnd : length);
}

export const isFocusReturning = () => isReturning;

/** What the user can act by. */
export const CONTROL = 'a[href], button, input, select, textarea, [contenteditable="true"], [tabindex="0"]';

const TEXT_FIELD = 'input, textarea, [contenteditable="true"]';

const partsOf = (row: Element | null) => [...(row?.querySelectorAll<HTMLElement>(CONTROL) ?? [])];

export const opensKeyboard = (part: Element) => part.matches(TEXT_FIELD) && isTouchOnly();

const isSeen = (part: Element) => part.checkVisibility?.() !== false;
const isUsable = (part: Element) => isSeen(part) && !part.matches(':disabled');

/** The first control in an element, or else around it. On a phone a field would open the keyboard. */
export function nearestControl(element: Element | null): HTMLElement | undefined {
  for (let around = element; around; around = around.parentElement) {
    const found = firstControl(around);
    if (found) return found;
  }
  return undefined;
}

const firstControl = (around: Element | null) =>
  partsOf(around).find((part) => isUsable(part) && !opensKeyboard(part));

/** Leads on to a field, or to what stands before it where it would open the keyboard. */
export function focusNear(field: HTMLElement): void {
  (opensKeyboard(field) ? nearestControl(field.parentElement) : field)?.focus();
}

/** The first control whose value was refused. A list, or another group of controls, is marked as a whole. */
export function findRefused(element: Element): HTMLElement | undefined {
  const place = [...element.querySelectorAll<HTMLElement>('[aria-invalid="true"], .has-error')].find(isSeen);
  if (!place?.matches('.has-error')) return place;
  const parts = partsOf(place).filter(isSeen);
  const isField = (part: Element) => part.matches(`select, ${TEXT_FIELD}`);
  return parts.find((part) => part.matches('[aria-invalid="true"]')) ?? parts.find(isField) ?? parts[0];
}

/** What has the focus within a frame of the page: one that gets it back begins at its own top. */
export function findInFrame(): HTMLElement | null {
  const frame = document.activeElement;
  const inner = frame instanceof HTMLIFrameElement ? frame.contentDocument?.activeElement : null;
  const focused = (inner ?? null) as HTMLElement | null;
  // The body of a text editor is a field.
  return focused?.localName === 'body' && !focused.isContentEditable ? null : focused;
}

const placeOf = (part: Element) => [...part.parentElement!.children].indexOf(part);

/** What has taken the place of a control that was drawn anew or deleted: the same one, or that of its neighbour. */
function findSuccessor(
  element: HTMLElement,
  path: readonly [Element, number][],
  formerLook: string,
): HTMLElement | undefined {
  // "Follow" looks another way once it has been pressed.
  const looks = [element.className, formerLook];
  const isAlike = (part: Element) => part.tagName === element.tagName && looks.includes(part.className);
  const start = path.findIndex(([parent]) => parent.isConnected);
  const [parent, place] = path[start] ?? [];
  const around = parent?.children[place!] ?? parent?.lastElementChild;
  let found = around;
  // The last row may be gone, and the new one have fewer buttons.
  for (const [, inner] of path.slice(0, Math.max(start, 0)).toReversed())
    found = found?.children[inner] ?? found?.lastElementChild;
  if (found && isAlike(found)) return found as HTMLElement;
  // Behind the last one of a list something else may stand. Beside a dialog stands the whole page, which is no list.
  const inList = parent === document.body ? [] : [...(parent?.children ?? [])].slice(0, place).toReversed();
  for (const near of [around, ...inList]) {
    const part = near && [near as HTMLElement, ...partsOf(near)].find(isAlike);
    if (part) return part;
  }
  return undefined;
}

/**
 * Notes where an element stands, which may be drawn anew or deleted, alone or with what is around it. The answer finds it
 * there, or what has taken its place: in a list, the same part of the row that stands there now.
 */
export function noteSpot(
  element: HTMLElement | null,
): (row?: Element | null) => HTMLElement | null | undefined {
  if (!element) return () => element;
  const row = element.closest('li, tr');
  const list = row?.parentElement;
  const [place, part] = list ? [placeOf(row), partsOf(row).indexOf(element)] : [0, 0];
  const { className } = element;
  const path: [Element, number][] = [];
  for (let inner: Element = element; inner.parentElement; inner = inner.parentElement)
    path.push([inner.parentElement, placeOf(inner)]);
  return (current = list?.isConnected ? (list.children[place] ?? list.lastElementChild) : null) => {
    if (element.isConnected) return element;
    const parts = partsOf(current);
    const found = parts[part] ?? parts[0] ?? findSuccessor(element, path, className);
    if (isTextField(element) && isTextField(found)) formerFields.set(found, element);
    return found;
  };
}

/** The same where the page around it may have changed, too: if its like can't be used there, it finds what can. */
export function noteSurroundings(element: HTMLElement | null): () => HTMLElement | null | undefined {
  const findSpot = noteSpot(element);
  const around: Element[] = [];
  for (let part = element?.parentElement; part && part !== document.body; part = part.parentElement)
    around.push(part);
  return () => {
    const found = findSpot();
    // What is held until a request has ended gets it back by then.
    if (found?.closest('[data-held]') && !isUsable(found)) return undefined;
    if (found) return isUsable(found) ? found : nearestControl(found);
    // Nothing, as long as the new content is on its way: whoever shows it looks after the focus.
    return firstControl(around.find(({ isConnected }) => isConnected) ?? null);
  };
}

const MENU = '[role="menu"]';
const DIALOG = '[role="dialog"]';
/** What the open menu belongs to, and gets the focus back: what is chosen there may delete it before that. */
let menuButton: HTMLElement | undefined;

window.addEventListener('focusin', ({ target, relatedTarget }) => {
  const isEntered = (target as Element).closest?.(MENU) && !(relatedTarget as Element | null)?.closest(MENU);
  if (isEntered) menuButton = (relatedTarget as HTMLElement | null) ?? undefined;
});

/**
 * Follows the focus while a request is on its way. The answer ends that, and finds the control that had it last, or what has
 * taken its place. A question that comes meanwhile only borrows it.
 */
export function followFocus(start: HTMLElement | null): () => HTMLElement | null | undefined {
  let spot = noteSpot((start?.closest(MENU) && menuButton) || start);
  const home = start?.closest(DIALOG);
  const follow = ({ target }: FocusEvent) => {
    const dialog = (target as Element).closest?.(DIALOG);
    if (!dialog || dialog === home) spot = noteSpot(target as HTMLElement);
  };
  window.addEventListener('focusin', follow);
  return () => {
    window.removeEventListener('focusin', follow);
    return spot();
  };
}
