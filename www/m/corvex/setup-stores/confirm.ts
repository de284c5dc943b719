/*
 * Wraps a dialog in a promise that is settled when the dialog closes, with `false` unless the user
 * confirmed.
 */
import { openDialog } from '@/corvex/helpers/model-dialogs';
import { t } from '@/lib/i18n';

/** Asks a question, and answers whether the user agreed. */
export function isConfirmed(title: string, message: string, confirmLabel: string): Promise<boolean> {
  return new Promise((resolve) => {
    let hasAgreed = false;
    openDialog({
      title,
      message,
      confirmLabel,
      cancelLabel: t('main:dialog.cancel'),
      onConfirm: () => void (hasAgreed = true),
      // `onConfirm` has to run before this, since the flag is read only once.
      onClose: () => resolve(hasAgreed),
    });
  });
}
