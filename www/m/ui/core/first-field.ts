import { isTouchOnly } from '@/lib/screen';

const FIELD = 'input:not([type="hidden"]), select, textarea, [contenteditable="true"]';

/**
 * A form that fills a page begins in its first field, as dialogs do: what stands there is only proposed, and makes way for what
 * is typed. On a phone, the keyboard would cover the rest.
 */
export function focusFirstField(form: Element): void {
  if (isTouchOnly()) return;
  const field = form.querySelector<HTMLElement>(FIELD);
  field?.focus({ preventScroll: true });
  if (field instanceof HTMLInputElement) field.select();
}
