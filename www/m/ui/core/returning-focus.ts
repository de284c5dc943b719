let isReturning = false;

/** Leads the user back to a field without what it offers by itself: its list would cover what he is told. */
export function returnFocusTo(element: HTMLElement | null | undefined): void {
  isReturning = true;
  element?.focus();
  isReturning = false;
}

export const isFocusReturning = () => isReturning;
