import { isTouchOnly } from '@/lib/screen';

const FIELD = 'input:not([type="hidden"]), select, textarea, [contenteditable="true"]';

/** A form that fills a page begins in its first field, as dialogs do. On a phone, the keyboard would cover the rest. */
export function focusFirstField(form: Element): void {
  if (!isTouchOnly()) form.querySelector<HTMLElement>(FIELD)?.focus({ preventScroll: true });
}
