import { collectTyping } from '@/lib/typing';

const isTextField = (element: unknown): element is HTMLInputElement =>
  element instanceof HTMLInputElement && element.selectionEnd !== null;

/**
 * Enter has sent a search, whose form is drawn anew with the answer. Whoever types on until then finds his letters in the
 * new field, unless he turns to something else. After a failure the form comes with the next try.
 */
export function followTyping(form: HTMLElement): void {
  const field = document.activeElement;
  if (!isTextField(field) || !form.contains(field)) return;
  const pane = form.closest('.context') ?? undefined;
  const typing = collectTyping(pane);
  const hand = ({ target }: FocusEvent) => {
    // The way to the next try has the focus, or has just been taken.
    if (pane?.querySelector('.error_io')) return;
    window.removeEventListener('focusin', hand, true);
    // The new page has come: it gives the focus to what stands where the user was.
    const typed = typing.end();
    if (typed && isTextField(target) && target.name === field.name)
      target.setRangeText(typed, target.value.length, target.value.length, 'end');
  };
  window.addEventListener('focusin', hand, true);
}
