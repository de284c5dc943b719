import { Owner, ownerOf } from '@classic/shell/owner';

/** A press that wanders less is a click. */
const SLACK = 4;

export interface Drag {
  move(event: PointerEvent): void;
  /** The drag's owner ends right after it. */
  drop(event: PointerEvent): void;
}

/**
 * Makes a drag of a press once the pointer moves; the events' target is what lies under the pointer. The owner that
 * `start` gets ends with the drop, with Escape, or when the source leaves the page.
 */
export function dragFrom(down: PointerEvent, source: Element, start: (owner: Owner) => Drag): void {
  const press = new Owner(ownerOf(source).signal);
  const { signal } = press;
  let drag: Drag | undefined;
  // A finger is bound to what it has pressed.
  if (down.pointerType === 'touch') (down.target as Element).releasePointerCapture(down.pointerId);
  const onMove = (event: PointerEvent) => {
    if (!drag && Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) < SLACK) return;
    (drag ??= start(press)).move(event);
  };
  const onRelease = (event: PointerEvent) => {
    if (drag) swallowClick();
    drag?.drop(event);
    press.end();
  };
  document.addEventListener('pointermove', onMove, { signal });
  document.addEventListener('pointerup', onRelease, { signal });
  document.addEventListener('pointercancel', () => press.end(), { signal });
  document.addEventListener('keydown', ({ key }) => key === 'Escape' && press.end(), { signal });
}

/** A drag that ends where it began would open what it carried. */
function swallowClick(): void {
  const wait = new Owner();
  const swallow = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  document.addEventListener('click', swallow, { capture: true, signal: wait.signal });
  wait.later(0, () => wait.end());
}
