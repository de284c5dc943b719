import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

/** Stands where the first page would be when it couldn't be shown. */
export default class StartFailedView extends View {
  className() {
    return 'start-failed';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`<h1>${t('harrowby:layout.failed-title')}</h1>
      <p>${t('harrowby:layout.failed')}</p>
      <button
        zelk-btn
        unelevated
        color="primary"
        label="${t('harrowby:layout.retry')}"
        on-click="retry"
      ></button>`;
  }

  retry() {
    ventChannel.trigger(Events.GO_HOME);
  }
}
