/*
 * Draws the heading of one basket from its model: icon, name, count and, if the basket has a
 * newsletter, a button to edit it. A press on the button is passed up as an event with the model,
 * which BasketContentView turns into ids.
 */
import { iconOf, nameOf } from '@/corvex/components/basket/basket-commands';
import type Basket from '@/corvex/models/basket.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

export default class BasketContentHeaderView extends View<object, Basket> {
  className() {
    return 'basket-header';
  }

  events() {
    return { 'click .js-edit': () => this.trigger(Events.NEWSLETTER_EDIT, this.model) };
  }

  modelEvents() {
    return { 'change:name change:articlesCount change:newsletter': 'render' };
  }

  template() {
    const { articlesCount: count, newsletter } = this.model.attributes;
    // The count is tested against undefined and not for truth, so a basket with 0 articles still
    // gets its text.
    return html`<i class="basket-header__icon ${iconOf(this.model)}" aria-hidden="true"></i>
      <h2 class="basket-header__name">${nameOf(this.model)}</h2>
      <span class="basket-header__count"
        >${count !== undefined && t('main:my-baskets.count', { count })}</span
      >
      ${
        newsletter &&
        html`<button type="button" class="mdc-button mdc-button--outlined js-edit">
          <i class="icon-newspaper" aria-hidden="true"></i>${t('main:basket.edit-newsletter')}
        </button>`
      }`;
  }
}
