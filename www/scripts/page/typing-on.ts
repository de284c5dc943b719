import { collectTyping } from '@/lib/typing';

const isTextField = (element: unknown): element is HTMLInputElement =>
  element instanceof HTMLInputElement && element.selectionEnd !== null;

const isInFailure = (element: unknown) => element instanceof Element && element.closest('.error_io') !== null;

/**
 * Enter has sent a search, whose form is drawn anew with the answer. Whoever types on until then finds his letters in the
 * new field, unless he turns to something else. After a failure the form comes with the next try.
 */
export function followTyping(form: HTMLElement): void {
  const field = document.activeElement;
  if (!isTextField(field) || !form.contains(field)) return;
  const typing = collectTyping();
  const waiting = new AbortController();
  const options = { capture: true, signal: waiting.signal };
  let typed: string | undefined;
  // The new page has come: it gives the focus to what stands where the user was.
  const hand = ({ target }: FocusEvent) => {
    typed ??= typing.end();
    if (typed && !isTextField(target)) return;
    waiting.abort();
    if (typed && isTextField(target) && target.name === field.name)
      target.setRangeText(typed, target.value.length, target.value.length, 'end');
  };
  window.addEventListener('focusin', hand, options);
  window.addEventListener('pointerdown', ({ target }) => isInFailure(target) || waiting.abort(), options);
}
