/*
 * Draws one short message, with a button when there is an action and a cross when it reports an
 * error. The view neither closes itself nor keeps time: it triggers events and answers
 * getDuration, and the service that opened it acts on both.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import { iconButton } from '@/ui/core/icon-button';

export type SnackBarType = 'success' | 'warning' | 'error';

export interface SnackBarOptions {
  message: string;
  /** The label of the button. */
  action?: string | null;
  type?: SnackBarType | null;
  /** How long it stays, in milliseconds; errors stay until they are dismissed. */
  duration?: number;
}

const DURATIONS = { untyped: 3000, warning: 3000, success: 2500 };

/** A short message at the bottom of the page. Announces "action:click" and "close:click". */
export default class SimpleSnackBar extends View<SnackBarOptions> {
  className() {
    const { type } = this.options;
    return `snack-bar on-dark${type ? ` snack-bar--${type}` : ''}`;
  }

  attributes() {
    // An alert is read out at once by screen readers, a status when they are idle.
    return { role: this.isError() ? 'alert' : 'status' };
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  triggers() {
    return { 'click .snack-bar__close': 'close:click' };
  }

  template() {
    const { message, action } = this.options;
    return html`<span class="snack-bar__message">${message}</span>
      ${action && html`<button class="snack-bar__action" mdc-button on-click="_onClickAction">${action}</button>`}
      ${this.isError() && iconButton('icon-close', t('main:dialog.close'), { class: 'snack-bar__close' })}`;
  }

  isError(): boolean {
    return this.options.type === 'error';
  }

  getDuration(): number | undefined {
    const { duration, type } = this.options;
    // Without a duration no timer is set, even if the options give one.
    if (type === 'error') return undefined;
    const usual: number | undefined = DURATIONS[type ?? 'untyped'];
    if (!usual) console.error(`Unknown type option for snackbar : "${type}" does not exist`);
    // A duration of 0 counts as none: a success then stays 2500 ms. An unknown type has no usual
    // time, so without a duration of its own it stays until dismissed.
    return duration || usual;
  }

  _onClickAction(): void {
    this.triggerMethod('action:click');
  }
}
