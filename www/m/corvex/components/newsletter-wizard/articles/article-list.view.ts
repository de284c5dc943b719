import SortableBehavior from '@/corvex/components/sortable/sortable.behavior';
import type { WizardStepOptions } from '@/corvex/components/wizard-generic/wizard-step.view';
import { askFirst } from '@/corvex/helpers/model-dialogs';
import type BasketArticle from '@/corvex/models/basket-article.model';
import type Basket from '@/corvex/models/basket.model';
import '@/corvex/stores/basket-article.store';
import '@/corvex/stores/basket.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type DeepModel } from '@/lib/mvc';
import { mainChannel, newsletterWizardChannel } from '@/message-channels';
import { showMarkup } from '@/ui/core/markup';
import { getFieldsFromContext } from '@/ui/form/context';
import Form from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { actionButton, markPressed, note } from '../pieces';
import ArticleListItemEdit from './article-list-item-edit.view';
import ArticleListItem, { type ArticleCardOptions } from './article-list-item.view';
import { BY_HAND, inOrder } from './article-texts';
import { isCompact } from './display-mode';

const [ORDER, DIRECTION] = ['presentation.orderby', 'presentation.order_direction'];
const SAVE_BUTTON = '.article-card--edited .js-save';
const text = (name: string, values = {}) => t(`korvane:newsletter-wizard.articles-${name}`, values);

/** The place of one article, which holds its card or its form. */
class ArticleRow extends View<ArticleCardOptions, BasketArticle> {
  tagName() {
    return 'li';
  }

  regions() {
    return { card: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    this.show(ArticleListItem);
  }

  private show(Card: typeof ArticleListItem): void {
    const card = new Card({ model: this.model, basketMode: true, i18n_lang: this.options.i18n_lang });
    this.listenTo(card, 'item:edit', () => this.show(ArticleListItemEdit));
    this.listenTo(card, 'item:remove', this.askToRemove);
    this.listenTo(card, 'item:save item:cancel', () => {
      this.show(ArticleListItem);
      this.el.querySelector<HTMLElement>('[data-action="edit"]')!.focus();
    });
    this.showChildView('card', card);
  }

  private askToRemove(): void {
    const texts = {
      title: 'korvane:newsletter-wizard.article-item-remove',
      message: 'korvane:newsletter-wizard.article-item-remove-message',
      confirm: 'korvane:newsletter-wizard.article-item-remove-label',
    };
    askFirst(texts, { name: this.model.get('displayTitle') }, () => {
      void mainChannel.request('store:basket-article:delete', { id: this.model.id! });
    });
  }
}

class ArticleCards extends CollectionView<ArticleCardOptions> {
  static childView = ArticleRow;

  tagName() {
    return 'ul';
  }

  behaviors() {
    return { sortable: { behaviorClass: SortableBehavior, axis: 'y' } };
  }

  childViewOptions() {
    return { i18n_lang: this.options.i18n_lang };
  }
}

/** The articles of a newsletter's basket. What is done to them is saved at once. */
export default class ArticleListView extends View<
  Partial<WizardStepOptions>,
  DeepModel,
  Collection<BasketArticle>
> {
  declare private order: Form;

  initialize() {
    this.collection = new Collection<BasketArticle>();
    this.listenTo(this.collection, 'update', this.showNotes);
  }

  className() {
    return 'newsletter-articles';
  }

  regions() {
    return { order: '.js-order', cards: '.js-cards' };
  }

  events() {
    return {
      'click [data-action="full"]': 'switchToListView',
      'click [data-action="compact"]': 'switchToCompactView',
    };
  }

  template() {
    return html`<div class="js-notes"></div>
      <div class="newsletter-articles__toolbar">
        <div class="js-order"></div>
        ${actionButton('full', 'th-large', text('full'), 'js-display')}
        ${actionButton('compact', 'th-list', text('compact'), 'js-display')}
      </div>
      <div class="js-cards"></div>`;
  }

  onRender() {
    this.order = new Form({
      model: this.model,
      ...getFieldsFromContext([ORDER, DIRECTION], this.options.context),
    });
    this.listenTo(this.order, 'change', () => {
      this.sortArticles();
      this.trigger('change');
    });
    this.showChildView('order', this.order);
    this.sortArticles();
    const language = this.model.get('presentation.i18n_lang') as string | undefined;
    const cards = new ArticleCards({ collection: this.collection, i18n_lang: language });
    this.listenTo(cards, 'reorder', this.saveOrder);
    this.showChildView('cards', cards);
    this.showNotes();
    this.showDisplayMode();
  }

  onSubmit() {
    if (this.mayLeave()) this.options.parentView?.triggerMethod('formSubmitted');
  }

  holdsDraft(): boolean {
    return this.el.querySelector(SAVE_BUTTON) !== null;
  }

  /** An article that is still being edited is saved or given up first. */
  mayLeave(): boolean {
    const button = this.el.querySelector<HTMLElement>(SAVE_BUTTON);
    button?.focus();
    if (button) SnackBarModule().warning(text('still-edited'));
    return !button;
  }

  switchToListView() {
    newsletterWizardChannel.trigger('articleList:switchToListView');
    this.showDisplayMode();
  }

  switchToCompactView() {
    newsletterWizardChannel.trigger('articleList:switchToCompactView');
    this.showDisplayMode();
  }

  private basket(): Basket | undefined {
    return (this.model.originalModel ?? this.model).get('basket') as Basket | undefined;
  }

  private sortArticles(): void {
    this.model.set(this.order.getValue());
    const orderby = this.model.get(ORDER);
    this.order.getEditor(DIRECTION)?.setDisabled(orderby === BY_HAND);
    this.collection.set(
      inOrder(this.basket()?.get('articles').models ?? [], orderby, this.model.get(DIRECTION)),
    );
  }

  /** A list that was arranged by hand is sent that way. */
  private saveOrder(): void {
    const basket = this.basket()!;
    const articles = [...this.collection.models];
    void mainChannel.request('store:basket:orderArticles', {
      id: basket.id!,
      articleIds: articles.map(({ id }) => id!),
      success: () => {
        basket.get('articles').set(articles);
        this.model.set(ORDER, BY_HAND);
        if (this.isDestroyed()) return;
        this.order.setValue({ [ORDER]: BY_HAND });
        this.order.getEditor(DIRECTION)?.setDisabled(true);
      },
      error: () => {
        if (!this.isDestroyed()) this.sortArticles();
      },
    });
  }

  private showNotes(): void {
    const isEmpty = this.collection.length === 0;
    const advice = [
      text('info'),
      text(isEmpty ? 'info-tips-organize' : 'info-edit'),
      isEmpty && !this.basket() ? text('info-new', { name: this.model.get('name') }) : '',
    ];
    const count = this.collection.filter((article) => Boolean(article.get('warnings')?.length)).length;
    showMarkup(
      this.el.querySelector<HTMLElement>('.js-notes')!,
      html`${note(advice.join(' '))} ${count > 0 && note(text('warnings', { count }), 'warning')}`,
    );
    this.$('.newsletter-articles__toolbar').prop('hidden', isEmpty);
  }

  private showDisplayMode(): void {
    markPressed(this.el.querySelectorAll<HTMLElement>('.js-display'), isCompact() ? 'compact' : 'full');
  }
}
