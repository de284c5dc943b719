import { deriveMode, modeOfOpener } from '@/corvex/helpers/newsletter-modes';
import { mayEditNewsletter } from '@/corvex/helpers/newsletter-rights';
import type Basket from '@/corvex/models/basket.model';
import type Newsletter from '@/corvex/models/newsletter.model';
import type { SendingOptions } from '@/corvex/models/newsletter.model';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/newsletter-template.store';
import newsletterStore from '@/corvex/stores/newsletter.store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type DeepModel, type Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import HeaderView from './header.view';
import WizardView from './wizard.view';

export interface NewsletterWizardOptions {
  /** None for a new newsletter, or for that of the basket. */
  newsletterId?: Id;
  basketId?: Id;
  /** The documents of an instant mail: ids, separated by commas. */
  docList?: string;
  /** The key of the step to open first. */
  startFrom?: string;
  storeName?: 'newsletter';
}

/** Always read anew: its articles may have been changed anywhere in the platform. */
const WHOLE = {
  withBasket: true,
  withArticles: true,
  withOwners: true,
  withRubriques: true,
  withSubscribersList: true,
  useCache: false,
};

/** Addresses and classic pages write "0" for none. */
const given = (id?: Id) => (Number(id) === 0 ? undefined : id);

/**
 * Creates or edits a newsletter in steps. It triggers `VIEW_CANCEL`, or `VIEW_SUCCESS` with the saved newsletter,
 * whose `customOptions` tell whether the user wants it sent.
 */
export default class NewsletterWizardView extends View<NewsletterWizardOptions> {
  className() {
    return 'newsletter-wizard';
  }

  attributes() {
    return { role: 'main' };
  }

  regions() {
    return { header: '.newsletter-wizard__header', content: '.newsletter-wizard__content' };
  }

  events() {
    return { 'click .js-reload': 'render' };
  }

  triggers() {
    return { 'click .js-leave': Events.VIEW_CANCEL };
  }

  template() {
    return html`<div class="newsletter-wizard__header"></div>
      <p class="newsletter-wizard__failure" hidden>
        ${t('korvane:newsletter-wizard.load-failed')}
        <button class="btn btn-flat btn-primary js-reload" type="button">
          ${t('korvane:newsletter-wizard.retry')}
        </button>
      </p>
      <p class="newsletter-wizard__end" hidden>
        <span role="status"></span>
        <button class="btn btn-flat btn-primary js-leave" type="button">${t('main:dialog.close')}</button>
      </p>
      <div class="newsletter-wizard__content">${waitingBar()}</div>`;
  }

  onRender() {
    this.open().catch((problem: unknown) => {
      // Of a failed request the stores have told the user.
      if (problem instanceof Error) console.error(problem);
      this.$('.newsletter-wizard__failure').prop('hidden', false);
      this.$('.mat-progress-bar').remove();
    });
  }

  private async open(): Promise<void> {
    const { docList = '', startFrom, storeName = 'newsletter' } = this.options;
    const basketId = given(this.options.basketId);
    const [{ newsletter, basket }, collection, context] = await this.whileAlive(
      Promise.all([
        this.loadNewsletter(basketId),
        mainChannel.request('store:newsletter:getCollection'),
        mainChannel.request('store:newsletter:getContext'),
        mainChannel.request('store:newsletter-template:getCollection'),
        mainChannel.request('store:user:getCurrent'),
      ]),
    );
    if (!mayEditNewsletter(newsletter)) return this.end(t('korvane:newsletter-wizard.no-right'));
    const wizard = new WizardView({
      model: newsletter,
      basket,
      collection,
      newsletterMode: deriveMode(newsletter, modeOfOpener({ basketId, docList })),
      context: context?.get('@context')['@form'],
      storeName,
      docList: docList.split(',').filter(Boolean),
      linearStepper: newsletter.isNew(),
      startFrom,
    });
    this.listenTo(wizard, Events.VIEW_CANCEL, () => this.triggerMethod(Events.VIEW_CANCEL));
    this.listenTo(wizard, Events.VIEW_SUCCESS, async (copy: DeepModel) => {
      newsletter.set({ customOptions: copy.get('customOptions') as SendingOptions });
      // The opener may leave the page.
      if (await this.whileAlive(wizard.whenBasketIsReady))
        this.triggerMethod(Events.VIEW_SUCCESS, newsletter);
    });
    this.showChildView('header', new HeaderView({ model: newsletter, isInstant: wizard.isInstantMode() }));
    this.showChildView('content', wizard);
  }

  /** Leaves a message in the place of the wizard, with the way out. */
  end(message: string): void {
    this.getRegion('header')?.empty();
    this.getRegion('content')?.empty();
    this.$('.newsletter-wizard__end').prop('hidden', false).find('span').text(message);
    this.$('.js-leave').trigger('focus');
  }

  /** A basket that feeds a newsletter opens that one. */
  private async loadNewsletter(basketId?: Id): Promise<{ newsletter: Newsletter; basket?: Basket }> {
    const asked = given(this.options.newsletterId);
    const basket =
      !asked && basketId
        ? await mainChannel.request('store:basket:getItem', { id: basketId, withArticles: true })
        : undefined;
    const id = asked ?? basket?.get('newsletter')?.id;
    const newsletter = id
      ? await mainChannel.request('store:newsletter:getItem', { id, ...WHOLE })
      : newsletterStore.getItem(WHOLE);
    return { newsletter, basket };
  }
}
