let isReturning = false;

/** Leads the user back to a field without what it offers by itself: its list would cover what he is told. */
export function returnFocusTo(element: { focus(): void } | null | undefined): void {
  isReturning = true;
  element?.focus();
  isReturning = false;
}

export const isFocusReturning = () => isReturning;
