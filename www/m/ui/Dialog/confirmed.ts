import type { Html } from '@/lib/html';
import Dialog from './Dialog.view';

export interface Question {
  title: string;
  /** A text; markup only as `html`. */
  message?: string | Html;
  confirmLabel?: string;
  cancelLabel?: string;
}

/** Asks before something is done, and answers whether the user agreed: `if (await confirmed({ … })) remove()`. */
export default function confirmed(question: Question): Promise<boolean> {
  return new Promise((resolve) => {
    let hasAgreed = false;
    new Dialog({
      ...question,
      onConfirm: () => void (hasAgreed = true),
      onClose: () => resolve(hasAgreed),
    });
  });
}
