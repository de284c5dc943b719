import { lazy } from '@/lib/lazy';
import { reasonOf, violationsOf, type FailedResponse, type Violation } from '@/lib/server';
import { t } from '@/lib/i18n';
import { tellSignedOut } from '@/lib/quietly';
import { isOutOfSight } from '@/lib/screen';
import InputGuard, { findOpenEditors } from './input-guard';

/** A dialog, or a form that knows the fields which the server names. */
export interface RefusalPlace {
  element: Element;
  /** Shows what it has a field for, and answers the rest. */
  showViolations?(violations: Violation[]): Violation[];
  /** Shows what belongs to no field; false where there is no room for it. */
  refuse?(reason: string): boolean;
}

const loadSnackBars = lazy(() => import('@/ui/SnackBar/SnackBar.module'));

/** A page may keep what it doesn't show, such as the document that was open before. */
const isSeen = (element?: Element | null) => element?.isConnected === true && !isOutOfSight(element);

const places = new Set<RefusalPlace>();
let pressed: Element | null = null;
let presses = 0;

/** Where a finger or the mouse has pressed last. */
let tap: PointerEvent | undefined;

window.addEventListener('pointerdown', (event) => (tap = event), { capture: true });

for (const type of ['pointerdown', 'keydown', 'click'])
  document.addEventListener(
    type,
    ({ target }) => {
      pressed = target as Element;
      presses += 1;
    },
    { capture: true },
  );

/** Where the user has acted last. */
export const lastPressed = () => pressed;

/** What he has asked by: a button, or a switch or choice that is saved at once. */
export const pressedControl = () => pressed?.closest<HTMLElement>('button, .mdc-switch, select');

/** The dialog or the form in which that is. */
export const lastEditor = () => pressed && InputGuard.elementAround(pressed);

/** Tells whether he has acted since: the number grows each time. */
export const countPresses = () => presses;

/** What waits for a held button to be let go: a page that moves meanwhile takes the aim away from under the pointer. */
let waiting: (() => void)[] | undefined;

// A touch is told as both at once, when it has ended.
document.addEventListener('mousedown', () => (waiting ??= []), { capture: true });
for (const type of ['mouseup', 'dragend', 'mousemove'] as const)
  document.addEventListener(
    type,
    ({ buttons }) => {
      if (!waiting || buttons) return;
      const runs = waiting;
      // The click follows by itself.
      setTimeout(() => runs.forEach((run) => run()));
      waiting = undefined;
    },
    { capture: true },
  );

/** At once, unless a button is held. */
export function afterPress(run: () => void): void {
  if (waiting) waiting.push(run);
  else run();
}

/** In milliseconds: nobody aims sooner at what has just opened. In pixels: how far two taps on one spot may lie apart. */
const [TIME_TO_SEE, ONE_SPOT] = [500, 40];
/** In milliseconds: who presses a button that waits for the server presses it again by then. */
const TIME_TO_PRESS_ON = 1500;

/**
 * What opens between two taps on one spot is not what the second is meant for: it would close unread. Call the answer once
 * it has closed. What opens right beside the finger names a smaller spot. Who is pressing on meant none of his presses.
 */
export function dropSecondTap(
  spot = ONE_SPOT,
  time = TIME_TO_SEE,
  isMeant: (target: Node) => boolean = () => false,
  isPressingOn = false,
): () => void {
  if (!tap) return () => {};
  const { clientX, clientY, pointerType } = tap;
  // The browser tells of a mouse which click is the second one. Code that clicks counts none.
  const second = isPressingOn || pointerType === 'touch' ? 1 : 2;
  const drop = (event: MouseEvent) => {
    if (event.detail === 0) return;
    // Who has pressed elsewhere meanwhile aims anew.
    if (Math.hypot(event.clientX - clientX, event.clientY - clientY) > spot) return end();
    if (event.detail < second) return;
    if (isMeant(event.target as Node)) return;
    event.preventDefault();
    if (event.type === 'click') event.stopImmediatePropagation();
    if (isPressingOn) waitForPause();
  };
  // The press alone would take the focus from where the user is to go on.
  const types = ['mousedown', 'click'] as const;
  const end = () => types.forEach((type) => window.removeEventListener(type, drop, true));
  for (const type of types) window.addEventListener(type, drop, true);
  let timer = 0;
  const waitForPause = () => {
    window.clearTimeout(timer);
    timer = window.setTimeout(end, time);
  };
  waitForPause();
  // Whoever goes on for so long has seen what he presses now.
  if (isPressingOn) setTimeout(end, 2 * time);
  return end;
}

/** What a button does, such as "Follow", or nothing for a larger part of the page. */
export const purposeOf = (part: Element) =>
  part.matches('button') ? [part.textContent, part.ariaLabel, part.ariaPressed].join(' ') : '';

/**
 * Once something pressed has done its work, it may be gone: a double click isn't meant for what has moved below the pointer,
 * such as the next row of a list. Nor is what follows from somebody who has pressed on while the server was at work, which
 * would also take back what he has switched. `purposes` are those of the parts that he pressed on.
 */
export function keepFromNext(parts: Element[], purposes?: string[]): void {
  if (purposes) {
    const isSame = (part: Element, index: number) => part.isConnected && purposeOf(part) === purposes[index];
    dropSecondTap(ONE_SPOT, TIME_TO_PRESS_ON, () => parts.some(isSame), true);
    return;
  }
  const done = tap?.target as Element | undefined;
  if (!done || !parts.some((part) => part.contains(done))) return;
  const left = tap!.timeStamp + TIME_TO_SEE - performance.now();
  // While it stands where it stood, a quick press beside it is meant for its neighbour.
  const isMeant = (target: Node) => done.isConnected || parts.some((part) => part.contains(target));
  if (left > 0) dropSecondTap(ONE_SPOT, left, isMeant);
}

/** Lets refusals be shown in a place; answers what ends that. */
export function offerPlace(place: RefusalPlace): () => void {
  places.add(place);
  return () => void places.delete(place);
}

/** The dialog in which the user acts; otherwise the editor, and what can be shown there. */
function findPlaces(from: Element | null) {
  const around = [...places].filter(({ element }) => element.contains(from));
  const [dialog] = around
    .filter(({ refuse }) => refuse)
    .toSorted((one, other) => (one.element.contains(other.element) ? 1 : -1));
  const frame = dialog?.element ?? (from && InputGuard.elementAround(from)) ?? around[0]?.element;
  return { dialog, frame };
}

/** What a change fails with that the user himself has taken back: he needn't be told. */
export const TAKEN_BACK: FailedResponse = { status: 0, statusText: 'abort', responseText: '' };

/**
 * Notes where the user is when he asks for a change, and answers what tells him there that it was refused, and why: at
 * the fields that are to blame, else above the buttons of the dialog, else in a message. That answers false when there is
 * nothing to tell: the server gave no reason, and there are no words of one's own.
 * Whoever hasn't waited for the save of an editor learns that it is about what he entered there. A message names what it
 * is `about`, where the page may show something else of the kind by then.
 */
export function notePlace(from = pressed): (failure: unknown, ownWords?: string, about?: string) => boolean {
  const { dialog, frame } = findPlaces(from);
  let editors: InputGuard[] = [];
  // What the change saves is held as soon as it has been asked for.
  queueMicrotask(() => (editors = findOpenEditors().filter((editor) => editor.isSending())));
  return (failure, ownWords = '', about = '') => {
    if (failure === TAKEN_BACK) return true;
    const response = failure as FailedResponse | undefined;
    const isReason = response !== undefined && hasReason(response);
    const isLeft = editors.length > 0 && !editors.some(({ element }) => isSeen(element));
    if (!isReason && !ownWords && !isLeft) return false;
    if (tellSignedOut(response)) return true;
    let violations = violationsOf(failure);
    if (!isReason || violations.length === 0)
      violations = [{ message: isReason ? reasonOf(failure) : ownWords }];
    if (frame?.isConnected) {
      const forms = [...places].filter(({ element }) => frame.contains(element));
      for (const form of forms) violations = form.showViolations?.(violations) ?? violations;
    }
    const messages = violations.map(({ message }) => message);
    if (isLeft) {
      const [lost] = editors.flatMap(({ tellLost }) => tellLost?.(failure) ?? []);
      messages.unshift(lost ?? t('main:unsaved-input.failed'));
    }
    const rest = [...new Set(messages)].join('\n').trim();
    if (!rest) return true;
    const isShown = dialog && places.has(dialog) && isSeen(dialog.element) && dialog.refuse!(rest);
    if (!isShown) void showMessage(`${about}\n${rest}`.trim()).catch(console.error);
    return true;
  };
}

async function showMessage(text: string): Promise<void> {
  (await loadSnackBars())().error(text);
}

/** Whoever has lost his session needs the way to sign in. */
const hasReason = (failure: FailedResponse) =>
  failure.status > 0 && failure.status !== 401 && reasonOf(failure) !== '';
