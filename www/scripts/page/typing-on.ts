import { collectTyping } from '@/lib/typing';

const isTextField = (element: unknown): element is HTMLInputElement =>
  element instanceof HTMLInputElement && element.selectionEnd !== null;

/**
 * Enter has sent a search, whose form is drawn anew with the answer. Whoever types on until then finds his letters in the
 * new field, unless he turns to something else.
 */
export function followTyping(form: HTMLElement): void {
  const field = document.activeElement;
  if (!isTextField(field) || !form.contains(field)) return;
  const typing = collectTyping();
  // The new page has come: it gives the focus to what stands where the user was.
  const hand = ({ target }: FocusEvent) => {
    const typed = typing.end();
    if (typed && isTextField(target) && target.name === field.name)
      target.setRangeText(typed, target.value.length, target.value.length, 'end');
  };
  window.addEventListener('focusin', hand, { capture: true, once: true });
}
