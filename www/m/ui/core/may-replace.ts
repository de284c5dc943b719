import { haveTexts, t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { isRecord } from '@/lib/mvc';
import { lastEditor } from './input-guard';

type Values = Record<string, unknown>;

/** Where the user can go on writing, as long as it is in the page. */
type Editor = Pick<Element, 'isConnected'> | null;

/** For what is saved at each press: it has no editor to go back to. */
export const NO_EDITOR: Editor = { isConnected: false };

const loadConfirmed = lazy(() => import('@/ui/Dialog/confirmed'));

const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '');
/** Only what is written: the server may tell a setting or a record in more than one way. */
const isWritten = (value: unknown) => typeof value === 'string' || Array.isArray(value);

/** The last version that the user has agreed to replace: after a refused save, the same isn't asked again. */
let agreed: string | undefined;

/**
 * Whether the user's version is to take the place of a newer one, which `newer` tells from all others. Who has left the
 * editor meanwhile can't go on in it.
 */
export async function askToReplace(newer: unknown, editor?: Editor): Promise<boolean> {
  const question = JSON.stringify(newer);
  if (question === agreed) return true;
  const text = (name: string) => t(`main:unsaved-input.${name}`);
  // Without the dialog's code, `lazy` tells why, and nothing is replaced.
  const [confirmed, hasTexts] = await Promise.all([loadConfirmed().catch(() => undefined), haveTexts()]);
  if (!confirmed || !hasTexts) return false;
  const isAgreed = await confirmed({
    title: text('title-outdated'),
    message: text('message-outdated'),
    confirmLabel: text('replace'),
    cancelLabel: text(!editor || editor.isConnected ? 'stay' : 'keep-newer'),
    confirmAutofocus: false,
  });
  if (isAgreed) agreed = question;
  return isAgreed;
}

/**
 * For a save that takes the place of whole texts. Somebody may have saved others since the user began with those in
 * `opened`: whether his own replace them is then for him to say. `read` answers what the server holds now. When that fails,
 * nobody is asked: the save itself tells what is wrong.
 */
export async function mayReplace(
  opened: Values,
  sent: Values,
  read: () => PromiseLike<unknown>,
  editor: Editor | undefined = lastEditor(),
): Promise<boolean> {
  const present = await Promise.resolve()
    .then(read)
    .catch(() => undefined);
  if (!isRecord(present)) return true;
  const isOutdated = (name: string) => {
    const value = present[name];
    // A save whose answer was lost may have arrived.
    return isWritten(value) && !isSame(value, opened[name]) && !isSame(value, sent[name]);
  };
  return !Object.keys(sent).some(isOutdated) || askToReplace([opened, present], editor);
}
