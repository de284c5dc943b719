import { createFocusTrap, type FocusTrap } from 'focus-trap';
import { isAbove } from './layers';
import { lastPressed } from './last-press';
import { CONTROL, findInFrame, noteSpot, noteSurroundings, returnFocusTo } from './returning-focus';

/** What was done in a dialog may leave its button nothing to do: one beside it is in reach of the keyboard. */
const usableBeside = (control: HTMLElement | SVGElement) =>
  (control.matches(':disabled') && control.parentElement?.querySelector<HTMLElement>('button:enabled')) ||
  control;

/**
 * Keeps the focus inside an element from `activate` to `deactivate`, and then gives it back. What opens above, such
 * as a menu or another dialog, may have it meanwhile.
 */
export function trapFocus(element: HTMLElement, start: () => HTMLElement): FocusTrap {
  let spot: ReturnType<typeof noteSurroundings>;
  const watch = (event: FocusEvent) => {
    const target = event.target as HTMLElement;
    if (isAbove(target, element)) {
      trap.pause();
      return;
    }
    if (!element.contains(target)) spot = noteSurroundings(target);
    if (trap.paused) trap.unpause();
  };
  const trap = createFocusTrap(element, {
    // Each one looks after itself: the shared stack wakes the wrong one when the focus went elsewhere in between.
    trapStack: [],
    initialFocus: () =>
      element.contains(document.activeElement) ? (document.activeElement as HTMLElement) : start(),
    fallbackFocus: element,
    // A menu that opened a dialog is gone when the dialog closes, but it has tried to give the focus back, too.
    // A dialog has it only while its request is under way: by the time that an alert about it closes, a field has asked for it.
    setReturnFocus: (former) => {
      const latest = spot() ?? former;
      const place = usableBeside(
        !former.contains(latest) &&
          !(former instanceof HTMLIFrameElement) &&
          ((former as HTMLElement).checkVisibility?.() ?? former.isConnected)
          ? former
          : latest,
      );
      // The trap itself would select all that a field holds, and the next letter would take its place. A list that the
      // field offers would cover the button that is to be pressed again.
      returnFocusTo(place, { preventScroll: true });
      return false;
    },
    delayInitialFocus: false,
    delayReturnFocus: false,
    escapeDeactivates: false,
    allowOutsideClick: true,
    preventScroll: true,
    // Before the trap's own listener, which would fetch the focus back.
    onActivate: () => {
      const focused = document.activeElement as HTMLElement | null;
      // What is held while it is sent has lost the focus when an alert tells that this failed.
      const pressed = () => lastPressed()?.closest<HTMLElement>(CONTROL) ?? null;
      const findSpot = noteSurroundings(focused === document.body ? pressed() : focused);
      const inner = findInFrame();
      const findInner = noteSurroundings(inner);
      // The frame may be gone by then.
      spot = () => (inner?.ownerDocument.defaultView ? findInner() : findSpot());
      document.addEventListener('focusin', watch, true);
    },
    onDeactivate: () => document.removeEventListener('focusin', watch, true),
  });
  return trap;
}

/** A menu of the component kit loses its entries, and the focus with them, a moment before it has ended. */
const isLeavingMenu = (focused: Element | null) =>
  Boolean(
    focused === document.body
      ? document.querySelector('[id^="q-portal--menu"]')
      : focused?.closest('[role="menu"]'),
  );

/** Takes the focus into an element beside which the page stays usable; the answer gives it back if it is there yet. */
export function borrowFocus(
  element: HTMLElement,
  start: HTMLElement,
  former = document.activeElement as HTMLElement | null,
): () => void {
  let spot = noteSpot(former);
  const watch = new AbortController();
  const { signal } = watch;
  // The menu that opened it gives the focus to its own button once it has faded.
  const takeBack = (event: FocusEvent) => {
    const { target, relatedTarget } = event;
    if (element.contains(target as Node)) return;
    watch.abort();
    // The kit would take it back as well, to the first button.
    event.stopPropagation();
    spot = noteSpot(target as HTMLElement);
    const inside = element.contains(relatedTarget as Node) ? (relatedTarget as HTMLElement) : start;
    inside.focus({ preventScroll: true });
  };
  if (isLeavingMenu(former)) {
    const options = { capture: true, signal };
    document.addEventListener('focusin', takeBack, options);
    // Where the user takes the focus, it stays.
    document.addEventListener('pointerdown', () => watch.abort(), options);
    document.addEventListener('keydown', ({ key }) => key === 'Tab' && watch.abort(), options);
  }
  start.focus({ preventScroll: true });
  return () => {
    watch.abort();
    if (element.contains(document.activeElement)) returnFocusTo(spot(), { preventScroll: true });
  };
}
