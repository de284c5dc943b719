/** In a search field, Enter searches. */
const FIELD = 'input:not([type="search"], .filter-input)';

/** Lets Enter press a dialog's main button, from the dialog itself and from its one-line fields. */
export function pressOnEnter(event: KeyboardEvent, dialog: HTMLElement, button?: HTMLElement | null): void {
  const target = event.target as HTMLElement;
  if (event.key !== 'Enter' || event.defaultPrevented || event.isComposing) return;
  if (!button || (target !== dialog && !target.matches(FIELD))) return;
  event.preventDefault();
  button.click();
}
