/*
 * Draws a newsletter's card with the date of its last sending, a toggle button on the same model
 * and the menu from the base class. A plain click reaches open() through the base's onClickCard,
 * and open() asks for the navigation over ventChannel instead of following the link.
 */
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import { Consts } from '@/consts';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { ventChannel } from '@/message-channels';
import ExplorerCardView, { drawName } from './explorer-card.view';

/** A newsletter that the user can open, and whose subscription he can end. */
export default class NewsletterCardView extends ExplorerCardView<object, Newsletter> {
  className() {
    return `${super.className()} explorer-card--plain`;
  }

  regions() {
    return { subscribe: '.js-subscribe' };
  }

  template() {
    const { model } = this;
    // Any falsy value, 0 included, counts as never sent.
    const sent = model.get('latestHistorySent');
    const sending = sent
      ? t('harrowby:explorer.last-sending', { date: formatUnixTimestamp(sent, 'L') })
      : t('harrowby:explorer.no-sending');
    return html`<div class="explorer-card__text">
        ${drawName(model.get('name'), { [Consts.TYPE_NEWSLETTER]: model.id })}
        <p class="explorer-card__summary">${sending}</p>
      </div>
      <div class="explorer-card__follow js-subscribe"></div>
      <div class="explorer-card__menu js-menu"></div>`;
  }

  onRender() {
    // The base mounts the menu here; without this call .js-menu would stay empty.
    super.onRender();
    this.showChildView('subscribe', new ButtonToggleView({ model: this.model, fullWidth: true }));
  }

  getTarget() {
    return { type: Consts.TYPE_NEWSLETTER, id: this.model.id };
  }

  open() {
    // The type serves as route and as key: id 7 gives ids { [type]: 7 }.
    const { type, id } = this.getTarget();
    const cfg = { withHistory: true, withOwners: true };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: id }, cfg });
  }
}
