import type { StoreRequest } from '@/corvex/stores/store-request';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyView } from '@/lib/mvc';

/** Shows a view once its baskets are there, and says so in its place when they can't be had. */
export default abstract class BasketHostView<Options extends object> extends View<Options> {
  abstract loadContent(): Promise<AnyView>;

  regions() {
    return { content: '.js-content' };
  }

  events() {
    return { 'click .js-retry': 'render' };
  }

  template() {
    return html`<div class="js-content"></div>
      <p class="basket-failure" role="alert" hidden>
        ${t('main:basket.failed')}
        <button type="button" class="mdc-button js-retry">${t('main:my-baskets.retry')}</button>
      </p>`;
  }

  async onRender() {
    try {
      this.showChildView('content', await this.whileAlive(this.loadContent()));
    } catch {
      this.$('.basket-failure').prop('hidden', false);
    }
  }

  /** For a request whose failure this view tells. */
  protected quietly(): Pick<StoreRequest, 'error'> {
    return { error: (_object, _response, event) => event.preventDefault() };
  }
}
