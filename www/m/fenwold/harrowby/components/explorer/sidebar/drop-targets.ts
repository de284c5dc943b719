/** What was dropped, and on what: "widget", "dashboard", "user" or "group" with their ids. */
export interface Drop {
  dragged: HTMLElement;
  target: HTMLElement;
  /** The Ctrl key was held. */
  isCopy: boolean;
}

interface DropHandlers {
  /** Something that may be dropped here rests above a target. */
  onRest(target: HTMLElement): void;
  onDrop(drop: Drop): void;
}

/** How long something has to rest above a closed section to open it. */
const RESTING_TIME = 500;

const DRAGGED = '.sortable-placeholder[data-draggable-on]';

/** The element of a type on which a dragged element says that it can be dropped. */
export function findTarget(dragged: HTMLElement, below: Element | null): HTMLElement | undefined {
  const types = dragged.dataset.draggableOn!.split(',');
  const target = below?.closest<HTMLElement>(types.map((type) => `[data-type="${type}"]`).join());
  return target && target !== dragged ? target : undefined;
}

/**
 * Follows what is dragged anywhere on the page, and marks the element that would get it. Lists of their own do the
 * dragging; what is dropped on a target goes back to its place in its list first. The answer ends it.
 */
export function followDragging({ onRest, onDrop }: DropHandlers): () => void {
  let home: { dragged: Element; parent: Element; next: Element | null } | undefined;
  let target: HTMLElement | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const turnTo = (next?: HTMLElement) => {
    if (next === target) return;
    clearTimeout(timer);
    target?.classList.remove('dragOver');
    next?.classList.add('dragOver');
    target = next;
    if (next) timer = setTimeout(() => onRest(next), RESTING_TIME);
  };

  let finger = { clientX: 0, clientY: 0 };
  const lookBelow = () => {
    const dragged = home && document.querySelector<HTMLElement>(DRAGGED);
    if (dragged) turnTo(findTarget(dragged, document.elementFromPoint(finger.clientX, finger.clientY)));
  };

  const handlers = {
    pointerdown({ target: pressed }: PointerEvent) {
      const dragged = (pressed as Element).closest?.('[data-draggable-on]');
      home = dragged?.parentElement
        ? { dragged, parent: dragged.parentElement, next: dragged.nextElementSibling }
        : undefined;
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      finger = { clientX, clientY };
      lookBelow();
    },
    // The page scrolls at its edges, and takes the target away from under a resting finger.
    scroll: lookBelow,
    pointerup({ ctrlKey }: PointerEvent) {
      const dragged = document.querySelector<HTMLElement>(DRAGGED);
      const found = target;
      turnTo();
      if (!dragged || !found || home?.dragged !== dragged) return;
      // An element that is put in anew while it is pressed gets no click: the library would swallow the next one.
      if (dragged.parentElement !== home.parent || dragged.nextElementSibling !== home.next)
        home.parent.insertBefore(dragged, home.next);
      onDrop({ dragged, target: found, isCopy: ctrlKey });
    },
    pointercancel: () => turnTo(),
  };
  const listening = new AbortController();
  // Before the lists themselves hear of it.
  const options = { capture: true, signal: listening.signal };
  for (const [type, handler] of Object.entries(handlers)) {
    window.addEventListener(type, handler as EventListener, options);
  }
  return () => {
    turnTo();
    listening.abort();
  };
}
