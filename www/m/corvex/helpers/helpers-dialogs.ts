import { Events } from '@/events';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import type { AnyView, ViewClass } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { loadView, type ViewSource } from '@/lib/view-source';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { sendFrom } from '@/ui/core/dialog-life';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog, { type MDCDialogOptions } from '@/ui/mdc-dialog/mdc-dialog.view';

export interface DialogOptions extends MDCDialogOptions {
  className?: string;
  hideHeader?: boolean;
  /** Called after the dialog closed on success, with what its view handed over. */
  success?(payload?: unknown): void;
}

interface HostOptions extends DialogOptions {
  dialogTitle: string;
  dialogView: ViewClass;
  viewOptions: object;
}

/** What a view in a dialog may offer to the dialog's buttons. */
interface HostedView extends AnyView {
  /** Answers false, or fails, when the dialog has to stay: whoever has left it isn't told then that it is done. */
  accept?(): unknown;
  back?(): unknown;
}

/** A dialog around any view, which ends it by VIEW_SUCCESS or VIEW_CANCEL. */
export class HostingDialog extends MDCDialog<HostOptions> {
  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { content: '.mdc-dialog__content' };
  }

  childViewTriggers() {
    return { [Events.VIEW_SUCCESS]: Events.VIEW_SUCCESS, [Events.VIEW_CANCEL]: Events.VIEW_CANCEL };
  }

  template() {
    const { dialogTitle, hideHeader } = this.options;
    return html`${!hideHeader && html`<h2 class="mdc-dialog__title">${dialogTitle}</h2>`}
      <div class="mdc-dialog__content"></div>`;
  }

  onRender() {
    const { dialogView, viewOptions } = this.options;
    this.showChildView('content', new dialogView(viewOptions));
  }

  async accept(): Promise<void> {
    const view = this.hostedView();
    if (!view.accept) return;
    ventChannel.trigger(Events.SHOW_LOADER);
    try {
      await sendFrom(Promise.resolve(view.accept()), this.el);
    } catch (error) {
      ventChannel.trigger(Events.HIDE_LOADER);
      throw error;
    }
  }

  back(): void {
    this.hostedView().back?.();
  }

  toggleButtons(shown: boolean): void {
    this.$('.mdc-dialog__actions').toggle(shown);
  }

  private hostedView(): HostedView {
    return this.getChildView('content')!;
  }
}

function wireClosing(dialog: HostingDialog): void {
  const close = () => {
    ventChannel.trigger(Events.HIDE_LOADER);
    DialogManager().removeDialog(dialog);
  };
  const succeed = (...payload: unknown[]) => {
    close();
    dialog.options.success?.(...payload);
  };
  dialog.on(Events.VIEW_CANCEL, close);
  dialog.on(Events.VIEW_SUCCESS, () => succeed());
  dialog.listenTo(ventChannel, Events.DIALOG_CLOSE, close);
  dialog.listenTo(ventChannel, Events.DIALOG_CLOSE_ON_SUCCESS, succeed);
  dialog.listenTo(ventChannel, Events.DIALOG_TOGGLE_BUTTONS, (shown: boolean) => dialog.toggleButtons(shown));
  dialog.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, () => {
    // The welcome of a new user opens before the first screen does, and outlives its arrival.
    if (!(getConfig('global.SSOUser') && getConfig('global.isNewUser'))) close();
  });
}

/** Shows a view in a dialog; the answer comes when the dialog is open. Nothing when the user has gone on meanwhile. */
export async function displayDialog(
  title: string,
  view: ViewSource,
  viewOptions: object = {},
  dialogOptions: DialogOptions = {},
): Promise<HostingDialog | undefined> {
  if (!view) return undefined;
  const loading = loadView(view).catch((error: unknown) => {
    ventChannel.trigger(Events.HIDE_LOADER);
    throw error;
  });
  return openLate(loading, (dialogView) => {
    const dialog = new HostingDialog({ ...dialogOptions, dialogTitle: title, dialogView, viewOptions });
    wireClosing(dialog);
    DialogManager().addDialog(dialog);
    dialog.open();
    return dialog;
  });
}

/** Closes every dialog that `displayDialog` opened. */
export function closeDialog(): void {
  ventChannel.trigger(Events.DIALOG_CLOSE);
}

/** @public */
export function fullScreenDialogAlreadyDisplayed(): boolean {
  return document.querySelector('.mdc-dialog--full-screen') !== null;
}

declare module '@/events' {
  interface EventPayloads {
    [Events.DIALOG_CLOSE](): void;
    [Events.DIALOG_CLOSE_ON_SUCCESS](payload?: unknown): void;
    /** Shows or hides the buttons of the open dialogs. */
    [Events.DIALOG_TOGGLE_BUTTONS](shown: boolean): void;
  }
}
