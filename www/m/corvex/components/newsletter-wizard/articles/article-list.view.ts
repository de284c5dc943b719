/*
 * Lists the articles of a basket, or the documents of an instant mail, under a small form for
 * their order. sortArticles is the centre: it copies the form's values to the model, fills the
 * collection in that order and sorts the cards. A changed order, loaded documents and a refused
 * save lead to it. A drag goes the other way: sendOrder saves the ids as they stand and then sets
 * the order to "by hand". A row swaps its card for a form and back, and mayLeave holds the wizard
 * while such a form is open.
 */
import SortableBehavior from '@/corvex/components/sortable/sortable.behavior';
import { Consts } from '@/consts';
import type { WizardStepOptions } from '@/corvex/components/wizard-generic/wizard-step.view';
import { feedsNewsletters } from '@/corvex/helpers/give-basket';
import { saveLatest } from '@/corvex/helpers/save-latest';
import confirmed from '@/ui/Dialog/confirmed';
import { BY_HAND, isBesideSchedule, type NewsletterMode } from '@/corvex/helpers/newsletter-modes';
import BasketArticle from '@/corvex/models/basket-article.model';
import type Basket from '@/corvex/models/basket.model';
import '@/corvex/stores/basket-article.store';
import '@/corvex/stores/basket.store';
import '@/corvex/stores/documents/capitalized-document.store';
import { html, htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, View, type DeepModel, type Id } from '@/lib/mvc';
import { mainChannel, newsletterWizardChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import { noteInput, sendGuarded } from '@/ui/core/input-guard';
import { showMarkup } from '@/ui/core/markup';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import { offerTyped } from '@/ui/core/typed-parts';
import { getFieldsFromContext } from '@/ui/form/context';
import Form from '@/ui/form/form.view';
import { actionButton, markPressed, note } from '@/corvex/components/newsletter-wizard/pieces';
import ArticleListItemEdit from './article-list-item-edit.view';
import ArticleListItem, { type ArticleCardOptions } from './article-list-item.view';
import { inOrder } from './article-texts';
import { isCompact } from './display-mode';

const [ORDER, DIRECTION] = ['presentation.orderby', 'presentation.order_direction'];
const text = (name: string, values = {}) => t(`korvane:newsletter-wizard.articles-${name}`, values);

/** Wizard and editor wait for it before they go on, and send nothing after a refusal. */
function offerSave(element: Element, saving: Promise<boolean>): void {
  // offerTyped runs at once, so the offer stands while the save is under way, and the function it
  // returns runs when the save settles. The promise must resolve to false after a refusal and not
  // reject, because nothing here catches it.
  void saving.then(offerTyped({ element, take: () => saving }));
}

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

  /**
   * Puts a card or a form into the same region. Both get the same listeners, so that either can
   * lead to the other. After a save or a cancel the form is gone with the focus it held, so the
   * edit button of the new card takes it. That button exists, since a form opens in basket mode
   * alone.
   */
  private show(Card: typeof ArticleListItem): void {
    const card = new Card({ ...this.options, model: this.model });
    this.listenTo(card, 'item:edit', () => this.show(ArticleListItemEdit));
    this.listenTo(card, 'item:remove', this.askToRemove);
    this.listenTo(card, 'item:save item:cancel', () => {
      this.show(ArticleListItem);
      this.el.querySelector<HTMLElement>('[data-action="edit"]')!.focus();
    });
    this.showChildView('card', card);
  }

  /** Its form, while it is open. */
  editor(): ArticleListItemEdit | undefined {
    const card = this.getChildView('card');
    return card instanceof ArticleListItemEdit ? card : undefined;
  }

  private async askToRemove(): Promise<void> {
    const key = 'korvane:newsletter-wizard.article-item-remove';
    const question = {
      title: t(key),
      message: htmlText(`${key}-message`, { name: this.model.get('displayTitle') }),
      confirmLabel: t(`${key}-label`),
    };
    if (!(await confirmed(question))) return;
    const removing = mainChannel.request('store:basket-article:delete', { id: this.model.id! });
    // A refused removal becomes false here, as offerSave needs it. The row is held until the
    // request settles.
    offerSave(
      this.el,
      holdFor(sendGuarded(removing), [this.el]).catch(() => false),
    );
  }
}

class ArticleCards extends CollectionView<
  ArticleCardOptions,
  BasketArticle,
  Collection<BasketArticle>,
  ArticleRow
> {
  static childView = ArticleRow;

  tagName() {
    return 'ul';
  }

  behaviors() {
    return { sortable: { behaviorClass: SortableBehavior, axis: 'y' } };
  }

  /**
   * The row passes these on to its card or form; with basketMode false the card has no actions.
   */
  childViewOptions() {
    const { basketMode, i18n_lang } = this.options;
    return { basketMode, i18n_lang };
  }
}

interface ArticleListOptions extends Partial<WizardStepOptions> {
  newsletterMode?: NewsletterMode;
  /** The basket that becomes the newsletter's with the first save. */
  basket?: Basket;
  /** The documents of an instant mail. */
  docList?: readonly Id[];
}

/** The articles of a newsletter's basket; what is done to them is saved at once. Those of an instant mail only show. */
export default class ArticleListView extends View<ArticleListOptions, DeepModel, Collection<BasketArticle>> {
  /**
   * Created in onRender. sortArticles reads its values, so it can't run earlier.
   */
  declare private order: Form;
  /** Those of an instant mail, which has no basket. */
  declare private documents?: BasketArticle[];

  initialize() {
    // Stays empty until onRender, because an update calls showNotes, which writes into an element
    // that the template has to draw first.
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
      'click [data-action="warned"]': 'showFirstWarned',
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
    // A chosen order is applied to the model and the cards, and 'change' reports it; no request is
    // sent from here, unlike after a drag.
    this.listenTo(this.order, 'change', () => {
      this.sortArticles();
      this.trigger('change');
    });
    this.showChildView('order', this.order);
    // The collection is filled before the cards are made, so that they are drawn in the right
    // order from the start.
    this.sortArticles();
    const language = this.model.get('presentation.i18n_lang') as string | undefined;
    const cards = new ArticleCards({
      collection: this.collection,
      basketMode: !this.isInstant(),
      i18n_lang: language,
    });
    // Tells offerSave how the save of a drag ended. It is reset with each drag, so that an earlier
    // refusal doesn't count against a new one. undo can restore the former order by sorting again,
    // because sendOrder changes the basket and the order field after its request has succeeded,
    // not before.
    let isRefused = false;
    const undo = () => {
      isRefused = true;
      if (!this.isDestroyed()) this.sortArticles();
    };
    const saveOrder = saveLatest(() => this.sendOrder(), undo);
    this.listenTo(cards, 'reorder', () => {
      isRefused = false;
      offerSave(
        this.el,
        saveOrder().then(() => !isRefused),
      );
    });
    this.showChildView('cards', cards);
    this.showNotes();
    this.showDisplayMode();
    // Of a failure the store tells the user; the documents go out all the same.
    if (this.isInstant()) this.loadDocuments().catch(() => {});
  }

  onSubmit() {
    if (this.mayLeave()) this.options.parentView?.triggerMethod('formSubmitted');
  }

  /** An article that is still being edited is saved or given up first. */
  mayLeave(): boolean {
    const editors = this.editors();
    // With two forms open, the first one alone makes itself known, but the answer stays false
    // until both are closed.
    editors[0]?.tellOpen();
    return editors.length === 0;
  }

  switchToListView() {
    // The trigger comes first: its handler in the display mode module flips the mode that
    // showDisplayMode then reads for the buttons.
    newsletterWizardChannel.trigger('articleList:switchToListView');
    this.showDisplayMode();
  }

  switchToCompactView() {
    newsletterWizardChannel.trigger('articleList:switchToCompactView');
    this.showDisplayMode();
  }

  private editors(): ArticleListItemEdit[] {
    const cards = this.getChildView('cards') as ArticleCards | undefined;
    // Before the first render there are no cards, which counts as no open form.
    return cards?.children.map((row) => row.editor()).filter((editor) => editor !== undefined) ?? [];
  }

  private isInstant(): boolean {
    return this.options.newsletterMode === Consts.NEWSLETTER_MODE_INSTANT;
  }

  private async loadDocuments(): Promise<void> {
    const { docList = [] } = this.options;
    const found = await this.whileAlive(
      mainChannel.request('store:capitalized-document:getCollection', {
        docList,
        includes: { rubriques: true },
        httpFetchMethod: 'POST',
        all: true,
      }),
    );
    // Follows docList and not the order of the answer, and leaves out what wasn't found: for 7, 3,
    // 9 without a document 3, the list is 7, 9.
    this.documents = docList.flatMap((id) => {
      const article = found.get(id);
      return article ? new BasketArticle({ article }) : [];
    });
    this.sortArticles();
  }

  private basket(): Basket | undefined {
    // A working copy is asked through its original. The newsletter's own basket goes before the
    // one from the options, which counts only if it can feed newsletters.
    const own = (this.model.originalModel ?? this.model).get('basket') as Basket | undefined;
    const { basket } = this.options;
    return own ?? (feedsNewsletters(basket) ? basket : undefined);
  }

  private sortArticles(): void {
    // The model takes the form's values first, as the order and the direction are read from it
    // below. A direction means nothing for a list arranged by hand, so its field is disabled then.
    this.model.set(this.order.getValue());
    const orderby = this.model.get(ORDER);
    this.order.getEditor(DIRECTION)?.setDisabled(orderby === BY_HAND);
    this.collection.set(
      inOrder(
        this.documents ?? this.basket()?.get('articles').models ?? [],
        orderby,
        this.model.get(DIRECTION),
      ),
    );
    // The same articles in another order are no change that the cards would follow.
    const spot = noteSpot(document.activeElement as HTMLElement | null);
    // Sorting can move the row that has the focus, and an element that is moved in the page loses
    // it. That is why the spot is noted before and the focus given back after.
    (this.getChildView('cards') as ArticleCards | undefined)?.sort();
    returnFocusTo(spot());
  }

  /** A list that was arranged by hand is sent that way. */
  private async sendOrder(): Promise<void> {
    const basket = this.basket()!;
    // A copy, because the collection may change while the request runs. If C, A, B was sent and B
    // is removed meanwhile, the basket gets C, A, and B doesn't come back.
    const sent = [...this.collection.models];
    const articleIds = sent.map(({ id }) => id!);
    await mainChannel.request('store:basket:orderArticles', { id: basket.id!, articleIds });
    const articles = basket.get('articles');
    // One may have been removed meanwhile.
    articles.set(sent.filter((article) => articles.get(article)));
    // The server has the new order by now, so the model is told even if this view is gone. The
    // form is touched only while the view lives.
    this.model.set(ORDER, BY_HAND);
    if (this.isDestroyed()) return;
    // Without this, the next sortArticles would copy the old order from the form over the one just
    // set in the model.
    this.order.setValue({ [ORDER]: BY_HAND });
    // The basket keeps its order, but a newsletter that isn't saved doesn't know that it is meant.
    if ((this.model.originalModel ?? this.model).isNew()) noteInput(this.el);
    this.order.getEditor(DIRECTION)?.setDisabled(true);
  }

  private showNotes(): void {
    const isEmpty = this.collection.length === 0;
    const advice = this.isInstant()
      ? [text('info-instant')]
      : [
          text(isBesideSchedule(this.model) ? 'info-scheduled' : 'info'),
          text(isEmpty ? 'info-tips-organize' : 'info-edit'),
          isEmpty && !this.basket() ? text('info-new', { name: this.model.get('name') }) : '',
        ];
    // Runs again with each update of the collection, so the advice, the warnings and the hidden
    // toolbar follow the number of articles.
    showMarkup(
      this.el.querySelector<HTMLElement>('.js-notes')!,
      html`${note(advice.join(' '))} ${this.drawWarnings()}`,
    );
    this.$('.newsletter-articles__toolbar').prop('hidden', isEmpty);
  }

  private warned(): BasketArticle[] {
    return this.collection.filter((article) => Boolean(article.get('warnings')?.length));
  }

  /** Why some articles have a warning, and the way to the first of them. */
  private drawWarnings() {
    const warned = this.warned();
    // Counts the articles per reason. If two articles have reason A and one of them also B, the
    // note lists "A (2) · B (1)" for 2 articles. A single reason goes without its number, as the
    // total already says it.
    const reasons = new Map<string, number>();
    for (const reason of warned.flatMap((article) => article.get('warnings') ?? []))
      reasons.set(reason, (reasons.get(reason) ?? 0) + 1);
    const list = [...reasons].map(([reason, count]) => (reasons.size > 1 ? `${reason} (${count})` : reason));
    return (
      reasons.size > 0 &&
      note(
        html`${text('warnings', { count: warned.length, reasons: list.join(' · ') })}
          <button type="button" data-action="warned">${text('warnings-first')}</button>`,
        'warning',
      )
    );
  }

  showFirstWarned(): void {
    // The rows stand in the order of the collection, so an index in one fits the other. The button
    // that leads here is drawn only when there was an article with a warning.
    const card = this.$('.js-cards li')[this.collection.indexOf(this.warned()[0]!)];
    card?.scrollIntoView({ block: 'center' });
    // preventScroll keeps the card in the centre, where the line before put it.
    card?.querySelector('button')?.focus({ preventScroll: true });
  }

  private showDisplayMode(): void {
    markPressed(this.el.querySelectorAll<HTMLElement>('.js-display'), isCompact() ? 'compact' : 'full');
  }
}
