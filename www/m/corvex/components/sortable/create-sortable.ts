import type Sortable from 'sortablejs';
import { lazy } from '@/lib/lazy';

const loadLibrary = lazy(() => import('sortablejs'));

/** Lets the children of an element be dragged, by mouse and finger. Those of the class "no_draggable" stay. */
export async function createSortable(element: HTMLElement, options: Sortable.Options): Promise<Sortable> {
  const Library = await loadLibrary();
  return Library.create(element, {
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
    ...options,
  });
}

/** Puts something else in place of the copy of the item that follows the pointer. */
export function showHint(hint: HTMLElement): void {
  hint.classList.remove('sortable-placeholder');
  document.querySelector('.sortable-hint')?.replaceChildren(hint);
}
