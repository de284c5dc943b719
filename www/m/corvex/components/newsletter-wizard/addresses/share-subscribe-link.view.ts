/*
 * Shows a link in a read-only input with a button that copies it. `getValue` and `setValue` let a
 * form field wrap the view like an editor; setting a value renders anew, which also enables or
 * disables the button.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import copyToClipboard from '@/ui/zelk/utils/copy-to-clipboard';

/** The address at which readers subscribe, to be copied. */
export default class ShareSubscribeLinkView extends View {
  /**
   * `declare` emits no field. A real one could be reset to undefined after the base constructor
   * has run.
   */
  declare private link?: string;

  className() {
    return 'subscribe-link';
  }

  events() {
    return { 'click button': 'onCopy' };
  }

  template() {
    return html`<input
        class="form-control"
        readonly
        value="${this.link}"
        aria-label="${t('main:newsletter.form.label.subscribe-permalink')}"
      />
      <button class="btn btn-flat btn-primary btn-dense" type="button" ${!this.link && html`disabled`}>
        ${t('main:copy-to-clipboard.action.copy')}
      </button>`;
  }

  getValue(): string | undefined {
    return this.link;
  }

  setValue(link?: string | null): void {
    this.link = link ?? undefined;
    this.render();
  }

  async onCopy(): Promise<void> {
    if (!this.link) return;
    try {
      // Awaited inside the `try`, so that a rejected copy ends in the error message.
      await copyToClipboard(this.link);
      SnackBarModule().success(t('main:copy-to-clipboard.flash.copy-link-success'));
    } catch {
      SnackBarModule().error(t('main:copy-to-clipboard.flash.copy-link-error'));
    }
  }
}
