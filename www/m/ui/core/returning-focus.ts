let isReturning = false;

/** Leads the user back to a field without what it offers by itself: its list would cover what he is told. */
export function returnFocusTo(
  element: { focus(options?: FocusOptions): void } | null | undefined,
  options?: FocusOptions,
): void {
  isReturning = true;
  element?.focus(options);
  isReturning = false;
}

export const isFocusReturning = () => isReturning;

/** What the user can act by. */
export const CONTROL = 'a[href], button, input, select, textarea, [contenteditable="true"], [tabindex="0"]';

const partsOf = (row: Element | null) => [...(row?.querySelectorAll<HTMLElement>(CONTROL) ?? [])];

/**
 * Notes where an element stands in a list, whose rows may be drawn anew or deleted. The answer finds it there, or the
 * same part of the row that has taken its place.
 */
export function noteSpot(
  element: HTMLElement | null,
): (row?: Element | null) => HTMLElement | null | undefined {
  const row = element?.closest('li, tr');
  const list = row?.parentElement;
  if (!element || !list) return () => element;
  const [place, part] = [[...list.children].indexOf(row), partsOf(row).indexOf(element)];
  return (current = list.children[place] ?? list.lastElementChild) => {
    if (element.isConnected) return element;
    const parts = partsOf(current);
    return parts[part] ?? parts[0];
  };
}
