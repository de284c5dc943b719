import { Consts } from '@/consts';
import DocumentListGeneric from '@/corvex/components/generic-list/document-list/document-list-generic.view';
import type Document from '@/corvex/models/documents/document.model';
import { Events } from '@/events';
import { decodeText } from '@/lib/helpers-urls';
import { mainChannel, ventChannel } from '@/message-channels';
import routes from '@/fenwold/quillet/constants/routes';
import type { DisplayMode, Processed, Referrer } from '@/fenwold/quillet/notifications';
import { stateOf } from '@/fenwold/quillet/triage';
import ArticleView, { type FeedArticleOptions, type PrepareDecision } from './article.view';

const FADE_OUT = 800;

/** The documents of a widget or of the inbox in one state. A processed one leaves, and the next is chosen. */
export default class ArticleListView extends DocumentListGeneric<
  { docListDisplayMode?: DisplayMode; prepareDecision?: PrepareDecision; listedState?: string },
  ArticleView
> {
  /** Sorting would take every item out of the page and back in, from under a finger or the focus. */
  static sortWithCollection = false;

  /** Processed, but still in sight. */
  declare private leaving: Map<Document, Promise<void>>;
  /** Where those stood that have left. */
  declare private places: Map<Document, number>;
  /** The server's pages have moved up since the last one came. */
  declare private hasShifted: boolean;

  initialize() {
    super.initialize();
    this.leaving = new Map();
    this.places = new Map();
    this.hasShifted = false;
    this.listenTo(ventChannel, Events.ARTICLE_PROCESSED, this.onArticleProcessed);
    this.listenTo(this.collection, 'change:status', this.onStatusChange);
  }

  private get displayMode(): DisplayMode {
    return this.options.docListDisplayMode ?? Consts.TYPE_DASHBOARD;
  }

  className() {
    return `${super.className()} article-list document-list--skimmed`;
  }

  childView() {
    return ArticleView;
  }

  childViewOptions(document: Document): FeedArticleOptions {
    const { cfg, contextIds, prepareDecision, selectableItems } = this.options;
    const terms = (document.get('termsToHighLight') ?? [])
      .map((term) => decodeText(term.trim()))
      .filter(Boolean);
    return {
      collection: this.collection,
      contextIds,
      selectableItems,
      prepareDecision,
      termsToHighLight: terms.length > 0 ? terms : cfg?.highlights,
      docListDisplayMode: this.displayMode,
      displayMode: 'summary',
      displayDate:
        document.getType() === Consts.TYPE_INDEXED_DOCUMENT ? 'date_article' : 'date_capitalization',
      summaryMaxCharacters: Consts.ARTICLE_MAX_CHAR_SUMMARY,
    };
  }

  /** The page after the last one would skip as many documents as have left: the one where the list ends is asked for. */
  checkScroll(): void {
    const pages = this.partialCollection;
    if (this.hasShifted && !this.getDataInProgress && pages?.state.pageSize && pages.hasNextPage()) {
      pages.state.currentPage = Math.floor(this.getStaying().length / pages.state.pageSize);
      this.hasShifted = false;
    }
    super.checkScroll();
  }

  /** An empty list says so itself. */
  showListEnd(): void {
    if (this.collection.isEmpty()) this.hideListEnd();
    else super.showListEnd();
  }

  scrollToActiveArticle(): void {
    const article = this.el.querySelector('.feed-article.selected');
    if (!article) return;
    const [list, own] = [this.el.getBoundingClientRect(), article.getBoundingClientRect()];
    // What is in sight stays where the reader has it.
    if (own.bottom > list.top && own.top < list.bottom) return;
    this.el.scrollTop += own.top - list.top - (list.height - own.height) / 2;
  }

  onArticleProcessed({ article, collection, referrer }: Processed): void {
    const listed = referrer.originalIndexedDoc ?? article;
    const state = stateOf(article, this.displayMode);
    if (collection !== this.collection) return this.catchUp(article, referrer);
    referrer.event = Events.ARTICLE_PROCESSED;
    if (state === this.options.listedState && !this.getStaying().includes(listed)) {
      void this.putBack(article);
    } else if (state !== referrer.state) {
      this.places.set(article, this.getStaying().indexOf(listed));
      this.takeOut(listed, referrer);
    } else this.children.findByModel(listed)?.endAction();
  }

  /** The reader hasn't waited for his decision: this list was read before the server knew of it. */
  private catchUp(article: Document, referrer: Referrer): void {
    const listed = this.getStaying().find(
      (document) => document === article || document === referrer.originalIndexedDoc,
    );
    const belongs = stateOf(article, this.displayMode) === this.options.listedState;
    const isSamePlace = ([Consts.TYPE_WIDGET, Consts.TYPE_BASKET] as const).every(
      (type) => referrer[type] === this.options.contextIds?.[type],
    );
    if (!listed) return void (belongs && isSamePlace && this.putBack(article));
    // He may have opened it here once more: then the next one follows, as after any decision.
    const isLeft = !listed.get('selected');
    if (!belongs) this.takeOut(listed, { ...referrer, ...this.options.contextIds, isLeft });
  }

  /** Who stayed with a document has taken back what he had decided on it. */
  private async putBack(article: Document): Promise<void> {
    await this.leaving.get(article);
    const at = Math.min(Math.max(this.places.get(article) ?? 0, 0), this.collection.length);
    this.collection.add(article, { at, silent: true });
    this.addChildView(this.buildChildView(article, ArticleView, this.childViewOptions(article)), at);
    this.trigger('put:back', article);
  }

  /** The viewer can put a document into the trash. */
  private onStatusChange(document: Document): void {
    if (document.isDeleted()) this.takeOut(document, { ...this.options.contextIds, view: routes.DOCUMENT });
  }

  private takeOut(listed: Document, referrer: Referrer): void {
    const item = this.children.findByModel(listed);
    const staying = this.getStaying();
    const index = staying.indexOf(listed);
    const next = staying[index + 1] ?? staying[index - 1];
    if (item) this.leaving.set(listed, this.fadeOut(item));
    if (referrer.isLeft) return;
    if (!next) return void ventChannel.trigger(Events.ARTICLE_CLOSE, { referrer });
    if (item) this.children.findByModel(next)?.takeFocusFrom(item);
    // The reader has gone on to another one while the decision was on its way.
    if (staying.some((document) => document !== listed && document.get('selected'))) return;
    // He writes on in one that has left the list before.
    const isBesideOpen = referrer.view === routes.DOC_LIST && !listed.get('selected');
    if (isBesideOpen && mainChannel.request('states:holdsInput')) return;
    ventChannel.trigger(Events.ARTICLE_SELECT, {
      widgetId: referrer[Consts.TYPE_WIDGET],
      article: next,
      referrer,
    });
  }

  private async fadeOut(item: ArticleView): Promise<void> {
    const { el, model } = item;
    this.hasShifted = true;
    el.classList.add('feed-article--leaving');
    const duration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : FADE_OUT;
    const frames = { opacity: [1, 0], height: [`${el.offsetHeight}px`, '0px'] };
    const { finished } = el.animate(frames, {
      duration,
      easing: 'cubic-bezier(0.2, 0, 0, 1)',
      fill: 'forwards',
    });
    await this.whileAlive(Promise.allSettled([finished]));
    model.set({ selected: false });
    this.leaving.delete(model);
    // Told of a removal, the framework would attach all the others anew.
    this.collection.remove(model, { silent: true });
    this.removeChildView(item);
    this.checkScroll();
  }

  private getStaying(): Document[] {
    return this.collection.filter((document) => !this.leaving.has(document));
  }
}
