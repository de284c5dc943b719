/*
 * Forms the common part of the dialogs that follow a successful contribution: subclasses supply
 * the texts and steps, and the view draws them and runs the step that is clicked. A caller tries
 * tellElsewhere first and calls open only when that returns false, so the user gets either a
 * passing message or the dialog.
 */
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import { isOutOfSight } from '@/lib/screen';
import { mainChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Dialog from '@/ui/Dialog/Dialog.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

export interface NextStep {
  label: string;
  isOffered: boolean;
  run(): void;
}

export const toPortal = (label: string, route?: string): NextStep => ({
  label,
  isOffered: Boolean(getConfig('rights.featurePortal')),
  run: () => mainChannel.request('controller:goToBrightfold', route ? { route } : undefined),
});

/** Says that a contribution has arrived, and offers what to do next. Triggers "document:created" for another one. */
export default abstract class FinishDialogView<M extends AnyModel> extends View<object, M> {
  className() {
    return 'contribute-finish';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  events() {
    return { 'click [data-step]': 'onClickStep' };
  }

  triggers() {
    return { 'click .js-again': 'document:created' };
  }

  template() {
    const { sent, hint, again } = this.texts();
    // A step that isn't offered leaves false in its place and isn't filtered out, so the indexes
    // still fit the full list: with the second of three withheld, the buttons carry 0 and 2.
    const steps = this.steps().map(
      ({ label, isOffered }, index) =>
        isOffered && html`<button type="button" class="btn" data-step="${index}">${t(label)}</button>`,
    );
    return html`<div md-feedback-message>${t(sent)}</div>
      <p>${t(hint)}</p>
      <div class="contribute-actions">
        ${steps}
        <button type="button" class="btn btn-raised btn-primary js-again" data-autofocus>${t(again)}</button>
      </div>`;
  }

  onClickStep({ currentTarget }: JQuery.ClickEvent): void {
    // The list is built anew for the click, so steps() has to return its entries in the same order
    // each time.
    this.steps()[Number((currentTarget as HTMLElement).dataset.step)]!.run();
  }

  /** Tells in passing whoever has gone on to another tab than that of a part: a dialog would take what he writes there. */
  tellElsewhere(part: Element): boolean {
    if (!isOutOfSight(part)) return false;
    SnackBarModule().success(t(this.texts().sent));
    return true;
  }

  /** Shows the view in its dialog. */
  open(): Dialog {
    const title = t(this.texts().title);
    const dialog = new Dialog({
      title,
      childView: this,
      cancelButton: false,
      confirmButton: false,
      maxWidth: 600,
    });
    // Asking for another contribution only closes the dialog here. The views that opened it wait
    // for its destroy event, so closing it in another way leads on just the same.
    this.on('document:created', () => dialog.close());
    return dialog;
  }

  protected abstract texts(): Record<'title' | 'sent' | 'hint' | 'again', string>;
  protected abstract steps(): NextStep[];
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'rights.featurePortal': boolean;
  }
}
