import type Sortable from 'sortablejs';
import { lazy } from '@/lib/lazy';
import { openLayer } from '@/ui/core/layers';

const loadLibrary = lazy(() => import('sortablejs'));
let library: typeof Sortable | undefined;
/** Ends what Escape does while something is dragged. */
let closeLayer: (() => void) | undefined;

/** Waits until the user holds nothing that can be dragged: what is drawn anew would be gone from under his pointer. */
export async function whenReleased(): Promise<void> {
  while (library?.dragged) {
    await new Promise<void>((resolve) => {
      const listening = new AbortController();
      const release = () => {
        listening.abort();
        // The lists hear of it first, and the click that follows a press.
        setTimeout(resolve);
      };
      for (const type of ['pointerup', 'pointercancel'])
        window.addEventListener(type, release, { capture: true, signal: listening.signal });
    });
  }
}

/** The library drops what is dragged in any list when one ends, and leaves what follows the pointer on the page. */
function endWell(sortable: Sortable, Library: typeof Sortable): void {
  const end = () => Library.prototype.destroy.call(sortable);
  sortable.destroy = () => {
    const { active, dragged, ghost } = Library;
    if (dragged && active !== sortable && !sortable.el.contains(dragged)) {
      void whenReleased().then(end);
      return;
    }
    ghost?.remove();
    closeLayer?.();
    end();
  };
}

/** Puts an item back to where it was dragged from. */
export function putBack({ from, item, oldIndex }: Sortable.SortableEvent): void {
  item.remove();
  from.insertBefore(item, from.children[oldIndex!] ?? null);
}

/** The library can't be told to stop: the item goes home, and is dropped there. */
function cancel(event: Sortable.SortableEvent): void {
  putBack(event);
  // Nobody else takes it for a drop. The library listens to one or the other of the rest, depending on the browser.
  for (const type of ['pointercancel', 'pointerup', 'mouseup']) document.dispatchEvent(new MouseEvent(type));
}

/**
 * Lets the children of an element be dragged, by mouse and finger; Escape puts back what is being dragged. Those of the
 * class "no_draggable" stay.
 */
export async function createSortable(element: HTMLElement, options: Sortable.Options): Promise<Sortable> {
  const Library = (library = await loadLibrary());
  const sortable = Library.create(element, {
    draggable: '> :not(.no_draggable)',
    preventOnFilter: false,
    // The browser's own dragging can't be styled, and isn't there for fingers.
    forceFallback: true,
    fallbackOnBody: true,
    fallbackTolerance: 4,
    fallbackClass: 'sortable-hint',
    ghostClass: 'sortable-placeholder',
    delay: 200,
    delayOnTouchOnly: true,
    animation: 120,
    // A hand that wants a list to scroll goes past its end, onto the bar below it.
    scrollSensitivity: 60,
    ...options,
    onStart(event) {
      closeLayer = openLayer({ onEscape: () => cancel(event) });
      options.onStart?.(event);
    },
    onEnd(event) {
      closeLayer?.();
      options.onEnd?.(event);
    },
  });
  endWell(sortable, Library);
  return sortable;
}

/** Puts something else in place of the copy of the item that follows the pointer. */
export function showHint(hint: HTMLElement): void {
  hint.classList.remove('sortable-placeholder');
  document.querySelector('.sortable-hint')?.replaceChildren(hint);
}
