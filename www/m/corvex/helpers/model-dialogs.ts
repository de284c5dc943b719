import { htmlText, type Html } from '@/lib/html';
import { t, type TextValues } from '@/lib/i18n';
import type { ViewClass } from '@/lib/mvc';
import { loadScreen } from './screens';

/* The dialogs behind the commands of models. Models load this module when a command is used. */

interface DialogOptions {
  title: string;
  message?: Html;
  childView?: ViewClass;
  childViewOptions?: object;
  customClassName?: string;
  confirmLabel?: string;
  cancelButton?: boolean;
  onConfirm?(): void;
  onClose?(): void;
}

export async function openDialog(options: DialogOptions): Promise<void> {
  const Dialog = await loadScreen<new (options: DialogOptions) => unknown>('ui/Dialog/Dialog.view');
  if (Dialog) Reflect.construct(Dialog, [options]);
}

/** Shows the form with this module id; it saves by itself, and ends its dialog. */
export async function openForm(
  form: string,
  options: Omit<DialogOptions, 'childView' | 'message'>,
): Promise<void> {
  const childView = await loadScreen<ViewClass>(form);
  if (childView) await openDialog({ confirmLabel: t('main:common.validate'), ...options, childView });
}

/** Asks before a command runs. The values of the texts can hold anything that people typed. */
export function askFirst(
  texts: { title: string; message: string; confirm?: string },
  values: TextValues,
  onConfirm: () => void,
): Promise<void> {
  const { title, message, confirm = 'main:common.delete' } = texts;
  return openDialog({
    title: t(title, values),
    message: htmlText(message, values),
    confirmLabel: t(confirm),
    onConfirm,
  });
}
