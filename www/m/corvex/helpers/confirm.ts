/*
 * Turns the callbacks of a dialog into one promise of a boolean.
 */
import { t } from '@/lib/i18n';
import { openDialog } from './model-dialogs';

/** Asks a question, and answers whether the user agreed. */
export function isConfirmed(
  title: string,
  message: string,
  confirmLabel: string,
  cancelLabel = t('main:dialog.cancel'),
): Promise<boolean> {
  return new Promise((resolve) => {
    // Read only at closing, so onConfirm must run before onClose; a dialog closed without it
    // answers false.
    let hasAgreed = false;
    openDialog({
      title,
      message,
      confirmLabel,
      cancelLabel,
      onConfirm: () => void (hasAgreed = true),
      onClose: () => resolve(hasAgreed),
    });
  });
}
