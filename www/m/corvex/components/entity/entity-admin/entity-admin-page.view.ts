import { noteInPlace, pagingFields, readPaging, readPlace } from '@/corvex/helpers/classic-place';
import type Entity from '@/corvex/models/entity.model';
import type { EntityType } from '@/corvex/models/entity.model';
import '@/corvex/stores/entity.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Pagination from '@/ui/Pagination/Pagination.view';
import TabGroup, { type TabChange } from '@/ui/Tab/TabGroup.view';
import CustomFieldsView from './custom-fields.view';
import EntitiesView from './entities.view';
import { PAGE_SIZE } from './entity-page-base';
import RelationsView from './relations.view';
import { chosenOf, nodeIdOf, type ChosenNode } from './types-menu.view';

const TABS = { entities: EntitiesView, relations: RelationsView, 'custom-fields': CustomFieldsView };
type TabName = keyof typeof TABS;

/** Name the tab, the node of its tree and the search where the page's place is noted. */
const [TAB, NODE, QUERY] = ['tab', 'node', 'q'];
/** Another tab or type begins with its first page. */
const FIRST_PAGE = { sort: null, order: null, page: null, size: null };

/** The administration of the knowledge base: its entities, the types of their relations, and their custom fields. */
export default class EntityAdminPage extends View {
  declare _currentView?: TabName;
  /** The type that is chosen in the tree; empty for all. */
  declare _currentEntityTypeFilter?: EntityType | '';
  declare private tab: InstanceType<(typeof TABS)[TabName]>;

  className() {
    return 'entity-admin';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return {
      tabs: '.js-tabs',
      tree: '.js-tree',
      toolbar: '.js-toolbar',
      grid: '.js-grid',
      pager: '.js-pager',
    };
  }

  ui() {
    return {
      total: '.js-total',
      title: '.entity-admin__title',
      loader: '.js-loader',
      list: '.js-grid, .js-pager',
      failure: '.js-failure',
    };
  }

  events() {
    return { 'click .js-retry': 'fetchCollection' };
  }

  initialize() {
    this.listenTo(ventChannel, 'entities:count', this.showTotal);
  }

  template() {
    return html`<div class="entity-admin__side">
        <div class="js-tabs"></div>
        <div class="entity-admin__tree js-tree"></div>
      </div>
      <div class="entity-admin__main">
        <h2 class="entity-admin__title">${t('main:entity.admin.title')} <span class="js-total"></span></h2>
        <div class="js-toolbar"></div>
        <div class="entity-admin__table">
          <div class="entity-admin__grid js-grid"></div>
          <div class="js-pager"></div>
          <div class="entity-admin__failure js-failure" hidden>
            <p>${t('main:tree.error')}</p>
            <button zelk-btn flat color="primary" class="js-retry" label="${t('main:tree.retry')}"></button>
          </div>
          <div class="js-loader" zelk-inner-loading hidden><span zelk-spinner></span></div>
        </div>
      </div>`;
  }

  onUiReady() {
    const tabs = new TabGroup({
      selectedTabId: readPlace().get(TAB),
      template: () =>
        html`${Object.keys(TABS).map((name) => html`<div md-tab md-tab-id="${name}" label="${t(`main:entity.admin.text.${name}`)}"></div>`)}`,
    });
    this._currentView = undefined;
    this.listenTo(tabs, 'select:change', (_tabs: unknown, { new: { id } }: TabChange) =>
      this._showView(id as TabName),
    );
    this.showChildView('tabs', tabs);
  }

  _showView(name: TabName): void {
    if (name === this._currentView) return;
    if (this._currentView) noteInPlace({ [TAB]: name, [NODE]: null, [QUERY]: null, ...FIRST_PAGE }, true);
    this._currentView = name;
    this._currentEntityTypeFilter = undefined;
    const [node, query] = [NODE, QUERY].map((field) => readPlace().get(field) ?? undefined);
    const { currentPage, ...order } = readPaging();
    const tab = (this.tab = this.own(new TABS[name]({ controller: this, node, query, order }), 'tab'));
    if (node) this.narrowTo(chosenOf(node));
    this.getUI('total').text('');

    this.listenTo(tab.typesTreeView, {
      selected: this._onTypeSelected,
      // The tree counts all there is; once the list has come, its count is that of the filters.
      'entities:count': (count: number) =>
        tab.getCollection().state.totalRecords === null && this.showTotal(count),
    });
    tab.listenTo(tab.getCollection(), 'sync', () => {
      this.showFailure(false);
      this.notePlace();
    });
    this.showChildView('tree', tab.typesTreeView);
    this.showChildView('toolbar', tab.toolbar);
    this.showChildView('grid', tab.getGrid());
    this.getRegion('pager').empty();
    tab.initDefaultSort();
    this.fetchPage(currentPage);
  }

  /** Reads the first page with the current filters. */
  fetchCollection(): void {
    this.fetchPage();
  }

  /** The load that was asked for last is the one that shows. */
  private fetchPage(page = 1): void {
    const { tab } = this;
    const collection = tab.getCollection();
    this.getUI('loader').prop('hidden', false);
    const end = (hasFailed: boolean) => {
      if (tab.isDestroyed() || collection.isLoadingPage()) return;
      this.getUI('loader').prop('hidden', true);
      this.showFailure(hasFailed);
      this.refreshPaginator();
    };
    void collection
      .getPage(page, { quiet: true })
      .done(() => {
        // What stood on the last page may have been deleted.
        if (collection.isEmpty() && page > 1 && !tab.isDestroyed())
          this.fetchPage(Math.min(collection.state.lastPage ?? 1, page - 1));
        else end(false);
      })
      .fail(() => end(true));
  }

  /** The browser's "back" and a reload lead to the same rows again. */
  private notePlace(): void {
    if (this.el.checkVisibility?.() === false) return;
    const { state, options } = this.tab.getCollection();
    const size = state.pageSize === PAGE_SIZE ? null : state.pageSize;
    noteInPlace({ [QUERY]: options.filters?.query, ...pagingFields(state), size });
  }

  refreshPaginator(): void {
    const afterGettingPage = () => this.getUI('title')[0]?.scrollIntoView({ block: 'nearest' });
    this.showChildView('pager', new Pagination({ collection: this.tab.getCollection(), afterGettingPage }));
  }

  setQuery(query: string): void {
    this.tab.setFilters({ query });
  }

  getSelectedEntitiesIds(): Id[] {
    return this.tab.getSelectedEntitiesIds();
  }

  deselectAll(): void {
    this.tab.deselectAll();
  }

  // What is done to entities is the work of their tab: on the other tabs these four do nothing.

  editEntity(model: Entity): void {
    this.entitiesTab()?.displayWizard(model);
  }

  confirmDeleteEntity(model: Entity): void {
    this.entitiesTab()?.confirmDeleteEntity(model, { keepPage: true });
  }

  deleteSelectedEntities(): void {
    this.entitiesTab()?.deleteSelectedEntities();
  }

  confirmDeleteSelectedEntities(): void {
    this.entitiesTab()?.confirmDeleteSelectedEntities();
  }

  _onTypeSelected(id: Id | undefined, chosen: ChosenNode): void {
    noteInPlace({ [NODE]: nodeIdOf(id, chosen) }, true);
    this.narrowTo({ ...chosen, id });
    this.fetchCollection();
  }

  private narrowTo({ id, nodeType, parentEntityTypeId }: ChosenNode & { id?: Id }): void {
    const entityType = nodeType === 'entityType' ? (id as EntityType) : parentEntityTypeId;
    this._currentEntityTypeFilter = entityType ?? '';
    this.tab.setFilters({
      entityType,
      entityCategory: nodeType === 'entityCategory' ? (id ?? null) : undefined,
    });
  }

  private entitiesTab(): EntitiesView | undefined {
    return this.tab instanceof EntitiesView ? this.tab : undefined;
  }

  /** In place of the rows of before, which would pass for what the new filter has found. */
  private showFailure(hasFailed: boolean): void {
    this.getUI('list').prop('hidden', hasFailed);
    this.getUI('failure').prop('hidden', !hasFailed);
  }

  private showTotal(count: number): void {
    this.getUI('total').text(count);
  }
}
