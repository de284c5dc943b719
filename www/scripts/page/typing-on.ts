import { isLetter, isTyped } from '@/ui/core/typing';

const isTextField = (element: unknown): element is HTMLInputElement =>
  element instanceof HTMLInputElement && element.selectionEnd !== null;

/**
 * Enter has sent a search, whose form is drawn anew with the answer. Whoever types on until then finds his letters in the
 * new field, unless he turns to something else.
 */
export function followTyping(form: HTMLElement): void {
  const field = document.activeElement;
  if (!isTextField(field) || !form.contains(field)) return;
  let typed = '';
  const end = new AbortController();
  const options = { capture: true, signal: end.signal };
  const hold = (event: KeyboardEvent) => {
    if (isTyped(event) || !isLetter(event)) return end.abort();
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.key === 'Backspace') typed = typed.slice(0, -1);
    else if (event.key.length === 1) typed += event.key;
  };
  // The new page has come: it gives the focus to what stands where the user was.
  const hand = ({ target }: FocusEvent) => {
    end.abort();
    if (typed && isTextField(target) && target.name === field.name)
      target.setRangeText(typed, target.value.length, target.value.length, 'end');
  };
  window.addEventListener('keydown', hold, options);
  window.addEventListener('focusin', hand, options);
  window.addEventListener('pointerdown', () => end.abort(), options);
}
