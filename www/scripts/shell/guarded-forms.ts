import { uiChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import InputGuard from '@/ui/core/input-guard';
import { takeTyped } from '@/ui/core/typed-parts';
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

export const isGuarded = (form: Element | null): form is Element => form !== null && guards.has(form);

/** What stands half entered in the form is to be saved with it. */
export const takeTypedIn = (form: Element | null) => (isGuarded(form) ? takeTyped(form) : undefined);

/**
 * Reads a form that saves nothing, such as a search, once what is typed there has been taken. The form tells what it can't take,
 * and the user may have gone on to another place by then.
 */
export function takeThenRead(form: HTMLElement, read: (hasWaited: boolean) => void): void {
  const begin = (hasWaited: boolean) => {
    // What an earlier try was refused for no longer holds.
    uiChannel.trigger('change:sent');
    read(hasWaited);
  };
  const taking = takeTyped(form);
  if (!taking) return begin(false);
  void holdFor(taking, [form]).then((isTaken) => isTaken && form.isConnected && begin(true));
}

/** What is typed while the form is being sent would count as saved. Call the answer with whether the server has taken it. */
export function holdForm(form: Element | null): (isSaved: boolean) => void {
  const guard = form && guards.get(form);
  if (!guard) return () => {};
  let end: (isSaved: boolean) => void = () => {};
  const saving = new Promise<void>(
    (resolve, reject) => (end = (isSaved) => (isSaved ? resolve() : reject())),
  );
  holdFor(saving, [form as HTMLElement]).catch(() => {});
  return (isSaved) => {
    if (isSaved) guard.noteSave();
    end(isSaved);
  };
}
