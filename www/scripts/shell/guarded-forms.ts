import { holdFor } from '@/ui/core/hold';
import InputGuard, { takeTyped } from '@/ui/core/input-guard';
import { ownerOf } from './owner';

const guards = new WeakMap<Element, InputGuard>();

/** In a page, the server marks the forms whose input isn't to be lost. Dialogs guard theirs by themselves. */
export function guardForms(content: ParentNode): void {
  for (const form of content.querySelectorAll('form[data-guarded]')) {
    const guard = new InputGuard(form);
    guards.set(form, guard);
    ownerOf(form).onEnd(() => guard.destroy());
  }
}

/** What stands half entered in the form is to be saved with it. */
export const takeTypedIn = (form: Element | null) => (form && guards.has(form) ? takeTyped(form) : undefined);

/** The server has taken what the form held. */
export const noteSaved = (form: Element | null) => form && guards.get(form)?.noteSave();

/** What is typed while the form is being sent would count as saved. Call the answer once the request has ended. */
export function holdForm(form: HTMLElement | null): () => void {
  let release = () => {};
  const request = new Promise<void>((resolve) => (release = resolve));
  if (form && guards.has(form)) void holdFor(request, [form]);
  return release;
}
