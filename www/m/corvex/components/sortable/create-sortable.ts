import type Sortable from 'sortablejs';

/** Lets the children of an element be dragged, by mouse and finger. Those of the class "no_draggable" stay. */
export async function createSortable(element: HTMLElement, options: Sortable.Options): Promise<Sortable> {
  const { default: Library } = await import('sortablejs');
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
