import { coverPage } from '@/lib/navigation/steps';
import { closeKitMenus } from '@/lib/popups';
import { uiChannel } from '@/message-channels';
import InputGuard, { isHeldIn } from './input-guard';

/** Something that lies over the page: a dialog, a menu, a message that waits for an answer. */
export interface Layer {
  /** The keyboard's way out. */
  onEscape?(): void;
  /** It stays until somebody closes it, so the browser's "back" is a way out too. Dialogs see to that themselves. */
  coversPage?: boolean;
  /** A press outside `element`, for what closes when the user turns to something else. */
  onPressOutside?(event: MouseEvent): void;
  element?: Element;
  /** It leaves the page usable: a press outside still reaches what was opened before it. */
  isNotice?: boolean;
  /** The browser keeps it above every dialog, so it goes when one opens. */
  isPopover?: boolean;
  /** A press outside doesn't close it: the user is choosing something there. */
  isKept?: boolean;
}

/** The menus and dialogs of the component kit, which look after themselves. */
const KIT = '[id^="q-portal"]';
const open: Layer[] = [];

/** Only what was opened last answers, so that one key press closes one thing. */
function onKeydown(event: KeyboardEvent) {
  const layer = open.at(-1);
  if (event.key !== 'Escape' || event.defaultPrevented || !layer?.onEscape) return;
  const kit = event.target instanceof Element && event.target.closest(KIT);
  if (kit && !kit.contains(layer.element ?? null)) return;
  // The kit hears it at the window, and would close one more.
  event.stopPropagation();
  event.preventDefault();
  leave(layer, () => layer.onEscape?.());
}

/** Asks first when a panel holds unsaved input. */
function leave({ coversPage, element }: Layer, go: () => void): void {
  if (coversPage && element) void InputGuard.leave(element, go);
  else go();
}

/** The part of the page, right below its body, that an element stands in; each of the dialogs there is one too. */
function partOf(element: Element): Element {
  let part = element;
  while (part.parentElement && !part.parentElement.matches('body, .dialog-viewport'))
    part = part.parentElement;
  return part;
}

/** Whether an element lies over another one: menus and messages are put at the page's end when they open. */
export function isAbove(element: Element, other: Element): boolean {
  const order = partOf(other).compareDocumentPosition(partOf(element));
  return Boolean(order & Node.DOCUMENT_POSITION_FOLLOWING);
}

// The kit's dialogs fetch the focus back from whatever they don't know, even from what was opened above them.
document.body.addEventListener('focusin', (event) => {
  const last = [...document.querySelectorAll(KIT)].at(-1);
  if (last && isAbove(event.target as Element, last)) event.stopImmediatePropagation();
});

/** What closes at a press there. */
function findPressedBeside({ target }: Event): Layer | undefined {
  const layer = open.findLast(({ isNotice }) => !isNotice);
  const isBeside =
    layer?.element &&
    layer.onPressOutside &&
    !layer.element.contains(target as Node) &&
    !isAbove(target as Element, layer.element);
  return isBeside ? layer : undefined;
}

/** Whether a panel holds unsaved input. */
const isWrittenIn = ({ coversPage, element }: Layer) => coversPage === true && isHeldIn(element!);

function onPointerdown(event: PointerEvent): void {
  const layer = findPressedBeside(event);
  if (layer && !isWrittenIn(layer)) layer.onPressOutside!(event);
}

function onClick(event: MouseEvent): void {
  const layer = findPressedBeside(event);
  if (!layer || !isWrittenIn(layer)) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  leave(layer, () => layer.onPressOutside!(event));
}

/** Fingers have no Escape: for them, the browser's "back" closes what a press beside it would close. */
const endsWithBack = ({ isKept, onPressOutside }: Layer): boolean =>
  !isKept && onPressOutside !== undefined && matchMedia('(pointer: coarse)').matches;

export function closePopovers(): void {
  for (const { onEscape } of open.filter(({ isPopover }) => isPopover)) onEscape?.();
}

/** "Back" also closes what a press beside it would close, in the component kit as well. */
uiChannel.on('page:back', () => {
  for (const layer of open.toReversed())
    if (layer.onPressOutside && !layer.coversPage && !layer.isKept && !endsWithBack(layer))
      layer.onEscape?.();
  closeKitMenus();
});

/** Puts a layer on top of the others; the answer takes it away again. */
export function openLayer(layer: Layer): () => void {
  if (!open.length) {
    document.addEventListener('keydown', onKeydown);
    document.addEventListener('pointerdown', onPointerdown, true);
    document.addEventListener('click', onClick, true);
  }
  open.push(layer);
  const close = () => {
    layer.onEscape?.();
    return !open.includes(layer);
  };
  const goBack = () => (layer.coversPage && layer.element ? InputGuard.leave(layer.element, close) : close());
  const uncover = layer.coversPage || endsWithBack(layer) ? coverPage({ goBack }) : undefined;
  return () => {
    const index = open.indexOf(layer);
    if (index < 0) return;
    uncover?.();
    open.splice(index, 1);
    if (open.length) return;
    document.removeEventListener('keydown', onKeydown);
    document.removeEventListener('pointerdown', onPointerdown, true);
    document.removeEventListener('click', onClick, true);
  };
}
