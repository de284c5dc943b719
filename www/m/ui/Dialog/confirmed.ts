import type { Html } from '@/lib/html';
import { noteQuestion } from '@/lib/navigation/leaving';
import Dialog from './Dialog.view';

export interface Question {
  title: string;
  /** A text; markup only as `html`. */
  message?: string | Html;
  confirmLabel?: string;
  cancelLabel?: string;
  /** Whether the key that is pressed next agrees, which somebody who is typing doesn't mean. */
  confirmAutofocus?: boolean;
  /** Takes the question back. The answer is no, then. */
  signal?: AbortSignal;
}

/** Asks before something is done, and answers whether the user agreed: `if (await confirmed({ … })) remove()`. */
export default function confirmed({ signal, ...question }: Question): Promise<boolean> {
  return new Promise((resolve) => {
    let hasAgreed = false;
    noteQuestion();
    const dialog = new Dialog({
      ...question,
      onConfirm: () => void (hasAgreed = true),
      onClose: () => resolve(hasAgreed),
    });
    signal?.addEventListener('abort', () => dialog.close());
  });
}
