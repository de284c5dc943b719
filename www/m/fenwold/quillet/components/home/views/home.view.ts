import App from '@/app';
import { Consts } from '@/consts';
import InboxArticles from '@/corvex/collections/inbox-articles.coll';
import WidgetDocumentsList from '@/corvex/collections/widget-documents-list.coll';
import ModalHost from '@/corvex/components/modal-generic/modal-host.behavior';
import type Dashboard from '@/corvex/models/dashboard.model';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Document from '@/corvex/models/documents/document.model';
import type Inbox from '@/corvex/models/inbox.model';
import type Widget from '@/corvex/models/widget/widget.model';
import { step } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { history, Model, View, type Collection, type Id, type PageableCollection } from '@/lib/mvc';
import { leavePage } from '@/lib/navigation/leaving';
import { leavePlace } from '@/lib/navigation/steps';
import { isPhoneApp } from '@/lib/phone-bridge';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { reasonOf } from '@/lib/server';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import { documentAddress, listAddress } from '@/fenwold/quillet/addresses';
import routes from '@/fenwold/quillet/constants/routes';
import { askDashboards } from '@/fenwold/quillet/dashboards';
import type {
  DisplayMode,
  ListFilters,
  ListPlace,
  Processed,
  Referrer,
  Selection,
} from '@/fenwold/quillet/notifications';
import { STATES } from '@/fenwold/quillet/triage';
import ArticleListView from '@/fenwold/quillet/components/article-list/article-list.view';
import type ArticleViewerView from '@/fenwold/quillet/components/article-viewer/article-viewer.view';
import type ArticleViewerNavbar from '@/fenwold/quillet/components/article-viewer/article-viewer-navbar.view';
import ArticleListFilters from '@/fenwold/quillet/components/filters/article-list-filters.view';
import ArticleListNavbar from '@/fenwold/quillet/components/navbar/article-list-navbar.view';
import Overlays from '@/fenwold/quillet/components/home/overlays.behavior';
import Panes from '@/fenwold/quillet/components/home/panes.behavior';
import Triage from '@/fenwold/quillet/components/home/triage.behavior';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import NoListView from './no-list.view';
import RetryView from './retry.view';

const loadSidebar = lazy(() => import('@/fenwold/quillet/components/sidebar/sidebar.view'));
const loadViewer = lazy(() => import('@/fenwold/quillet/components/article-viewer/article-viewer.view'));
const loadViewerNavbar = lazy(
  () => import('@/fenwold/quillet/components/article-viewer/article-viewer-navbar.view'),
);

/** A list that is about to open. */
interface Opening extends ListPlace {
  widget?: Widget;
  pages: PageableCollection<Document>;
}

interface ArticleOpening {
  termsToHighLight?: readonly string[];
  /** The reader chose it, and can go back from it. */
  isStep?: boolean;
}

const stateIn = (mode: DisplayMode, asked?: string | null) =>
  STATES[mode].find((state) => state === asked) ?? STATES[mode][0];

/** The whole screen of the news feed: it opens lists and documents, and keeps the address in step with them. */
export default class HomeLayout extends View {
  /** The list that is shown, for the views around it. */
  declare place: Model<ListPlace>;
  declare widget?: Widget;
  declare inbox?: Inbox;
  declare dashboards?: Collection<Dashboard>;
  /** Not set while a list is loading. */
  declare articleList?: ArticleListView;
  declare articleViewer?: ArticleViewerView;
  /** The list that was asked for last: answers for others are dropped. `wantedDocument` is the same for documents. */
  declare private wantedList?: ListFilters;
  declare private wantedDocument?: object;
  /** Whether the entry before this one in the browser's history is the list. */
  declare cameFromList: boolean;
  /** Each tells the list of a decision that the reader took while it was loading: the server's answer may lack it. */
  declare private decided: (() => void)[];

  preinitialize() {
    this.decided = [];
    this.place = new Model<ListPlace>({ displayMode: Consts.TYPE_DASHBOARD, contextIds: {}, state: '' });
    this.cameFromList = false;
  }

  get displayMode(): DisplayMode {
    return this.place.get('displayMode');
  }

  className() {
    return 'feed';
  }

  behaviors() {
    return { ModalHost, Panes, Triage, Overlays };
  }

  regions() {
    return {
      sidebarRegion: '.feed__sidebar',
      articleListNavbarRegion: '.js-list-navbar',
      filtersRegion: '.js-filters',
      articleListRegion: '.js-list',
      articleViewerNavbarRegion: '.js-viewer-navbar',
      articleViewerRegion: '.js-viewer',
      notificationRegion: '.feed__notification',
      modalRegion: '.js-modal',
    };
  }

  template() {
    const loader = waitingBar({ class: 'feed__loader', label: t('main:dialog.wait'), hidden: true });
    return html`<aside class="feed__sidebar" aria-label="${t('quillet:sidebar.title')}" tabindex="-1"></aside>
      <div class="feed__scrim"></div>
      <main class="feed__panes">
        <section class="feed__pane feed__pane--list" data-pane="${routes.DOC_LIST}">
          <div class="js-list-navbar"></div>
          <div class="js-filters"></div>
          ${loader}
          <div class="feed__list js-list" tabindex="-1"></div>
        </section>
        <section class="feed__pane feed__pane--viewer" data-pane="${routes.DOCUMENT}">
          <div class="js-viewer-navbar"></div>
          ${loader}
          <div
            class="feed__viewer js-viewer"
            tabindex="-1"
            data-empty="${t('quillet:global.noDocument')}"
          ></div>
        </section>
      </main>
      <div class="feed__notification" role="status"></div>
      <div class="js-modal"></div>`;
  }

  initialize() {
    this.listenTo(uiChannel, 'page:resized', this.followWidth);
    this.listenTo(ventChannel, {
      [Events.ARTICLE_LIST_OPEN]: (filters: ListFilters) => void this.leaveForList(filters),
      [Events.ARTICLE_SELECT]: ({ article, referrer }: Selection) => this.selectArticle(article, referrer),
      [Events.ARTICLE_OPEN]: ({ article }: Selection) => this.showArticle(article.id!, article.getType()),
      // The viewer ends its editor before the list opens the next document: the reader would be asked about a saved text.
      [Events.ARTICLE_PROCESSED]: (processed: Processed) => {
        this.articleViewer?.onProcessed(processed);
        this.noteDecision(processed);
      },
      // On a phone the list has an entry of its own in the browser's history.
      [Events.ARTICLE_CLOSE]: () =>
        this.leaveArticle(() => (App.isMobileSize() ? this.hideArticle() : this.closeArticle())),
      [Events.ARTICLE_HIDE]: () => this.leaveArticle(() => this.hideArticle()),
      [Events.DOCUMENT_CLICKED]: this.onDocumentClicked,
    });
  }

  onAttach() {
    this.startApp();
  }

  startApp(): void {
    this.showArticleListNavbar();
    // Without an answer, only the count of the inbox is missing.
    this.fetchInbox().catch(() => {});
  }

  /** The counts change with what others recommend, so they are read again whenever the inbox opens. */
  async fetchInbox(): Promise<Inbox> {
    const inbox = await mainChannel.request('store:inbox:getModel', {
      error: (_inbox, _response, event) => event.preventDefault(),
    });
    this.inbox = inbox;
    this.triggerMethod('inbox', inbox);
    return inbox;
  }

  // Side menu

  /** Builds the side menu when it first comes into sight. From then on it follows its models. */
  async showSidebar(): Promise<void> {
    const region = this.getRegion('sidebarRegion');
    // After a change, this has the store read the counts of all lists again: they share documents.
    if (region.hasView()) {
      await askDashboards();
      return;
    }
    const [SideBarView, user, collection, inbox] = await Promise.all([
      loadSidebar(),
      mainChannel.request('store:user:getCurrent'),
      askDashboards(),
      this.inbox ?? this.fetchInbox().catch(() => undefined),
    ]);
    if (!region.hasView()) region.show(new SideBarView({ user, inbox, collection, place: this.place }));
  }

  // Lists

  /** With `fromAddress`, the address has changed already: if the reader stays, `presentArticle` writes his own again. */
  private async leaveForList(filters: ListFilters): Promise<void> {
    const { fromAddress } = filters;
    const question = fromAddress ? leavePlace() : mainChannel.request('states:confirmLeaving');
    if (!question || (await question)) return this.openList(filters);
    if (fromAddress && this.articleViewer) this.presentArticle(this.articleViewer.model, true);
  }

  private async openList(filters: ListFilters): Promise<void> {
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    this.triggerMethod('toggle:article:viewer', false);
    this.cameFromList = false;
    // Going back and forth within a list keeps the reader's place in it.
    if (filters.fromAddress && this.isShown(filters)) return this.returnToList(filters);

    this.wantedList = filters;
    this.articleList = undefined;
    this.decided = [];
    this.emptyViewer();
    this.getRegion('articleListRegion').empty();
    ventChannel.trigger(Events.SHOW_LOADER, routes.DOC_LIST);
    try {
      if (filters.id === Consts.INBOX) await this.showInboxArticleListByFilters(filters);
      else await this.showArticleListByFilters(filters);
    } catch (problem) {
      if (this.wantedList !== filters) return;
      const retry = () => void this.openList(filters);
      this.showChildView('articleListRegion', new RetryView({ retry, reason: reasonOf(problem) }));
    }
    if (this.wantedList === filters) ventChannel.trigger(Events.HIDE_LOADER, routes.DOC_LIST);
  }

  private returnToList(filters: ListFilters): void {
    const isInSight = this.articleViewer && !filters.articleToDisplay && !App.isMobileSize();
    this.showFirstArticle(filters);
    // Since the phone was turned, the list stands beside its document: its own entry in the history is passed over.
    if (!isInSight) return;
    if (isPhoneApp()) ventChannel.trigger(Events.STATES_GO_BACK);
    else window.history.back();
  }

  private isShown({ id, widgetId, state }: ListFilters): boolean {
    const displayMode = id === Consts.INBOX ? Consts.TYPE_BASKET : Consts.TYPE_DASHBOARD;
    const contextIds = { [Consts.TYPE_DASHBOARD]: id, [Consts.TYPE_WIDGET]: widgetId };
    const asked = listAddress({ displayMode, contextIds, state: stateIn(displayMode, state) });
    return this.articleList !== undefined && asked === listAddress(this.place.attributes);
  }

  async showArticleListByFilters(filters: ListFilters): Promise<void> {
    const dashboard = await this.findDashboard(filters.id);
    if (this.wantedList !== filters) return;
    const widgets = dashboard?.get('widgets');
    const asked = filters.widget ?? filters.widgetId;
    const widget = (asked && widgets?.get(typeof asked === 'object' ? asked.id! : asked)) || widgets?.first();
    if (!dashboard || !widget) return this.displayEmptyView();
    await this.showList(filters, {
      displayMode: Consts.TYPE_DASHBOARD,
      contextIds: { [Consts.TYPE_WIDGET]: widget.id, [Consts.TYPE_DASHBOARD]: dashboard.id },
      state: stateIn(Consts.TYPE_DASHBOARD, filters.state),
      widget,
      pages: new WidgetDocumentsList([], { widget }),
    });
  }

  async showInboxArticleListByFilters(filters: ListFilters): Promise<void> {
    this.fetchInbox().catch(() => {});
    await this.showList(filters, {
      displayMode: Consts.TYPE_BASKET,
      contextIds: { [Consts.TYPE_BASKET]: Consts.INBOX },
      state: stateIn(Consts.TYPE_BASKET, filters.state),
      pages: new InboxArticles([], { action: 'getDocList', mode: 'infinite' }),
    });
  }

  private async findDashboard(asked?: Id | null): Promise<Dashboard | undefined> {
    const dashboards = (this.dashboards ??= await step(askDashboards));
    if (asked && !Number.isNaN(Number.parseInt(String(asked), 10))) {
      const found =
        dashboards.get(asked) ??
        (await step((quiet) =>
          mainChannel.request('store:dashboard:getItem', { ...quiet, id: asked, withWidgets: true }),
        ));
      if (found.get('widgets').length > 0) return found;
    }
    // A dashboard without lists is replaced by the first one that has some.
    const id = this.getFirstCompatibleWidgetId(dashboards);
    return id === undefined ? undefined : dashboards.get(id);
  }

  /** The id of the dashboard, not of its widget, that opens when none is asked for. */
  getFirstCompatibleWidgetId(dashboards: Collection<Dashboard>): Id | undefined {
    return dashboards.find((dashboard) => dashboard.get('widgets').length > 0)?.id;
  }

  private async showList(filters: ListFilters, { widget, pages, ...place }: Opening): Promise<void> {
    this.widget = widget;
    // Choosing the list that shows only reads it again.
    const isStep = !filters.fromAddress && listAddress(place) !== listAddress(this.place.attributes);
    this.place.set(place);
    this.showArticleListNavbar();
    this.showArticleListFilterButtons();
    if (!filters.articleToDisplay) this.updateArticleListURL(isStep);
    const firstPage = pages.getFirstPage({ quiet: true, state: { filter_state: place.state } });
    // On a wide screen a document opens beside the list at once.
    if (!App.isMobileSize()) this.preloadViewer();
    await firstPage;
    if (this.wantedList !== filters) return;
    this.articleList = this.showChildView(
      'articleListRegion',
      new ArticleListView({
        collection: pages,
        contextIds: place.contextIds,
        docListDisplayMode: place.displayMode,
        listedState: place.state,
        prepareDecision: (model, decision) => {
          const viewer = this.articleViewer;
          return viewer?.model === model ? viewer.prepareDecision(decision) : undefined;
        },
        emptyViewLabel: `quillet:articleList.empty.${place.state}`,
      }),
    );
    this.listenTo(this.articleList, 'put:back', (article: Document) => {
      if (article === this.articleViewer?.model) this.stayWithArticle();
    });
    this.articleList.listenTo(pages, 'change:status', (document: Document) => {
      if (document.isDeleted()) this.triggerMethod('article:trashed', document);
    });
    this.showFirstArticle(filters);
    for (const tell of this.decided) tell();
    this.runLater(() => this.preloadViewer(), 500);
  }

  /** The bar above a document has more or less room when the window changes or a phone is turned. */
  private followWidth(): void {
    this.articleViewer?.setNarrow(!isScreenFromBreakpoint('md'));
  }

  displayEmptyView(): void {
    this.widget = undefined;
    this.place.set({ displayMode: Consts.TYPE_DASHBOARD, contextIds: {}, state: '' });
    this.showArticleListNavbar();
    this.getRegion('filtersRegion').empty();
    const view = this.showChildView('articleListRegion', new NoListView());
    if (this.inbox) view.followInbox(this.inbox);
    view.listenTo(this, 'inbox', view.followInbox);
  }

  showArticleListNavbar(): void {
    const dashboard = this.widget?.get('dashboard')?.get('name');
    const center =
      this.displayMode === Consts.TYPE_BASKET ? t('quillet:global.inbox') : this.widget?.get('name');
    const model = new Model({ center: center ?? t('quillet:global.app-name') });
    const navbar = this.showChildView('articleListNavbarRegion', new ArticleListNavbar({ model, dashboard }));
    if (this.inbox) navbar.followInbox(this.inbox);
    navbar.listenTo(this, 'inbox', navbar.followInbox);
    mainChannel.trigger('controller:setPageTitle', dashboard ?? center);
  }

  private noteDecision(processed: Processed): void {
    const { article } = processed;
    if (this.articleList || !(article instanceof CapitalizedDocument)) return;
    const { state, userState } = article.attributes;
    this.decided.push(() => {
      article.set({ state, userState });
      this.articleList?.onArticleProcessed(processed);
    });
  }

  /** Draws the filter buttons once. They follow `place` by themselves, so that the pressed one keeps the focus. */
  showArticleListFilterButtons(): void {
    const shown = this.getChildView('filtersRegion');
    if (!shown) this.showChildView('filtersRegion', new ArticleListFilters({ model: this.place }));
  }

  // Documents

  /** Shows the document that the address names; without one, on a wide screen, the one that was read last, or the first. */
  private showFirstArticle({ articleToDisplay }: ListFilters): void {
    if (articleToDisplay) this.showArticle(articleToDisplay.docId, articleToDisplay.docType);
    else if (App.isMobileSize()) this.closeArticle();
    else this.autoSelectArticle();
  }

  autoSelectArticle(): void {
    const documents = this.articleList?.collection;
    const article = documents?.find((document) => Boolean(document.get('selected'))) ?? documents?.first();
    const referrer = this.getReferrer(
      this.displayMode === Consts.TYPE_BASKET ? routes.INBOX : routes.DOC_LIST,
    );
    if (article) ventChannel.trigger(Events.ARTICLE_SELECT, { widgetId: this.widget?.id, article, referrer });
    else ventChannel.trigger(Events.ARTICLE_CLOSE, { referrer });
  }

  /** Opens a selected document. On a phone only an action in the viewer does so, and only while the viewer shows. */
  selectArticle(article: Document, referrer: Referrer): void {
    if (referrer.event === Events.ARTICLE_OPEN) return;
    if (App.isMobileSize() && (referrer.view !== routes.DOCUMENT || !this.articleViewer)) return;
    ventChannel.trigger(Events.ARTICLE_OPEN, { article, referrer });
  }

  private onDocumentClicked({
    model,
    termsToHighLight,
  }: {
    model: Document;
    termsToHighLight?: readonly string[];
  }) {
    this.showArticle(model.id!, model.getType(), { termsToHighLight, isStep: true });
  }

  showArticle(id: Id, type: string, opening: ArticleOpening = {}): void {
    const shown = this.articleViewer?.model;
    if (shown && String(shown.id) === String(id) && shown.getType() === type) {
      this.wantedDocument = undefined;
      this.presentArticle(shown, opening.isStep);
    } else this.leaveArticle(() => void this.loadArticle(id, type, opening));
  }

  /** If the user stays, `stayWithArticle` gives the document its buttons back, and its mark in the list. */
  private leaveArticle(go: () => void): void {
    leavePage(go, () => this.stayWithArticle());
  }

  private stayWithArticle(): void {
    if (!this.articleViewer) return;
    this.articleViewer.displayFooter();
    this.markArticle(this.articleViewer.model);
  }

  private async loadArticle(id: Id, type: string, opening: ArticleOpening): Promise<void> {
    const wanted = (this.wantedDocument = {});
    const shown = this.articleViewer;
    this.articleIsLoading(true);
    this.triggerMethod('toggle:article:viewer', true);
    const loaded = await Promise.all([
      mainChannel.request('store:document:getItem', {
        id,
        type,
        widget: this.place.get('contextIds')[Consts.TYPE_WIDGET] ?? undefined,
        context: Consts.TYPE_WIDGET,
        with_tags: true,
        withState: true,
        withRubrique: true,
      }),
      loadViewer(),
      loadViewerNavbar(),
    ]).catch(() => undefined);
    if (this.wantedDocument !== wanted) return;
    this.articleIsLoading(false);
    // The reader may have begun to write in the document that still shows.
    if (loaded) this.leaveArticle(() => this.openArticle(loaded, opening));
    // The document that still shows has been decided on, and its buttons are inactive.
    else if (shown && !opening.isStep) this.leaveArticle(() => this.closeArticle());
    // The store has told the reader why. On a phone, an empty viewer would have no way back to the list.
    else this.triggerMethod('toggle:article:viewer', false);
  }

  private openArticle(
    [model, Viewer, Navbar]: [Document, typeof ArticleViewerView, typeof ArticleViewerNavbar],
    { termsToHighLight, isStep }: ArticleOpening,
  ): void {
    const referrer = this.getReferrer(routes.DOCUMENT);
    const { displayMode: docListDisplayMode, articleList } = this;
    const region = this.getRegion('articleViewerRegion');
    const focused = this.articleViewer?.getFocusedAction();
    const viewer = (this.articleViewer = new Viewer({
      model,
      contextIds: this.place.get('contextIds'),
      collection: articleList?.collection,
      docListDisplayMode,
      termsToHighLight,
      doNotFetch: true,
      isNarrow: !isScreenFromBreakpoint('md'),
    }));
    region.show(viewer);
    region.el.scrollTop = 0;
    if (focused) viewer.focusAction(focused);
    if (!isStep) viewer.ignoreSecondTap();
    this.showChildView(
      'articleViewerNavbarRegion',
      new Navbar({ document: model, referrer, getMoreActions: () => viewer.getMoreActions() }),
    );
    this.presentArticle(model, isStep);
  }

  articleIsLoading(loading: boolean): void {
    if (loading) ventChannel.trigger(Events.SHOW_LOADER, routes.DOCUMENT);
    else ventChannel.trigger(Events.HIDE_LOADER, routes.DOCUMENT);
  }

  private presentArticle(article: Document, isStep = false): void {
    this.articleIsLoading(false);
    this.triggerMethod('toggle:article:viewer', true);
    if (isStep) this.cameFromList = history.getFragment() === listAddress(this.place.attributes);
    this.updateArticleViewerURL(article, isStep);
    this.markArticle(article);
    this.articleList?.scrollToActiveArticle();
  }

  /** Shows the list which document is open. */
  private markArticle(article: Document): void {
    const referrer = { ...this.getReferrer(routes.DOCUMENT), event: Events.ARTICLE_OPEN };
    ventChannel.trigger(Events.ARTICLE_SELECT, { widgetId: this.widget?.id, article, referrer });
  }

  closeArticle(): void {
    this.emptyViewer();
    this.triggerMethod('toggle:article:viewer', false);
    this.updateArticleListURL();
  }

  private hideArticle(): void {
    if (!this.cameFromList) return this.closeArticle();
    this.cameFromList = false;
    window.history.back();
  }

  private emptyViewer(): void {
    this.wantedDocument = this.articleViewer = undefined;
    this.getRegion('articleViewerRegion').empty();
    this.getRegion('articleViewerNavbarRegion').empty();
    this.articleIsLoading(false);
  }

  private preloadViewer(): void {
    loadViewer.preload();
    loadViewerNavbar.preload();
  }

  private getReferrer(view: string): Referrer {
    const { contextIds, state } = this.place.attributes;
    return { ...contextIds, state, view };
  }

  // Addresses

  updateArticleListURL(isStep = false): void {
    this.writeAddress(listAddress(this.place.attributes), isStep);
  }

  updateArticleViewerURL(document: Document, isStep = false): void {
    this.writeAddress(documentAddress(this.place.attributes, document), isStep);
  }

  /** Only a step of the reader's gets an entry in the browser's history. */
  private writeAddress(address: string, isStep = false): void {
    history.navigate(address, { replace: !isStep });
  }
}
