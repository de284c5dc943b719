import App from '@/app';
import type { TypeName } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import {
  CollectionView,
  PageableCollection,
  Region,
  type AnyModel,
  type AnyView,
  type Collection,
  type Id,
} from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';
import type { NavigationResult } from '@/lib/navigation/requests';
import { noteStep } from '@/lib/navigation/steps';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { mainChannel, ventChannel } from '@/message-channels';
import Pagination, { type PaginationOptions } from '@/ui/Pagination/Pagination.view';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';

export interface GenericListOptions<M extends AnyModel = AnyModel> {
  collection: Collection<M>;
  /** The pages that the upper bar turns, when they aren't those of the collection. */
  pageableCollection?: PageableCollection<M>;
  /** How the upper bar can order the list: attributes with their names. */
  topPaginatorOrderOptions?: Record<string, string>;
  displayPaginationButtons?: boolean;
  /** Opens the first element by itself where the screen has room for both. */
  selectFirstDocOnLoad?: boolean;
  /** The list stands in a page of components, which scrolls in its place. */
  componentContext?: boolean;
  /** Where the list belongs to: the ids of the states above it. */
  contextIds?: StateIds;
  /** Handed on to what is opened. */
  cfg?: StateConfig;
  termsToHighLight?: readonly string[];
  selectableItems?: boolean;
}

/** How near to its end, in pixels, a list asks for more. */
const END_MARGIN = 20;

/** What was opened by itself and hasn't arrived. Its failure leads back to its list, which may be built anew. */
let awaited: AnyModel | undefined;

const isPaged = (list: unknown): list is PageableCollection => list instanceof PageableCollection;

/**
 * A scrolling list of the server's objects. It turns its pages by bars above and below or, when its collection is an
 * "infinite" one, asks for the next page as the reader comes near the end. A subclass names its items' view and tells
 * how one is opened.
 */
export default abstract class GenericListView<
  O extends object = object,
  M extends AnyModel = AnyModel,
  V extends AnyView = AnyView,
> extends CollectionView<O & GenericListOptions<M>, AnyModel, Collection<M>, V> {
  declare displayPaginationButtons: boolean;
  declare selectFirstDocOnLoad: boolean;
  declare doNotShowTotalInPaginator: boolean;
  declare infiniteScroll: boolean;
  /** Fetches the pages of an endless list, whose `collection` holds all that has come. */
  declare partialCollection?: PageableCollection<M>;
  declare getDataInProgress: boolean;
  declare private pagers: Region[];
  declare private hasOpenedFirst: boolean;

  preinitialize(options: O & GenericListOptions<M>) {
    this.displayPaginationButtons = options.displayPaginationButtons ?? false;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? false;
    this.doNotShowTotalInPaginator = false;
    this.infiniteScroll = false;
    this.getDataInProgress = false;
    this.pagers = [];
    this.hasOpenedFirst = false;
  }

  initialize(_options?: O & GenericListOptions<M>) {
    const { collection } = this;
    if (collection instanceof PageableCollection && collection.mode === 'infinite') {
      this.infiniteScroll = true;
      this.partialCollection = collection;
      this.collection = collection.fullCollection!;
    }
    this.listenTo(this.collection, 'add', this.hideLoader);
    this.listenTo(this.collection, 'update reset', () => {
      if (this.isAttached()) this.drawPaginationButtons();
    });
    this.listenTo(ventChannel, Events.META_SEARCH_AFTER_SEARCH, this.selectFirstElementOnList);
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, (result?: NavigationResult) => {
      if (!result) return;
      const hasFailed = awaited !== undefined && awaited === this.firstToOpen();
      awaited = undefined;
      if (hasFailed) this.hasOpenedFirst = true;
      // Beside a search, the address doesn't tell which one it is.
      if (this.itemTypes().includes(result.type)) noteStep({ opened: result.currentContext.node.entityId });
      else if (!this.hasOpenedFirst) this.selectFirstElementOnList();
    });
  }

  /** The kinds of element that the list opens. */
  abstract itemTypes(): readonly TypeName[];

  abstract openElement(model: M): void;

  events() {
    return { scroll: 'checkScroll' };
  }

  childViewContainer() {
    return '.js-list-container';
  }

  template(): unknown {
    return html`<div class="${this.childViewContainer().slice(1)} generic-list__items"></div>
      <div
        class="loader generic-list__loader hidden"
        role="progressbar"
        aria-label="${t('main:articleList.loading')}"
      >
        ${waitingBar()}
      </div>
      <p class="list-end generic-list__end hidden">${t('main:articleList.listEnd')}</p>`;
  }

  onBeforeRender() {
    this.removePagers();
  }

  onDomRefresh() {
    this.drawPaginationButtons();
    this.fillPane();
  }

  onBeforeDestroy() {
    this.removePagers();
  }

  /** Asks for the next page when the end is near. The browser calls it on scrolling, a screen after removing items. */
  checkScroll(): void {
    const { el, partialCollection } = this;
    const isAtEnd = el.scrollTop + el.clientHeight + END_MARGIN > el.scrollHeight;
    if (!this.infiniteScroll || !partialCollection || !isAtEnd || this.getDataInProgress) return;
    if (!partialCollection.hasNextPage()) {
      this.showListEnd();
      return;
    }
    this.getDataInProgress = true;
    this.showLoader();
    partialCollection
      .getNextPage({ type: partialCollection.options.httpFetchMethod ?? 'GET' })
      .always(() => {
        this.getDataInProgress = false;
        this.hideLoader();
      })
      .done(() => this.fillPane());
  }

  showLoader(): void {
    this.toggle('.loader', true);
  }

  hideLoader(): void {
    this.toggle('.loader', false);
  }

  showListEnd(): void {
    this.toggle('.list-end', true);
  }

  hideListEnd(): void {
    this.toggle('.list-end', false);
  }

  /** Shows the bars around a list that has something to turn, if it wants them. */
  drawPaginationButtons(): void {
    if (!this.displayPaginationButtons || this.collection.isEmpty() || this.pagers.length) return;
    const { componentContext, pageableCollection, topPaginatorOrderOptions = {} } = this.options;
    const collection = this.partialCollection ?? this.collection;
    if (!isPaged(collection)) return;
    const common = { doNotShowTotal: this.doNotShowTotalInPaginator, componentContext };
    const top = this.addPager('beforebegin', {
      ...common,
      collection: isPaged(pageableCollection) ? pageableCollection : collection,
      displayNavigation: !App.isMobileSize(),
      orderOptions: topPaginatorOrderOptions,
      afterGettingPage: () => this.selectFirstElementOnList(),
    });
    this.addPager('afterend', {
      ...common,
      collection,
      afterGettingPage: () => {
        this.selectFirstElementOnList();
        top.scrollIntoView({ block: 'nearest' });
      },
    });
  }

  /** The one that was open before a reload, or before the user came back. */
  private firstToOpen(): M | undefined {
    const { opened } = (window.history.state ?? {}) as { opened?: Id };
    return (opened && this.collection.get(opened)) || this.collection.first();
  }

  /** Opens the first element, if the list is to do so and the screen shows both. */
  selectFirstElementOnList(): void {
    const first = this.firstToOpen();
    if (!this.selectFirstDocOnLoad || !first || this.screenSizeIsSmallerThanStateBreakpoint()) return;
    // Nobody has asked for it: what is being written beside the list stays.
    if (mainChannel.request('states:holdsInput')) return;
    this.hasOpenedFirst = true;
    awaited = first;
    if (this.itemTypes().includes(first.get('type') as TypeName)) this.openElement(first);
    else console.error(`Unknown model ${String(first.get('type'))} for selectFirstElementOnList event`);
  }

  /** Whether an element that opens takes the list's place. */
  screenSizeIsSmallerThanStateBreakpoint(): boolean {
    const current = mainChannel.request('states:getCurrentContext');
    // One of its elements may stand beside it already.
    const isOpen = current && this.itemTypes().includes(current.type);
    const type = isOpen ? current.path.getParent()?.nodeDefinition.state.type : current?.type;
    const graph = mainChannel.request('states:getRoutingDefinitionGraph');
    const children = (type && graph[type]?.children) || [];
    const child = children.find(({ name }) => name === this.collection.first()?.get('type'));
    return !isScreenFromBreakpoint(child?.replaceBreakpoint ?? 'lg');
  }

  /** What doesn't fill its pane can't be scrolled. A list without a pane grows with its items, and stops at a window. */
  private fillPane(): void {
    const { clientHeight } = this.el;
    if (clientHeight > 0 && clientHeight <= window.innerHeight) this.checkScroll();
  }

  private addPager(position: InsertPosition, options: PaginationOptions): HTMLElement {
    const el = document.createElement('div');
    this.$container[0]!.insertAdjacentElement(position, el);
    const region = new Region({ el, replaceElement: true });
    const pager = new Pagination(options);
    region.show(pager);
    this.pagers.push(region);
    return pager.el;
  }

  private removePagers(): void {
    for (const pager of this.pagers) pager.destroy();
    this.pagers = [];
  }

  private toggle(part: string, isShown: boolean): void {
    this.el.querySelector(`:scope > ${part}`)?.classList.toggle('hidden', !isShown);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** New results of a search are shown. */
    [Events.META_SEARCH_AFTER_SEARCH](): void;
  }
}
