import { htmlText } from '@/lib/html';
import { t, type TextValues } from '@/lib/i18n';
import { openLate } from '@/lib/navigation/leaving';
import { loadView, type ViewSource } from '@/lib/view-source';
import confirmed from '@/ui/Dialog/confirmed';
import Dialog, { type DialogOptions } from '@/ui/Dialog/Dialog.view';

/* The dialogs behind the commands of models. Models load this module when a command is used. */

export { whileLoading } from './while-loading';

/** A dialog opens when it is made. */
export const openDialog = (options: DialogOptions): Dialog => new Dialog(options);

/** Shows a form; it saves by itself, and ends its dialog. */
export async function openForm(
  form: ViewSource | PromiseLike<ViewSource>,
  options: Omit<DialogOptions, 'childView' | 'childViewOptions'> & { childViewOptions: object },
): Promise<void> {
  await openLate(Promise.resolve(form).then(loadView), (childView) =>
    openDialog({ confirmLabel: t('main:common.validate'), ...options, childView }),
  );
}

/** Asks before something is deleted. The values of the texts can hold anything that people typed. */
export const mayDelete = (title: string, message: string, values: TextValues): Promise<boolean> =>
  confirmed({
    title: t(title, values),
    message: htmlText(message, values),
    confirmLabel: t('main:common.delete'),
  });
