import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import type { MenuHandle } from '@/corvex/helpers/actions/menus';
import { buildStateActionMenu, buildStateIconAction } from '@/corvex/helpers/actions/state-actions';
import { waitForMultipleDomEvents } from '@/corvex/helpers/actions/waiting';
import type Dashboard from '@/corvex/models/dashboard.model';
import type { default as Entity, EntityType } from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { loadQivConfig } from '@/lib/helpers/helpers';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html, htmlText, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { hasModule, loadModule } from '@/lib/modules';
import type { AnyView, Collection, Id, MnObject, ViewClass } from '@/lib/mvc';
import type { StateConfig } from '@/lib/navigation/definitions';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import TabGroup, { type TabChange } from '@/ui/Tab/TabGroup.view';
import { ZELKBanner } from '@/ui/zelk/components/banner/ZELKBanner';
import EntityAvatar from '../entity-avatar/entity-avatar.view';
import type { RelationFormOptions } from '../entity-relation-editor/entity-relation-editor.view';
import EntityDrawerView from './entity-drawer.view';
import { displayHeader } from './entity-header';
import EntityViewerPrintView from './entity-viewer-print.view';
import HomeContent from './home-content.view';

export interface EntityViewerOptions {
  /** Loads the entity by its title, when there is no model. */
  entityName?: string;
  entityType?: EntityType;
  cfg?: StateConfig;
  termsToHighLight?: readonly string[];
  /** The viewer stands in the page of a component, beside other things. */
  componentContext?: boolean;
  /** The presentation for phones in every page. */
  forceMobile?: boolean;
  navigationCollection?: Collection;
  behavior?: 'mobile' | 'desktop';
}

interface ContributeHelper {
  displayContributeButton(parent: AnyView, region: string, area: Dashboard): void;
}

const NEWSLETTERS = 'corvex/components/entity/entity-newsletters/entity-newsletters.view';
const CONTRIBUTE = 'helpers-contribute';
const PAGE = 'harrowby/components/dashboard-viewer/dashboard-viewer.view';
const PAGE_CONTROLLER = 'harrowby/components/dashboard-viewer/dashboard-viewer.controller';

const HOME_TAB = 0;
/** How long a document to print waits for the widgets of its pages. */
const MAX_WAIT = 45_000;

/** Something that the knowledge base knows: what it is, and the pages about it. */
export default class EntityViewerComponent extends EntityDrawerView<EntityViewerOptions> {
  declare tabGroupUi?: TabGroup;
  declare selectedDashboard?: Dashboard;
  declare selectedDashboardId?: Id;
  declare area?: Dashboard;
  declare readonly behavior?: string;
  declare readonly printMode: boolean;
  declare readonly pdfExportMode: boolean;
  declare private isLoading: boolean;
  declare private opensComments: boolean;
  declare private menu?: MenuHandle;
  declare private highlighter?: DocumentHighlighterController;

  preinitialize(options: EntityViewerOptions = {}) {
    const printMode = Boolean(mainChannel.request('states:isInPrintMode'));
    const pdfExportMode = Boolean(mainChannel.request('states:isInPdfExportMode'));
    Object.assign(this, { printMode, pdfExportMode, behavior: options.behavior });
    this.isLoading = false;
    this.opensComments = options.cfg?.openCommentsAtStart ?? false;
  }

  className() {
    return 'entity-viewer';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return {
      avatar: '.entity-header .js-avatar',
      newsletters: '.js-newsletters',
      contribute: '.js-contribute',
      follow: '.js-follow',
      tabs: '.js-tabs',
      home: '.js-home',
      banner: '.js-banner',
      page: '.js-page',
    };
  }

  initialize({ entityName, entityType }: EntityViewerOptions = {}) {
    this.listenTo(ventChannel, {
      [Events.ENTITY_REFRESH_ENTITY_GRAPH]: this.render,
      [Events.ENTITY_TOGGLE_COMMENTS_VIEW]: this.toggleCommentsView,
      [Events.ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW]: () => this.toggleAddInformationsView(),
      [Events.ENTITY_TOGGLE_ADD_RELATION_VIEW]: (addRelation: RelationFormOptions) =>
        this.toggleAddInformationsView({ addRelation }),
      [Events.ENTITY_TOGGLE_ADD_NEWSLETTER_VIEW]: () =>
        this.toggleAddInformationsView({ openNewsletters: true }),
      [Events.ENTITY_REFRESH_ENTITY_SCORE]: this.refreshScore,
      [Events.ENTITY_REFRESH_ENTITY_DASHBOARDS]: this.refreshPages,
      [Events.ENTITY_REFRESH_NEWSLETTERS]: ({ area }: { area?: Dashboard } = {}) => {
        if (area) this.takeArea(area);
        else this.loadArea();
      },
      [Events.ENTITY_REFRESH_AREA]: this.loadArea,
    });
    this.answerRequests();
    if (this.model || !entityName) return;
    this.isLoading = true;
    // The store tells of a failure.
    void mainChannel.request('store:entity:getItemByName', { title: entityName }).done((entity) => {
      if (this.isDestroyed()) return;
      this.isLoading = false;
      this.model = entity;
      if (entityType) entity.set({ entityType });
      this.render();
    });
  }

  template() {
    if (this.isLoading || !this.model) return noHtml;
    const isPhone = this.isMobile();
    const canAdd = !isPhone && this.canAddWidget();
    const actions = html`<div class="entity-header__actions print-hide">
      ${
        this.canViewComments() &&
        html`<button
          zelk-btn
          flat
          icon="chat"
          label="${t('main:comments.comments-title')} (${this.model.get('commentCount') ?? 0})"
          on-click="toggleCommentsView"
        ></button>`
      }
      <div class="js-newsletters"></div>
      <div class="js-contribute"></div>
      ${
        canAdd &&
        html`<button
          zelk-btn
          flat
          icon="plus"
          label="${t('main:entity.actions.add')}"
          on-click="triggerToggleAddInformationsView"
        ></button>`
      }
      <div class="js-follow"></div>
      ${
        this.isMultipleColumns() &&
        html`<button
          zelk-btn
          flat
          round
          icon="resize-full"
          title="${t('main:entity.viewer.fullScreen')}"
          on-click="toggleFullScreen"
        ></button>`
      }
    </div>`;
    const menu = html`<span class="js-menu"></span>`;
    return html`<div class="entity-viewer__main">
        ${
          !this.printMode &&
          html`${displayHeader(this.model, { actions, below: menu })}
            <div class="js-tabs"></div>`
        }
        <div class="entity-viewer__body">
          <aside class="entity-viewer__side js-home"></aside>
          <div class="entity-viewer__column">
            <div class="js-banner"></div>
            <div class="js-page"></div>
          </div>
        </div>
      </div>
      <div zelk-layout-drawer side="right" width="400" bordered="true"></div>`;
  }

  /** After the widgets of the template: they would be made once more of those that the views below bring. */
  onUiReady() {
    const { model } = this;
    this.menu?.destroy();
    if (this.isLoading || !model) return;
    this.el.classList.toggle('entity-viewer--component', this.options.componentContext === true);
    if (this.printMode) {
      this.printPages().catch(console.error);
      return;
    }
    this.showActionMenu();
    this.showChildView('avatar', new EntityAvatar({ model }));
    if (!this.isMobile()) this.showHome('home');
    this.showTabs();
    ventChannel.trigger(Events.ENTITY_IS_RENDERED, { commentsView: this.commentsView });
    this.showCreationBanner();
    this.showFollowControl();
    this.showNewsletters().catch(console.error);
    this.loadArea();
    this.highlightTerms().catch(console.error);
  }

  onAttach() {
    if (!this.opensComments) return;
    this.opensComments = false;
    this.toggleCommentsView();
  }

  onBeforeDestroy() {
    this.menu?.destroy();
    this.highlighter?.destroy();
    super.onBeforeDestroy();
  }

  // How it is presented

  /** Beside other things there is only room for the entity itself. */
  isShortMode(): boolean {
    return this.options.componentContext === true;
  }

  isMultipleColumns(): boolean {
    return !this.isMobile() && !this.isShortMode() && this.behavior !== 'mobile';
  }

  canAddWidget(): boolean {
    return (
      !this.isShortMode() && this.canOpenDrawer() && checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT)
    );
  }

  toggleFullScreen(): void {
    const change = document.fullscreenElement ? document.exitFullscreen() : this.el.requestFullscreen();
    change.catch(console.error);
  }

  // The header

  private showActionMenu(): void {
    if (this.isMobile() || this.isShortMode()) return;
    this.menu = buildStateActionMenu(Consts.TYPE_ENTITY, this.model);
    this.menu?.mount(this.el.querySelector('.js-menu')!);
  }

  private showFollowControl(): void {
    const { model } = this;
    if (this.isMobile()) return;
    if (this.isMultipleColumns()) {
      const button = buildStateIconAction(model.getType() as TypeName, model);
      if (button) this.showChildView('follow', button);
      return;
    }
    const button = new ButtonToggleView({
      model,
      attributeName: 'isFollowed',
      onText: t('main:follow.actions.follow'),
      offText: t('main:follow.actions.unfollow'),
      followingText: t('main:follow.actions.following'),
    });
    button.on('click', () => model.toggleFollow());
    this.showChildView('follow', button);
  }

  /** A new entity has no page with anything on it. */
  private showCreationBanner(): void {
    const pages = this.pages();
    if (!this.canAddWidget() || pages.some((page) => page.get('widgets').length > 0)) return;
    const text = (key: string) => htmlText(`main:entity.viewer.flash.${key}`);
    const template = () => html`<p><b>${text('creation-title')}</b><br />${text('creation-message')}</p>`;
    this.showChildView('banner', new ZELKBanner({ template }));
  }

  private async showNewsletters(): Promise<void> {
    if (!hasModule(NEWSLETTERS)) return;
    const Newsletters = await loadModule<ViewClass>(NEWSLETTERS);
    if (!this.isDestroyed()) this.showChildView('newsletters', new Newsletters({ model: this.area }));
  }

  // The area, which carries the newsletters and the settings for contributions

  private loadArea(): void {
    const entityId = this.model?.id;
    if (!entityId) return;
    void mainChannel
      .request('store:dashboard:findOrCreateEntityArea', { entityId, createDashboardIfNotFound: false })
      .done((area) => {
        if (!this.isDestroyed() && entityId === this.model.id) this.takeArea(area);
      });
  }

  private takeArea(area: Dashboard): void {
    this.area = area;
    if (this.printMode) return;
    this.showNewsletters().catch(console.error);
    this.showContributeButton(area).catch(console.error);
  }

  private async showContributeButton(area: Dashboard): Promise<void> {
    if (!hasModule(CONTRIBUTE)) return;
    const { displayContributeButton } = await loadModule<ContributeHelper>(CONTRIBUTE);
    if (!this.isDestroyed()) displayContributeButton(this, 'contribute', area);
  }

  // The pages

  private pages(): Collection<Dashboard> {
    return this.model.get('dashboards');
  }

  private showTabs(): void {
    const tabs = this.pages().map((page) => ({ id: page.id!, name: page.get('name') }));
    if (this.isMobile()) tabs.unshift({ id: HOME_TAB, name: t('main:entity.viewer.home') });
    const tabGroup = new TabGroup({
      template: () =>
        html`${tabs.map(({ id, name }) => html`<div md-tab md-tab-id="${id}" label="${name}"></div>`)}`,
      hideHeaderIfSingleTab: false,
      scrollable: true,
      selectedTabId: this.selectedDashboardId ?? null,
    });
    this.tabGroupUi = tabGroup;
    tabGroup.on('select:change', (_group: unknown, { new: tab }: TabChange) => {
      this.showPage(tab.id).catch(console.error);
    });
    this.showChildView('tabs', tabGroup);
    if (tabs.length === 0) this.toggleSide(true);
  }

  private async showPage(id: string): Promise<void> {
    if (id === String(HOME_TAB) && this.isMobile()) {
      this.selectedDashboard = undefined;
      this.selectedDashboardId = HOME_TAB;
      this.toggleSide(false);
      this.showHome('page');
      return;
    }
    const page = this.pages().get(id);
    if (!page) return;
    this.selectedDashboard = page;
    this.selectedDashboardId = page.id!;
    this.toggleSide(this.pages().indexOf(page) === 0 && !this.isMobile());
    this.getRegion('page').empty();
    const [PageView, options] = await this.preparePages();
    // Another tab may have been chosen in the meantime.
    if (!this.isDestroyed() && this.selectedDashboard === page) {
      this.showChildView('page', new PageView({ ...options, model: page }));
    }
  }

  private async preparePages(): Promise<[ViewClass, object]> {
    this.dashboardController ??= loadModule<new () => MnObject>(PAGE_CONTROLLER).then(
      (Controller) => new Controller(),
    );
    const [PageView, controller] = await Promise.all([loadModule<ViewClass>(PAGE), this.dashboardController]);
    const options = {
      hideHeader: true,
      pageOnly: true,
      scrollContainer: this.el.querySelector('.entity-viewer__column'),
      parent: this,
      controller,
      forceMobile: this.options.forceMobile ?? false,
      ...(this.canOpenDrawer() && {
        openAddWidgetsCallback: () => this.triggerToggleAddInformationsView({ openAddWidgets: true }),
      }),
    };
    return [PageView, options];
  }

  private showHome(region: 'home' | 'page'): void {
    this.showChildView(region, new HomeContent({ model: this.model, entityViewer: this }));
  }

  private toggleSide(isShown: boolean): void {
    this.el.querySelector<HTMLElement>('.entity-viewer__side')!.hidden = !isShown;
  }

  private refreshPages({ model }: { model?: Entity } = {}): void {
    if (!model || model.id !== this.model?.id || this.isLoading) return;
    const pages = this.pages();
    if (model !== this.model) pages.set(model.get('dashboards').models);
    pages.sort();
    if (!this.printMode) this.showTabs();
  }

  private refreshScore({ model }: { model?: Entity } = {}): void {
    if (!model || model.id !== this.model?.id) return;
    void mainChannel.request('store:entity:calculate-score', {
      model: this.model,
      context: this,
      useCache: false,
    });
  }

  /** What belongs to the entity's screen asks for it here; the latest viewer answers. */
  private answerRequests(): void {
    ventChannel
      .reply(Events.ENTITY_GET_SELECTED_DASHBOARD, () => this.selectedDashboard)
      .reply(Events.ENTITY_GET_SELECTED_ENTITY, () => this.model)
      .reply(Events.ENTITY_GET_COMMENTS_VIEW, () => this.prepareComments());
  }

  // Found words

  private async highlightTerms(): Promise<void> {
    const { cfg, termsToHighLight } = this.options;
    const terms =
      termsToHighLight ?? cfg?.termsToHighLight ?? cfg?.highlights ?? this.model.get('termsToHighLight');
    if (!terms?.length) return;
    if (!Object.keys(App.qivConfig).length) App.qivConfig = await loadQivConfig();
    if (this.isDestroyed()) return;
    this.highlighter?.destroy();
    this.highlighter = new DocumentHighlighterController({ searchTerms: [...new Set([terms].flat())] });
    this.highlighter.initHighlight({
      textContainer: this.$('.js-title, .js-post-it, .entity-home__summary'),
    });
  }

  // On paper

  /** Opens the page once more, as it is printed. */
  print(): void {
    const path = mainChannel.request('controller:buildUrlForState', Consts.TYPE_ENTITY, this.model.id);
    window.open(`#${path.slice(1)}/print`);
  }

  private async printPages(): Promise<void> {
    const { model } = this;
    const collection = this.pages();
    this.toggleSide(false);
    const [pageView, pageOptions] = await this.preparePages();
    if (this.isDestroyed()) return;
    const rendered = waitForMultipleDomEvents({
      $element: this.$el,
      eventName: Events.DASHBOARD_RENDERED,
      eventCount: collection.length,
      idKey: 'viewId',
      maxWait: MAX_WAIT,
    });
    this.showChildView('page', new EntityViewerPrintView({ model, collection, pageView, pageOptions }));
    await rendered;
    if (this.isDestroyed()) return;
    if (this.pdfExportMode) {
      // The platform's export waits for it.
      document.body.classList.add('qiv-entity-rendered');
    } else {
      window.print();
      window.close();
    }
  }
}

declare module '@/message-channels' {
  interface VentRequests {
    /** The page that the reader has before him. */
    [Events.ENTITY_GET_SELECTED_DASHBOARD](): Dashboard | undefined;
    [Events.ENTITY_GET_SELECTED_ENTITY](): Entity | undefined;
    [Events.ENTITY_GET_COMMENTS_VIEW](): Promise<AnyView>;
  }
}

declare module '@/events' {
  interface EventPayloads {
    [Events.ENTITY_IS_RENDERED](drawn: { commentsView?: AnyView }): void;
    [Events.ENTITY_TOGGLE_COMMENTS_VIEW](): void;
    [Events.ENTITY_TOGGLE_ADD_INFORMATIONS_VIEW](): void;
    [Events.ENTITY_TOGGLE_ADD_RELATION_VIEW](options: RelationFormOptions): void;
    [Events.ENTITY_TOGGLE_ADD_NEWSLETTER_VIEW](): void;
    /** Something that counts for the score has changed. */
    [Events.ENTITY_REFRESH_ENTITY_SCORE](changed: { model?: Entity }): void;
    [Events.ENTITY_REFRESH_ENTITY_DASHBOARDS](changed: { model?: Entity }): void;
    [Events.ENTITY_REFRESH_NEWSLETTERS](saved?: { area?: Dashboard }): void;
    [Events.ENTITY_REFRESH_AREA](): void;
  }
}
