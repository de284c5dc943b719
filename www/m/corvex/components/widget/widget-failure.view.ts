/*
 * Shows an alert with a button that calls the `retry` handed over in the options; what happens
 * then is up to whoever made the view.
 */
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** Stands where a widget couldn't get what it fetches itself. */
export default class WidgetFailureView extends View<{ retry(): void }> {
  className() {
    return 'widget-failure';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<p role="alert">${t('main:widget-content.failed')}</p>
      <button
        zelk-btn
        flat
        color="primary"
        label="${t('main:widget-content.retry')}"
        on-click="retry"
      ></button>`;
  }

  /**
   * A failure counts as drawn, too, so that whoever waits for the widget isn't kept waiting.
   */
  onAttach() {
    sayIsDrawn(this);
  }

  retry(): void {
    this.options.retry();
  }
}
