import App from '@/app';
import { Consts } from '@/consts';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, View, type Collection } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import NewsletterListItemView from '@/fenwold/harrowby/components/topic-wizard/views/items-selectors/list-newsletters-item.view';

interface NewsletterListOptions {
  /** Opens the newsletter that was clicked. */
  navigateOnClick?: boolean;
}

type Newsletters = Collection<Newsletter>;

class EmptyView extends View {
  className() {
    return 'newsletter-list__empty';
  }

  template() {
    return html`${t('korvane:topic-wizard.newsletters-empty-list')}`;
  }
}

class NewsletterListView extends CollectionView<
  NewsletterListOptions,
  Newsletter,
  Newsletters,
  NewsletterListItemView
> {
  static childView = NewsletterListItemView;
  static emptyView = EmptyView;

  className() {
    return 'o-list o-list--highlight o-list--link';
  }

  events() {
    return { click: 'close', mouseleave: 'onMouseLeave' };
  }

  childViewEvents() {
    return { click: 'onClickNewsletter' };
  }

  onClickNewsletter({ model }: NewsletterListItemView) {
    if (!this.options.navigateOnClick) return;
    const type = Consts.TYPE_NEWSLETTER;
    const cfg = { withHistory: true, withOwners: true };
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [type], ids: { [type]: model.id }, cfg });
  }

  onMouseLeave() {
    if (this.el.closest('.newsletter-list--popup')) this.close();
  }

  close() {
    this.triggerMethod('popup:close');
  }
}

/** The newsletters of a topic or an entity, in a pop-up beside a button or, on a phone, in a dialog. */
export default class NewsletterListPopupView extends View<NewsletterListOptions, never, Newsletters> {
  regions() {
    return { list: '.js-newsletter-list-container' };
  }

  /** The pop-up hears the one, and the dialog the other: which of them it is was decided when it opened. */
  childViewEvents() {
    return {
      'popup:close': () => {
        this.triggerMethod('popup:close');
        this.triggerMethod(Events.VIEW_CANCEL);
      },
    };
  }

  template() {
    const isDesktop = !App.isMobileSize();
    return html`<div class="js-newsletter-list-container ${isDesktop && 'newsletter-list--popup'}"></div>`;
  }

  onRender() {
    const { navigateOnClick } = this.options;
    this.showChildView('list', new NewsletterListView({ navigateOnClick, collection: this.collection }));
  }
}
