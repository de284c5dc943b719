import { createConfirmDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { htmlLabel } from '@classic/shell/labels';
import type { Id } from '@/lib/mvc';

declare global {
  interface Window {
    /** The server's: whether what one of these documents says has been published before. */
    docIsAlreadyPublished?(ids: Id[]): boolean | PromiseLike<boolean>;
  }
}

export const PUBLISHED = 'publie';

function confirmDuplicate(areSeveral: boolean): Promise<boolean> {
  const [title, message] = areSeveral
    ? [htmlLabel('diff_publish_duplicate_title_multiple'), htmlLabel('diff_publish_duplicate_multiple')]
    : [htmlLabel('diff_publish_duplicate_title'), htmlLabel('diff_publish_duplicate')];
  return new Promise((resolve) => {
    const confirm = () => {
      resolve(true);
      return true;
    };
    const dialog = createConfirmDialog(message, confirm, title, {
      validateLabel: htmlLabel('diff_publish_anyway'),
    });
    dialog.owner.onEnd(() => resolve(false));
    dialog.initAndShow();
  });
}

/** False when the user, warned that he would publish something twice, thinks better of it, or nobody knows. */
export async function mayChangeStatus(ids: Id[], status: string): Promise<boolean> {
  if (status !== PUBLISHED) return true;
  try {
    if (!(await window.docIsAlreadyPublished?.(ids))) return true;
  } catch (error) {
    console.warn(error);
    // The server's script doesn't say why.
    tellFailure(error, htmlLabel('diff_publish_unchecked'));
    return false;
  }
  return confirmDuplicate(ids.length > 1);
}

export function checkBeforeStatusChange(ids: Id | Id[], status: string, callback: () => void): void {
  if (status !== PUBLISHED) return callback();
  const check = async () => (await mayChangeStatus([ids].flat(), status)) && callback();
  check().catch(tellFailure);
}
