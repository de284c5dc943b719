import { refusalOf, RequestFailure } from '@classic/shell/io/failure';
import { violationsOf } from '@/lib/server';

/** A value that the browser itself knows to be wrong. */
const WRONG = ':is(input, select, textarea):invalid';

/** The field of a form that a refusal is about: the one that the server names, else the likely one. */
export function findRefusedField(error: unknown, form?: Element | null): HTMLElement | null {
  const refusal = refusalOf(error);
  const [violation] = violationsOf(error instanceof RequestFailure ? error.response : error);
  if (!(refusal || violation) || !form) return null;
  const name = refusal?.YUIParam?.field ?? violation?.propertyPath;
  const named = [...form.querySelectorAll<HTMLElement>('[name]')].find(
    (field) => field.getAttribute('name') === name,
  );
  return named ?? (refusal ? form.querySelector<HTMLElement>(WRONG) : null);
}

/** Marks a field until it is changed, and puts the user in it once the message about it has closed. */
export function returnToField(field: HTMLElement): void {
  field.setAttribute('aria-invalid', 'true');
  for (const type of ['input', 'change'])
    field.addEventListener(type, () => field.removeAttribute('aria-invalid'), { once: true });
  // A dialog that closes gives the focus back to where it was.
  setTimeout(() => field.focus());
}
