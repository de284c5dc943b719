/*
 * Shows a topic or an entity's page: header, widgets in columns that can be rearranged, an empty
 * state, a drawer on the right, and the print run. Rendering leads to onDataReady, which splits
 * the topic's widgets into a collection per column and shows a sortable view for each. Those
 * columns hold the order on screen, the widgets' own places are numbered from them, and stored
 * keeps what the server has. A move changes the columns, then the places, and is then sent; a
 * refusal moves the widgets back to stored. Contents come through the controller, which several
 * pages may share.
 */
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import { changeChartKitTheme } from '@/corvex/components/charts/chart-kit-theme';
import EmptyStateView from '@/corvex/components/empty-view/empty-view.view';
import { Consts } from '@/consts';
import { buildStateActionMenu } from '@/corvex/helpers/actions/state-actions';
import { waitForWidgetsToBeLoaded } from '@/corvex/helpers/actions/waiting';
import EntityNewslettersButton from '@/corvex/components/entity/entity-newsletters/entity-newsletters-button.view';
import { displayContributeButton } from '@/corvex/helpers/helpers-contribute';
import { saveLatest } from '@/corvex/helpers/save-latest';
import { whileLoading } from '@/corvex/helpers/while-loading';
import type Dashboard from '@/corvex/models/dashboard.model';
import type WidgetDefinition from '@/corvex/models/widget/widget-definition.model';
import type Widget from '@/corvex/models/widget/widget.model';
import type { WidgetPosition } from '@/corvex/stores/dashboard.store';
import type { StoreRequest } from '@/corvex/stores/store-request';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { checkUserRight, checkWidgetRight } from '@/lib/helpers/helpers-rights';
import { html, noHtml } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View, type AnyModel, type AnyView, type Id, type ViewClass } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import { isScreenFromBreakpoint } from '@/lib/screen';
import { reasonOf } from '@/lib/server';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import DashboardController from './dashboard-viewer.controller';
import { gridColumns } from './layouts';
import SortableColumnView, { isDefinition } from './sortable-column.view';
import {
  placeOf,
  placeWidgets,
  positionsOf,
  splitWidgets,
  type WidgetColumn,
  type WidgetPlace,
} from './widget-columns';

export interface DashboardViewerOptions {
  /** Fetches the contents of the widgets; pages that are shown together share one. */
  controller?: DashboardController;
  /** Without title, follow button and menu. */
  hideHeader?: boolean;
  /** Nothing opens beside the page. */
  pageOnly?: boolean;
  /** On paper: a page of its own, or one of those of an entity, which then tells when it is drawn. */
  printPage?: 'dashboard' | 'entity';
  /** The presentation for phones, on any screen. */
  forceMobile?: boolean;
  /** The element that scrolls while a widget is dragged to its edge. */
  scrollContainer?: HTMLElement;
  /** What the button of an empty page does, in place of opening the catalogue. */
  openAddWidgetsCallback?(): void;
}

/** Which relation of an entity is to be added. */
interface RelationRequest {
  relatedEntity?: AnyModel;
  [option: string]: unknown;
}

const loadCatalogue = lazy(() => import('./widget-add-menu.view'));
const loadLayoutSelect = lazy(() => import('./dashboard-layout-select.view'));
const loadDialogs = lazy(() => import('@/corvex/helpers/model-dialogs'));
const loadExports = lazy(() => import('@/corvex/helpers/actions/exports'));
const loadRelationEditor = lazy(
  () => import('@/corvex/components/entity/entity-relation-editor/entity-relation-editor.view'),
);

function drawCompanies(topic: Dashboard) {
  const buttons = topic
    .get('companies')
    .map(
      (company) =>
        html`<button type="button" data-company="${company.id}">
          <i class="icon icon-building" aria-hidden="true"></i> ${company.get('name') as string}
        </button>`,
    );
  // Without companies this is false, not an empty group, and the template draws nothing for it.
  return (
    buttons.length > 0 &&
    html`<div class="dashboard-viewer__companies" role="group" aria-label="${t('harrowby:company.of-topic')}">
      ${buttons}
    </div>`
  );
}

/** A widget that was just added is there all the same: the general alert would have the user add it again. */
const tellUnsavedOrder: NonNullable<StoreRequest['error']> = (_topic, response, event) => {
  if (response.status === 401) return;
  event.preventDefault();
  uiChannel.trigger(
    'notice:error',
    `${t('harrowby:dashboard.order-not-saved')} ${reasonOf(response)}`.trim(),
  );
};

/** A topic, or a page of an entity, with its widgets in up to three columns. */
export default class DashboardViewerView extends View<DashboardViewerOptions, Dashboard | undefined> {
  /**
   * declare adds no field to the instance. A plain field could be reset to undefined once the base
   * constructor returns, wiping what preinitialize has set.
   */
  declare protected controller: DashboardController;
  declare protected printMode: boolean;
  declare private columns: WidgetColumn[];
  /** Where the server has the widgets. */
  declare private stored: WidgetPosition[];
  declare private savePositions: () => Promise<void>;

  preinitialize({ controller }: DashboardViewerOptions = {}) {
    this.controller = controller ?? new DashboardController();
    this.printMode = Boolean(mainChannel.request('states:isInPrintMode'));
    this.columns = [];
    this.stored = [];
    // sendPositions reads the columns when it runs, so moves made while a request is under way go
    // out together in the next one; a failed request leads to restorePositions.
    this.savePositions = saveLatest(
      () => this.sendPositions(),
      () => this.restorePositions(),
    );
  }

  className() {
    return 'dashboard-viewer';
  }

  regions() {
    return {
      newsletters: '.js-newsletters',
      contribute: '.js-dashboard-viewer-contribute',
      follow: '.js-follow',
      emptyView: '.js-empty',
      rightDrawer: '.js-right-drawer',
      col0: '.js-col-0',
      col1: '.js-col-1',
      col2: '.js-col-2',
    };
  }

  initialize() {
    const { controller } = this;
    this.listenTo(ventChannel, 'dashboard-viewer:refresh', this.render);
    this.listenTo(ventChannel, Events.ENTITY_TOGGLE_ADD_RELATION_VIEW, this.showRelationAddMenu);
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, () => {
      this.getData().catch(console.error);
    });
    // Some actions need room.
    this.listenTo(uiChannel, 'page:resized', () => {
      // Both tests are needed: without an id the template is empty, and without actions the header
      // with the menu's place may be missing.
      if (this.model?.id && this.hasActions()) this.displayActionMenu(this.model);
    });
    this.listenTo(controller, Events.TOGGLE_DRAG, (isDragging: boolean) => this.toggleEmptyView(!isDragging));
    // Asked for without a drop, a widget goes to the top of the first column.
    this.listenTo(controller, 'widget:add', (definition: WidgetDefinition) =>
      this.createWidget(definition, { col: 0, vord: 0 }),
    );
  }

  childViewEvents() {
    return { 'widget:drop': 'onDropWidget' };
  }

  events() {
    return { 'click [data-company]': 'onClickCompany' };
  }

  /**
   * Without an id the page stays blank until getData has found the topic. Otherwise areasNumber
   * decides how many column elements exist: 2 gives js-col-0 and js-col-1, and col2 has no
   * element, which is why renderRegions splits the widgets by the same number.
   */
  template() {
    const { model } = this;
    if (!model?.id) return noHtml;
    const { name, summary, areasNumber, areasDisposition } = model.attributes;
    return html`<div class="dashboard-viewer__page">
        ${
          !this.options.hideHeader &&
          html`<header class="dashboard-viewer__header">
            <div class="dashboard-viewer__titles">
              <h2 class="dashboard-viewer__title">${name}</h2>
              <p>${summary}</p>
              ${drawCompanies(model)}
            </div>
            <div class="dashboard-viewer__actions print-hide">
              <div class="js-newsletters"></div>
              <div class="js-dashboard-viewer-contribute"></div>
              <div class="js-follow phone-hide"></div>
              <div class="js-menu phone-hide"></div>
            </div>
          </header>`
        }
        <div class="js-empty"></div>
        <div
          class="dashboard-viewer__columns"
          style="--columns: ${gridColumns(areasNumber, areasDisposition)}"
        >
          ${[0, 1, 2].slice(0, areasNumber).map((index) => html`<div class="dashboard-viewer__column js-col-${index}"></div>`)}
        </div>
      </div>
      <aside class="dashboard-viewer__drawer print-hide js-right-drawer"></aside>`;
  }

  onRender() {
    if (this.model?.id) this.onDataReady(this.model);
  }

  onBeforeDestroy() {
    // A shared controller belongs to whoever passed it in, and other pages may still be waiting
    // for contents from it.
    if (!this.options.controller) this.controller.destroy();
  }

  /** A view that was made without a topic shows the one that the navigation has come to. */
  async getData(): Promise<void> {
    if (this.model?.id) return;
    const typeName = Consts.TYPE_DASHBOARD;
    const dashboard = (await mainChannel.request('states:fetchDataFromType', { typeName })) as
      Dashboard | undefined;
    // The user may have left during the request, and a destroyed view must not be drawn again.
    if (!dashboard?.id || this.isDestroyed()) return;
    this.model = dashboard;
    this.render();
  }

  /**
   * Runs after each drawing that has a topic. The folded state has to be on the widgets before
   * renderRegions makes their views.
   */
  onDataReady(model: Dashboard): void {
    const widgets = model.get('widgets');
    this.initCollapsedWidgets(model);
    if (this.printMode) void waitForWidgetsToBeLoaded(widgets, this.$el).then(() => this.finishPrint(model));
    // Drawing again would otherwise double the listeners, and one added widget would be handled
    // twice.
    this.stopListening(widgets);
    this.listenTo(widgets, 'add', this.onWidgetAdd);
    this.listenTo(widgets, 'remove', this.onWidgetRemove);
    // Triggered by an earlier view of this topic that was destroyed before its save was refused;
    // drawing again shows the places it put back.
    this.listenTo(widgets, 'changePosition', this.render);
    this.renderRegions(model);
    if (this.options.hideHeader) return;
    this.refreshNewsletterButton(model);
    displayContributeButton(this, 'contribute', model);
  }

  refreshNewsletterButton(model: Dashboard): void {
    if (model.get('newsletters').length > 0)
      this.showChildView('newsletters', new EntityNewslettersButton({ model }));
  }

  // The widgets

  renderRegions(model: Dashboard): void {
    const { forceMobile, scrollContainer } = this.options;
    const { controller } = this;
    const columnsNb = model.get('areasNumber');
    const graphTemplateName = changeChartKitTheme(model.get('graphTemplate'));
    this.columns = splitWidgets(model.get('widgets'), columnsNb);
    this.stored = positionsOf(this.columns);
    for (const [indexRegion, collection] of this.columns.entries()) {
      const column = new SortableColumnView({
        collection,
        indexRegion,
        columnsNb,
        scrollContainer,
        hostOptions: { controller, graphTemplateName, forceMobile },
      });
      this.showChildView(`col${indexRegion}`, column);
    }
    if (this.hasActions()) {
      this.displayFollowButton(model);
      this.displayActionMenu(model);
    }
    this.toggleEmptyView();
  }

  /** An empty page says so, except while something is dragged to it. */
  toggleEmptyView(isWanted = true): void {
    const { model } = this;
    if (!model?.id) return;
    this.el.classList.toggle('dashboard-viewer--dragging', !isWanted);
    const isEmpty = model.get('widgets').length === 0;
    if (!isEmpty || !isWanted) {
      this.getRegion('emptyView').empty();
      return;
    }
    const emptyView = new EmptyStateView({
      type: Consts.TYPE_DASHBOARD,
      buttonCallback: this.options.openAddWidgetsCallback ?? (() => this.showWidgetAddMenu()),
      hasRights: checkWidgetRight(Consts.RIGHT_ADD),
      hideButtonOnMobile: true,
    });
    this.showChildView('emptyView', emptyView);
  }

  onWidgetAdd(widget: Widget): void {
    if (this.columns.some((column) => column.get(widget))) return;
    const { col, vord } = placeOf(widget);
    // A widget whose column is gone, say the third on a page with two, goes into the first one.
    (this.columns[col] ?? this.columns[0])!.add(widget, { at: vord });
    this.toggleEmptyView();
  }

  onWidgetRemove(widget: Widget): void {
    for (const column of this.columns) column.remove(widget);
    // Closes the gap: after 01 has gone from 00 01 02, the widget 02 has place 1. Nothing is sent
    // for it; the next save carries the new numbers.
    this.numberWidgets();
    this.toggleEmptyView();
  }

  onDropWidget(model: Widget | WidgetDefinition, place: WidgetPlace): void {
    if (isDefinition(model)) this.createWidget(model as WidgetDefinition, place);
    else this.saveWidgetPosition(model as Widget, place);
  }

  /** Puts a widget somewhere else. What the server refuses to move goes back. */
  saveWidgetPosition(widget: Widget, place: WidgetPlace): void {
    this.moveWidget(widget, place);
    void this.saveArrangement();
  }

  createWidget(definition: WidgetDefinition, place: WidgetPlace): void {
    const { identifier, userid } = definition.attributes;
    const toNumber = (id?: Id) => Number.parseInt(String(id), 10);
    const creating = mainChannel.request('store:widget:create', {
      model: definition,
      data: { identifier, userId: toNumber(userid), area: toNumber(this.model!.id), ...place },
      collection: this.model!.get('widgets'),
      context: this,
      success: (widget) => {
        const show = () =>
          this.el.querySelector(`[data-id="${widget.id}"]`)?.scrollIntoView({ block: 'nearest' });
        // The order counts. noteStored needs the place that the server gave the new widget, and
        // saveArrangement overwrites it with the one on screen. Once saving is over, a place other
        // than the wanted one can mean that the widget was moved back, for instance from 0 to 1,
        // so it is scrolled to again.
        this.noteStored();
        const saving = this.saveArrangement();
        show();
        // Whoever doesn't see it any more would add it once more.
        void saving.then(() => placeOf(widget).vord !== place.vord && show());
      },
    });
    // Nothing was drawn before the answer, so a failure leaves nothing to undo.
    void whileLoading(creating).catch(() => {});
  }

  /** Until the others have made room for a new widget, the server has it beside the one that stands in its place. */
  private noteStored(): void {
    const widgets = this.model!.get('widgets');
    // Puts the known widgets back to their stored places while the new one keeps its own. With 00
    // 01 02 stored at 0 to 2 and a new one at 0, the split gives 00, new, 01, 02, numbered 0 to 3.
    // The caller must number the widgets from the columns again afterwards.
    placeWidgets(widgets, this.stored);
    this.stored = positionsOf(splitWidgets(widgets, this.columns.length));
  }

  /**
   * Moves a widget on screen, within its column or to another; numbering the places is left to the
   * caller. The widget must stand in a column, and the target column must be drawn.
   */
  private moveWidget(widget: Widget, to: WidgetPlace): void {
    const col = this.columns.findIndex((column) => column.get(widget));
    const from = { col, vord: this.columns[col]!.indexOf(widget) };
    const source = this.getChildView(`col${from.col}`) as SortableColumnView;
    const target = this.getChildView(`col${to.col}`) as SortableColumnView;
    const view = source.children.findByModel(widget)!;
    // Read before the move, since an element taken out of the document loses the focus.
    const hasFocus = view.el.contains(document.activeElement);
    if (source === target) {
      const { models } = source.collection;
      // The inner splice runs first, so to.vord counts places with the widget taken out: moving 00
      // from 0 to 2 in 00 01 02 gives 01 02, then 01 02 00. The array is changed directly, without
      // collection events, hence the call of sort to bring the views in line.
      models.splice(to.vord, 0, ...models.splice(from.vord, 1));
      source.sort();
    } else {
      // Detached first, as removing its widget from the collection would destroy the view; the
      // target column takes over the same one, with what is drawn in it.
      source.detachChildView(view);
      source.collection.remove(widget);
      target.takeWidget(view, to.vord);
    }
    if (hasFocus) view.el.querySelector<HTMLElement>('.widget__grip')?.focus();
  }

  /** Whoever comes back before it is saved finds the widgets where he put them. */
  private saveArrangement(): Promise<void> {
    // Done before sending, so that the places on the widgets match the screen even while the
    // answer is awaited.
    this.numberWidgets();
    return whileLoading(this.savePositions());
  }

  private async sendPositions(): Promise<void> {
    // Kept for stored, because the columns may change again before the answer comes. If the
    // request fails, the assignment after it isn't reached and stored keeps the older places.
    const data = positionsOf(this.columns);
    await mainChannel.request('store:dashboard:changeWidgetsPosition', {
      model: this.model,
      data,
      error: tellUnsavedOrder,
    });
    this.stored = data;
  }

  private numberWidgets(): void {
    placeWidgets(this.model!.get('widgets'), positionsOf(this.columns));
  }

  private restorePositions(): void {
    // No column is left to move anything in, so the places go straight to the widgets.
    if (this.isDestroyed()) {
      const widgets = this.model!.get('widgets');
      placeWidgets(widgets, this.stored);
      // The user may have come back to the page meanwhile.
      widgets.trigger('changePosition');
      return;
    }
    const focused = document.activeElement as HTMLElement | null;
    // Goes from the first place to the last, so a widget lands behind those already put right. If
    // 00 was moved from 00 01 to the end of the next column, giving 01 and 10 00, placing it at 0
    // again is enough, and the other moves change nothing. A widget removed meanwhile is in no
    // column and is skipped.
    for (const { widgetId, ...place } of this.stored) {
      const widget = this.columns.map((column) => column.get(widgetId)).find(Boolean);
      if (widget) this.moveWidget(widget, place);
    }
    this.numberWidgets();
    // Whatever is moved in the page loses it.
    if (this.el.contains(focused)) focused!.focus();
  }

  /** Folds the widgets that the reader keeps folded. */
  private initCollapsedWidgets(model: Dashboard): void {
    model.initCollapsedWidgetList();
    for (const widget of model.get('widgets')) {
      // No list, or no entry for the widget, means unfolded. Silent, because the views that show
      // it are made afterwards.
      widget.set({ collapsed: model.collapsedWidgetList?.[widget.id!] === true }, { silent: true });
    }
  }

  // The header

  onClickCompany({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement>): void {
    const type = Consts.TYPE_COMPANY;
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [type],
      ids: { [type]: currentTarget.dataset.company },
    });
  }

  displayFollowButton(model: Dashboard): void {
    this.showChildView('follow', new ButtonToggleView({ model }));
  }

  displayActionMenu(model: Dashboard): void {
    const menu = this.own(buildStateActionMenu(Consts.TYPE_DASHBOARD, model), 'menu');
    const place = document.createElement('div');
    // Called again on resizing: replaceChildren without arguments clears the old menu when there
    // is none to show.
    this.el.querySelector('.js-menu')!.replaceChildren(...(menu ? [place] : []));
    menu?.mount(place);
  }

  // Beside the page

  showWidgetAddMenu(): void {
    this.openCatalogue().catch(() => {
      // The store has told the user why.
    });
  }

  showLayoutSelect(): void {
    this.openLayoutSelect().catch(console.error);
  }

  /** Shows the catalogue, from which widgets are dragged into the page. */
  private async openCatalogue(): Promise<void> {
    // The code and the list are fetched side by side; the view may be gone by the time both are
    // there.
    const [Catalogue, collection] = await Promise.all([
      loadCatalogue(),
      mainChannel.request('store:widget:getWidgetList'),
    ]);
    const { controller } = this;
    if (!this.isDestroyed()) this.showRight(new Catalogue({ collection, controller }));
  }

  showRelationAddMenu(options: RelationRequest = {}): void {
    this.renderRelationAddMenu(options).catch(console.error);
  }

  hideRight(): void {
    this.getRegion('rightDrawer').empty();
  }

  private showRight(view: AnyView): void {
    // Noted before the new view takes the focus at the end, so that closing can give it back to
    // what opened the drawer.
    const findOpener = noteSpot(document.activeElement as HTMLElement | null);
    this.listenTo(view, 'close', () => {
      this.hideRight();
      returnFocusTo(findOpener(), { preventScroll: true });
    });
    // Below the md breakpoint, coverPage also lets going back close the drawer, by way of
    // InputGuard.leave, and what it returns is called when the view is destroyed.
    this.showChildView('rightDrawer', view);
    // There it lies over the page.
    if (!isScreenFromBreakpoint('md'))
      view.once('destroy', coverPage({ goBack: () => InputGuard.leave(view.el, () => this.hideRight()) }));
    view.el.querySelector<HTMLElement>('button, input')?.focus();
  }

  private async renderRelationAddMenu({ relatedEntity, ...options }: RelationRequest): Promise<void> {
    const isBare = this.options.pageOnly || this.printMode;
    if (isBare || !this.model?.id) return;
    // Checked before loading, so that whoever may not edit doesn't fetch the editor either.
    if (!checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT)) return;
    const Editor: ViewClass = await loadRelationEditor();
    if (!this.isDestroyed()) this.showRight(new Editor({ ...options, model: relatedEntity }));
  }

  private async openLayoutSelect(): Promise<void> {
    const [{ openDialog }, LayoutSelect] = await this.whileAlive(
      Promise.all([loadDialogs(), loadLayoutSelect()]),
    );
    openDialog({
      title: t('harrowby:dashboard.layout'),
      childView: new LayoutSelect({ model: this.model }),
      confirmButton: false,
      cancelLabel: t('main:dialog.close'),
    });
  }

  // On paper

  /** Opens the page once more, as it is printed. */
  print(): void {
    const path = mainChannel.request('controller:buildUrlForState', Consts.TYPE_DASHBOARD, this.model!.id);
    window.open(`#${path.slice(1)}/print`);
  }

  exportToWord(): void {
    loadExports()
      .then(({ wordExportDashboard }) => wordExportDashboard(this.model!))
      .catch(console.error);
  }

  private finishPrint(model: Dashboard): void {
    // Waiting for the widgets may outlast the view.
    if (this.isDestroyed()) return;
    // Comes before the export case: pages of an entity report themselves one by one, with viewId
    // to tell them apart, and marking the body for the first would announce the whole as drawn.
    // The event bubbles, so a listener further up hears it.
    if (this.options.printPage === 'entity' || model.isEntityArea()) {
      const detail = { id: model.id, viewId: this.cid };
      this.el.dispatchEvent(createCustomEvent(Events.DASHBOARD_RENDERED, detail, true));
    } else if (mainChannel.request('states:isInPdfExportMode')) {
      // The platform's export waits for it.
      document.body.classList.add('qiv-dashboard-rendered');
    } else {
      window.print();
      window.close();
    }
  }

  /**
   * renderRegions and the resize handler ask this first, as displayActionMenu expects the header's
   * markup to be there.
   */
  private hasActions(): boolean {
    const { forceMobile, hideHeader } = this.options;
    return !hideHeader && !this.printMode && !forceMobile;
  }
}
