/*
 * Shows an alert with an optional reason, and a button that hands control back to the owner's
 * retry callback.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

/** Stands where a list couldn't be read. */
export default class RetryView extends View<{ retry(): void; reason?: string }> {
  className() {
    return 'feed__retry';
  }

  events() {
    // Called through options, so retry runs with that object as its this.
    return { 'click button': () => this.options.retry() };
  }

  template() {
    return html`<p role="alert">${t('quillet:articleList.failed')} ${this.options.reason}</p>
      <button type="button" class="btn btn-raised">${t('quillet:articleList.retry')}</button>`;
  }
}
