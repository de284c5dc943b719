import { Events } from '@/events';
import { noHtml } from '@/lib/html';
import { View } from '@/lib/mvc';
import Dialog, { type DialogOptions } from '@/ui/Dialog/Dialog.view';

interface DialogShellOptions extends Pick<
  DialogOptions,
  'childView' | 'confirmLabel' | 'cancelLabel' | 'waitLabel' | 'waitOnConfirm' | 'actionButtonClass'
> {
  childViewOptions?: DialogOptions['childViewOptions'] & { title?: string };
  onClose?(): void;
}

/** Stands in a classic page for a dialog of the kit: each ends with the other. */
export default class DialogShellView extends View<DialogShellOptions> {
  template() {
    return noHtml;
  }

  onRender() {
    const { childView, childViewOptions, confirmLabel, cancelLabel, waitLabel } = this.options;
    const { waitOnConfirm = false, actionButtonClass } = this.options;
    const dialog = new Dialog({
      title: childViewOptions?.title,
      childView,
      childViewOptions,
      confirmLabel,
      cancelLabel,
      waitLabel,
      waitOnConfirm,
      ...(actionButtonClass && { actionButtonClass }),
      onClose: () => this.options.onClose?.(),
    });
    // Not at once: some views close their dialog first, and then tell of their success.
    this.listenTo(dialog, 'destroy', () => queueMicrotask(() => this.trigger(Events.VIEW_CLOSE)));
    this.own(() => dialog.close(), 'dialog');
  }
}
