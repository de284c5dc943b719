import EmptyWidgetView from '@/corvex/components/empty-view/empty-widget.view';
import SortableItemView, { type SortableItemOptions } from '@/corvex/components/sortable/sortable-item.view';
import EmptyWidgetError from '@/corvex/components/widget/empty-widget.error';
import { Consts } from '@/consts';
import { createActionsBtnMenu } from '@/corvex/helpers/actions/menus';
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { colon } from '@/lib/helpers/formats';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyView, Id } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import InputGuard, { isHeldIn } from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type DashboardController from '@/fenwold/harrowby/components/dashboard-viewer/dashboard-viewer.controller';
import { getKind, isEmptyWidget } from './kind-views';
import { getWidgetActions, mayChangeWidgets } from './widget-menu';
import WidgetNoticeView from './widget-notice.view';

export interface WidgetHostOptions extends SortableItemOptions {
  /** Fetches the contents of all widgets of the page. */
  controller: DashboardController;
  /** The look of its charts. */
  graphTemplateName?: string;
  forceMobile?: boolean;
}

/** A content with a part that the header's filter button shows. */
interface Filterable extends AnyView {
  toggleFilters?(): void;
}

/** How long a content may draw that doesn't tell when it is done. */
const DRAWING_TIME = 15_000;
/** Its help has more words than a usual message. */
const TIME_TO_READ = 6000;

const button = (icon: string, label: string, action: string) =>
  html`<button zelk-btn round flat size="sm" icon="${icon}" on-click="${action}">
    <div zelk-tooltip>${t(label)}</div>
  </button>`;

/** What is done to a widget, with its name for those who can't see where the button stands. */
const labelOf = (action: 'move-widget' | 'fold-widget', name: string) =>
  `${t(`harrowby:dashboard.${action}`)}${colon()}${name}`;

/**
 * The frame of a widget: its title, what can be done with it, and whatever its kind shows. It tells the page when the
 * content is drawn.
 */
export default class WidgetView extends SortableItemView<WidgetHostOptions, Widget> {
  declare private printMode: boolean;
  /** Counts the contents that were asked for: only the last one is shown. */
  declare private build: number;
  /** Whether the page still waits to hear of the content. */
  declare private isAwaited: boolean;

  preinitialize() {
    this.printMode = Boolean(mainChannel.request('states:isInPrintMode'));
    this.build = 0;
    this.isAwaited = false;
  }

  tagName() {
    return 'section';
  }

  className() {
    const type = this.options.model!.get('type');
    return `widget ${type === Consts.WIDGET_TYPE_HTML ? type : ''}`.trim();
  }

  attributes() {
    return {
      'data-id': String(this.options.model!.id),
      'data-type': 'widget',
      'data-draggable-on': 'dashboard',
      'data-hint-class': '.widget-title',
    };
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { contentRegion: '.widget-container' };
  }

  modelEvents() {
    return {
      'change:name': 'updateTitle',
      'change:collapsed': 'onToggleCollapsed',
      refreshed: 'onRefreshed',
      configured: 'onConfigured',
    };
  }

  initialize() {
    if (!this.model.get('collapsed')) getKind(this.model).view.preload();
    this.listenTo(ventChannel, Events.WIDGET_DISPLAY_DOCUMENT_LIST, this.showDocuments);
    this.listenTo(ventChannel, Events.WIDGET_REFRESH_START, (id: Id) => {
      if (id === this.model.id) this.toggleDisabled(true);
    });
    this.listenTo(ventChannel, Events.WIDGET_REFRESH_DONE, (id: Id) => {
      if (id === this.model.id) this.toggleDisabled(false);
    });
    this.el.addEventListener(Events.VIEW_RENDERED, (event) => {
      event.stopPropagation();
      this.sayIsRendered();
    });
  }

  template() {
    const { id, name, reloadType, collapsed } = this.model.attributes;
    const { hasFilters, height } = getKind(this.model);
    const helpTooltip = this.getHelpTooltip();
    const canEdit = !this.printMode && !this.options.forceMobile && mayChangeWidgets();
    return html`<header class="widget__header" ${!this.headerShouldBeDisplayed() && html`hidden`}>
        ${
          canEdit &&
          html`<button
            type="button"
            class="widget__grip phone-hide print-hide"
            title="${t('harrowby:dashboard.move-widget')}"
            aria-label="${labelOf('move-widget', name)}"
          >
            <i class="icon icon-drag-handle"></i>
          </button>`
        }
        <h3 class="widget-title">${name}</h3>
        ${
          !this.printMode &&
          html`<div class="widget__actions">
            ${helpTooltip && html`<button zelk-btn round flat size="sm" icon="help-circled" aria-label="${helpTooltip}" on-click="onClickHelp"><div zelk-tooltip>${helpTooltip}</div></button>`}
            ${hasFilters && button('filter', 'harrowby:dashboard.filter-widget', 'onClickFilter')}
            ${Boolean(reloadType) && button('refresh', 'main:widget.reload', 'onClickReload')}
            <div class="js-more phone-hide"></div>
            <button
              type="button"
              class="widget__fold"
              aria-expanded="${String(!collapsed)}"
              aria-label="${labelOf('fold-widget', name)}"
            >
              <i class="icon icon-angle-up"></i>
            </button>
          </div>`
        }
      </header>
      <div class="widget__body" data-widgetid="${id}">
        <div class="widget-container" style="--height: ${height}px"></div>
      </div>`;
  }

  events() {
    return { 'click .widget__fold': 'onClickFold' };
  }

  onRender() {
    this.showCollapsed();
    if (!this.printMode) this.initActionsMenu();
  }

  onAttach() {
    // A widget that was moved to another column brings its content.
    if (!this.getRegion('contentRegion').hasView()) this.updateContent();
  }

  /** A widget without a name is its content alone, except for those who arrange it. */
  headerShouldBeDisplayed(): boolean {
    return Boolean(this.model.get('name')) || (!this.printMode && mayChangeWidgets());
  }

  getHelpTooltip(): string | undefined {
    const { help } = getKind(this.model);
    return help && t(help);
  }

  updateTitle(): void {
    const name = this.model.get('name');
    this.$('.widget-title').text(name);
    this.$('.widget__grip').attr('aria-label', labelOf('move-widget', name));
    this.$('.widget__fold').attr('aria-label', labelOf('fold-widget', name));
  }

  // The content

  updateContent(): void {
    if (this.model.get('collapsed')) this.dispatchRendered();
    else if (this.model.alreadyUpdated) this.buildContent().catch(console.error);
    else this.triggerUpdate();
  }

  /** The reader may have typed something in the content that is to be drawn anew. */
  onRefreshed(): void {
    void InputGuard.leave(this.el, () => {
      if (this.isDestroyed()) return;
      if (this.model.alreadyUpdated) this.buildContent().catch(console.error);
      else this.triggerUpdate();
    });
  }

  /** What the reader is writing in it stays, below the new title: he has saved, and isn't leaving. */
  onConfigured(): void {
    if (!isHeldIn(this.el)) this.onRefreshed();
  }

  triggerUpdate(): void {
    this.toggleDisabled(true);
    this.options.controller.registerWidgetForUpdate(
      this.model,
      () => this.onDataReady(),
      () => this.displayErrorContent(),
    );
  }

  onDataReady(): void {
    if (this.isDestroyed()) return;
    this.updateTitle();
    this.buildContent().catch(console.error);
  }

  async buildContent(): Promise<void> {
    const build = ++this.build;
    this.isAwaited = true;
    try {
      const content = await this.createContent();
      if (this.isDestroyed() || build !== this.build) {
        content.destroy();
        return;
      }
      this.toggleDisabled(false);
      this.showChildView('contentRegion', content);
      const tellsItself = 'sayIsReady' in content.constructor && content.constructor.sayIsReady;
      if (!tellsItself)
        this.runLater(() => build === this.build && this.sayIsRendered(), DRAWING_TIME, 'drawing');
    } catch (error) {
      if (this.isDestroyed() || build !== this.build) return;
      if (error instanceof EmptyWidgetError) {
        this.toggleDisabled(false);
        this.showChildView('contentRegion', new EmptyWidgetView({ model: this.model }));
      } else {
        console.error(error);
        this.displayErrorContent();
      }
    }
  }

  private async createContent(): Promise<AnyView> {
    const { model } = this;
    if (isEmptyWidget(model)) return new EmptyWidgetView({ model });
    const { view: loadView, getOptions } = getKind(model);
    const Content = await loadView();
    return new Content(getOptions?.(model, this.options.graphTemplateName) ?? { model });
  }

  displayErrorContent(): void {
    if (this.isDestroyed()) return;
    this.toggleDisabled(false);
    const notice = new WidgetNoticeView({
      text: t('harrowby:dashboard.widget-failed'),
      button: t('harrowby:dashboard.try-again'),
      onClick: () => this.triggerUpdate(),
    });
    this.showChildView('contentRegion', notice);
    this.dispatchRendered();
  }

  /** Shows that the content is being computed. */
  toggleDisabled(isDisabled: boolean): void {
    this.el.classList.toggle('widget--busy', isDisabled);
    this.el.setAttribute('aria-busy', String(isDisabled));
  }

  /** The first word of a content counts: it may draw itself again. */
  private sayIsRendered(): void {
    if (!this.isAwaited) return;
    this.isAwaited = false;
    this.dispatchRendered();
  }

  private dispatchRendered(): void {
    const detail = { id: this.model.id, viewId: this.cid };
    this.el.dispatchEvent(createCustomEvent(Events.WIDGET_RENDERED, detail, true));
  }

  // What can be done with it

  /** A finger can't call up what shows below the pointer. */
  onClickHelp() {
    SnackBarModule().open(this.getHelpTooltip()!, null, { duration: TIME_TO_READ });
  }

  onClickFilter() {
    (this.getChildView('contentRegion') as Filterable | undefined)?.toggleFilters?.();
  }

  onClickReload() {
    this.model.onClickRefresh();
  }

  onClickFold() {
    this.model.set('collapsed', !this.model.get('collapsed'));
  }

  onToggleCollapsed() {
    this.showCollapsed();
    if (!this.getRegion('contentRegion').hasView()) this.updateContent();
  }

  /** Leads to the documents behind what was pressed in a widget. */
  showDocuments({ widgetId, query, link }: { widgetId: Id; query: string; link: string }): void {
    if (String(widgetId) !== String(this.model.id)) return;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_DOC_LIST],
      ids: {},
      cfg: { contextId: widgetId, docListParams: link, highlights: [query] },
    });
  }

  private showCollapsed(): void {
    const isCollapsed = this.model.get('collapsed') === true;
    this.el.classList.toggle('widget--folded', isCollapsed);
    this.el.querySelector('.widget__fold')?.setAttribute('aria-expanded', String(!isCollapsed));
  }

  private initActionsMenu(): void {
    if (this.options.forceMobile) return;
    const menu = createActionsBtnMenu(getWidgetActions(this.model), { end: true });
    if (menu) this.own(menu, 'menu').mount(this.el.querySelector('.js-more')!);
  }
}

declare module '@/lib/navigation/definitions' {
  interface StateConfig {
    /** The terms to mark in the documents of a list. */
    highlights?: readonly string[];
  }
}
