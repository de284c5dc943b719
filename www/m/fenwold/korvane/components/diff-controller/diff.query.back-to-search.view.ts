/*
 * Shows a button that stands in for the search form while a basket is open, and asks the
 * controller to search when pressed.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { diffChannel } from '@/message-channels';

/** Leads from a basket back to the search. */
export default class BackToSearchView extends View {
  className() {
    return 'js-back-to-search';
  }

  events() {
    return { 'click button': '_onClickCloseBasket' };
  }

  template() {
    return html`<button type="button" class="mdc-button">
      <i class="icon-arrow-back" aria-hidden="true"></i>${t('korvane:diff-search.back')}
    </button>`;
  }

  _onClickCloseBasket(): void {
    // triggerSearch announces BASKET_CLOSE, upon which DiffQuery hides this view again.
    diffChannel.trigger('controller:triggerSearch');
  }
}
