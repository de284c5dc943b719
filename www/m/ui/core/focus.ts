import { createFocusTrap, type FocusTrap } from 'focus-trap';
import { isAbove } from './layers';

/**
 * Keeps the focus inside an element from `activate` to `deactivate`, and then gives it back. What opens above, such
 * as a menu or another dialog, may have it meanwhile.
 */
export function trapFocus(element: HTMLElement, start: () => HTMLElement): FocusTrap {
  let refused: HTMLElement | undefined;
  const watch = (event: FocusEvent) => {
    const target = event.target as HTMLElement;
    if (isAbove(target, element)) {
      trap.pause();
      return;
    }
    if (!element.contains(target)) refused = target;
    if (trap.paused) trap.unpause();
  };
  const trap = createFocusTrap(element, {
    // Each one looks after itself: the shared stack wakes the wrong one when the focus went elsewhere in between.
    trapStack: [],
    initialFocus: () =>
      element.contains(document.activeElement) ? (document.activeElement as HTMLElement) : start(),
    fallbackFocus: element,
    // A menu that opened a dialog is gone when the dialog closes, but it has tried to give the focus back, too.
    setReturnFocus: (former) =>
      ((former as HTMLElement).checkVisibility?.() ?? former.isConnected) ? former : (refused ?? former),
    delayInitialFocus: false,
    delayReturnFocus: false,
    escapeDeactivates: false,
    allowOutsideClick: true,
    preventScroll: true,
    // Before the trap's own listener, which would fetch the focus back.
    onActivate: () => document.addEventListener('focusin', watch, true),
    onDeactivate: () => document.removeEventListener('focusin', watch, true),
  });
  return trap;
}

/** Takes the focus into an element beside which the page stays usable; the answer gives it back if it is there yet. */
export function borrowFocus(element: HTMLElement, start: HTMLElement): () => void {
  const former = document.activeElement as HTMLElement | null;
  start.focus({ preventScroll: true });
  return () => {
    if (element.contains(document.activeElement)) former?.focus({ preventScroll: true });
  };
}
