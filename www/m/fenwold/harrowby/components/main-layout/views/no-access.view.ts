import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** Stands in the place of a form that the user came to by its address, and couldn't save. */
export default class NoAccessView extends View {
  className() {
    return 'start-failed';
  }

  events() {
    return { 'click button': () => ventChannel.trigger(Events.STATES_GO_BACK) };
  }

  template() {
    return html`<h1>${t('harrowby:layout.no-access-title')}</h1>
      <p>${t('harrowby:layout.no-access')}</p>
      <button class="btn btn-raised btn-primary" type="button">${t('harrowby:navbar.back')}</button>`;
  }
}
