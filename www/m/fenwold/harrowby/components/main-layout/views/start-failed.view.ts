/*
 * Shows a title, a line of text and one button, in one of two wordings chosen by the isHome
 * option. The button calls goHome in both cases, which only sends GO_HOME on the vent channel and
 * leaves the navigation to whoever listens.
 */
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** Stands where the first page would be when it couldn't be shown. */
export default class StartFailedView extends View<{ isHome: boolean }> {
  className() {
    return 'start-failed';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    // With isHome the button reads as a retry, because the page that failed is the very one goHome
    // asks for.
    const { isHome } = this.options;
    return html`<h1>${t(isHome ? 'harrowby:layout.failed-title' : 'harrowby:layout.page-failed-title')}</h1>
      <p>${t(isHome ? 'harrowby:layout.failed' : 'harrowby:layout.page-failed')}</p>
      <button
        zelk-btn
        unelevated
        color="primary"
        label="${t(isHome ? 'harrowby:layout.retry' : 'harrowby:navbar.home')}"
        on-click="goHome"
      ></button>`;
  }

  goHome() {
    ventChannel.trigger(Events.GO_HOME);
  }
}
