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
  let former = document.activeElement as HTMLElement | null;
  const watch = new AbortController();
  const { signal } = watch;
  // The menu that opened it gives the focus to its own button once it has faded.
  const takeBack = ({ target, relatedTarget }: FocusEvent) => {
    if (element.contains(target as Node)) return;
    watch.abort();
    former = target as HTMLElement;
    if (element.contains(relatedTarget as Node))
      (relatedTarget as HTMLElement).focus({ preventScroll: true });
  };
  if (former?.closest('[role="menu"]')) {
    document.addEventListener('focusin', takeBack, { capture: true, signal });
    document.addEventListener('pointerdown', () => watch.abort(), { capture: true, signal });
  }
  start.focus({ preventScroll: true });
  return () => {
    watch.abort();
    if (element.contains(document.activeElement)) former?.focus({ preventScroll: true });
  };
}
