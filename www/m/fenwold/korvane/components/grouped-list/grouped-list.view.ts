import { noteInPlace, pagingFields, readPaging, readPlace } from '@/corvex/helpers/classic-place';
import type { StoreRequest } from '@/corvex/stores/store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import {
  View,
  type AnyModel,
  type AnyView,
  type Collection,
  type Id,
  type PageableCollection,
} from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import List from '@/ui/List/List.view';
import ListItem from '@/ui/List/ListItem.view';
import Pagination from '@/ui/Pagination/Pagination.view';
import SideToolbar from '@/ui/SideToolbar/views/SideToolbar.view';
import SideToolbarSection from '@/ui/SideToolbar/views/SideToolbarSection.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import { flatButton, type default as ListToolbar } from './list-toolbar.view';
import { onRefusal } from './refusals';

/** Which rows are listed. */
export interface RowsQuery {
  group_id?: Id;
  query?: string;
  page?: number;
}

/** They name the group and the search in the query of the page around the list. */
const [GROUP, QUERY] = ['group', 'q'] as const;

export type Asking = Pick<StoreRequest, 'useCache' | 'context' | 'error'>;

/** A screen that lists rows by pages, all of them or those of the group that is chosen at its side. */
export default abstract class GroupedListView<M extends AnyModel, G extends AnyModel> extends View {
  declare rows: PageableCollection<M>;
  declare groups: Collection<G>;
  declare activeGroup: G | null;
  /** The one that was pressed last: its rows may still be on their way. */
  declare private askedGroup: G | null;
  declare protected toolbar: ListToolbar;
  declare private allItem: ListItem;
  /** What the rows on show were asked for with. */
  declare private shownOptions: object;
  declare private searched?: string;

  /** The title of the side bar, and the name of the list of all rows. */
  protected abstract texts(): { groups: string; all: string };
  protected abstract readRows(asking: Asking): PromiseLike<this['rows']>;
  protected abstract readGroups(asking: Asking): PromiseLike<Collection<G>>;
  /** A list that knows how many rows there are in all. */
  protected abstract readTotal(asking: Asking): PromiseLike<PageableCollection<M>>;
  protected abstract searchRows(query: RowsQuery): PromiseLike<unknown>;
  protected abstract createGroupsFilter(): AnyView;
  protected abstract createToolbar(): ListToolbar;
  protected abstract createGrid(): AnyView;
  protected abstract refreshToolbar(): void;
  abstract onClickAll(): void;

  preinitialize() {
    this.activeGroup = this.askedGroup = null;
  }

  className() {
    return 'grouped-list';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions(): Record<string, string> {
    return {
      filterRegion: '.js-filter',
      toolbar: '.js-toolbar',
      gridRegion: '.js-grid',
      paginator: '.js-paginator',
      modal: '.js-modal',
    };
  }

  events() {
    return { 'click .js-retry': 'initializeData' };
  }

  template() {
    return html`<div class="grouped-list__state js-waiting"><span zelk-spinner></span></div>
      <div class="grouped-list__state js-failure" role="alert" hidden>
        <p>${t('korvane:groupedList.load-failed')} <span class="js-reason"></span></p>
        ${flatButton({ label: t('main:tree.retry'), className: 'js-retry' })}
      </div>
      <div class="grouped-list__panes js-panes" hidden>
        <div class="grouped-list__side js-filter"></div>
        <div class="grouped-list__main">
          <h1 class="grouped-list__title js-title">${this.texts().all}</h1>
          <div class="classic-card">
            <div class="js-toolbar"></div>
            <div class="grouped-list__grid js-grid"></div>
            <div class="js-paginator"></div>
          </div>
        </div>
      </div>
      <div class="js-modal"></div>`;
  }

  onRender() {
    void this.initializeData();
  }

  onBeforeDestroy() {
    // Models live as long as the page, and would keep the list.
    this.rows?.reset([], { silent: true });
  }

  /** Each opening asks the server, so that it shows what others have changed. */
  async initializeData(): Promise<void> {
    this.showState('waiting');
    const error = onRefusal(([reason]) => {
      this.$('.js-reason').text(reason!.message);
      this.showState('failure');
    });
    const asking = { useCache: false, context: this, error };
    const both = Promise.all([this.readRows(asking), this.readGroups(asking)]);
    const lists = await this.whileAlive(both).catch(() => undefined);
    if (!lists) return;
    [this.rows, this.groups] = lists;
    const { currentPage, ...order } = readPaging();
    Object.assign(this.rows.state, order);
    this.build();
    await this.goOn(currentPage, Boolean(order.sortKey));
    this.showState('panes');
  }

  /** Builds the side bar; one that is there follows its groups, and only has to order them again. */
  buildFiltersRegion(): void {
    if (this.getChildView('filterRegion')) {
      this.groups.sort();
      return;
    }
    const { groups: title, all } = this.texts();
    this.allItem = new ListItem({ primaryText: all, onClick: () => this.onClickAll() });
    const children = [new List({ condensed: true, children: [this.allItem] }), this.createGroupsFilter()].map(
      (childView) => new SideToolbarSection({ childView, show: true }),
    );
    this.showChildView('filterRegion', new SideToolbar({ title, children, hasDepth: false }));
  }

  /** Lists a group, or all rows, without a search text; the numbers of the side bar follow. */
  async refreshGridRegion(group: G | null = null, page?: number): Promise<void> {
    // What was being typed would be searched for in the former group; what is typed from now on is meant for this one.
    this.toolbar.refreshFilterBar();
    if (!(await this.showRows(group, { page }))) return;
    void this.refreshGroups();
    if (!group) return this.showTotal(this.rows);
    const total = this.readTotal({ error: (_list, _response, event) => event.preventDefault() });
    await this.whileAlive(total).then((list) => this.showTotal(list), console.warn);
  }

  /** Others may have renamed or deleted groups, the one on show among them. */
  protected async refreshGroups(): Promise<void> {
    try {
      await this.whileAlive(this.groups.fetch());
    } catch {
      // The rows are there; names and numbers that can't be had are not worth an alert.
      return;
    }
    const { activeGroup } = this;
    if (!activeGroup || this.groups.includes(activeGroup)) return this.showActiveGroup();
    SnackBarModule().error(t('korvane:groupedList.group-gone', { name: String(activeGroup.get('name')) }));
    this.onClickAll();
  }

  protected build(): void {
    this.shownOptions = this.rows.options;
    this.buildFiltersRegion();
    this.toolbar = this.showChildView('toolbar', this.createToolbar());
    this.listenTo(this.toolbar, 'search', (query: string) =>
      this.showRows(this.askedGroup, { query: query || undefined }),
    );
    this.showChildView('gridRegion', this.createGrid());
    this.listenTo(this.rows, 'pageable:state:change', () => {
      this.refreshPaginator();
      // The rows of a search or group are noted with it, once they show.
      if (this.rows.options === this.shownOptions) this.notePlace();
    });
    this.showTotal(this.rows);
    this.showActiveGroup();
    this.refreshPaginator();
  }

  /** A classic page keeps the screens of its other contexts, and they all hear the same channels. */
  protected whenInSight<A extends unknown[]>(run: (...values: A) => unknown): (...values: A) => void {
    return (...values) => {
      if (this.rows && this.isInSight()) run(...values);
    };
  }

  private isInSight(): boolean {
    return this.el.checkVisibility?.() !== false;
  }

  /** Shows the rows again that the user has left. */
  private async goOn(page = 1, isSorted = false): Promise<void> {
    const place = readPlace();
    const group = this.groups.get(place.get(GROUP) ?? '') ?? null;
    const query = place.get(QUERY) ?? undefined;
    if (!group && !query && page === 1 && !isSorted) return;
    if (await this.showRows(group, { query, page }, false)) this.toolbar.refreshFilterBar(query);
  }

  /** Nothing changes on the screen unless the rows come; the list itself tells why they didn't. */
  private async showRows(group: G | null, query: RowsQuery, isNew = true): Promise<boolean> {
    this.askedGroup = group;
    try {
      await this.whileAlive(this.searchRows({ ...query, group_id: group?.id }));
    } catch {
      if (this.rows.isLoadingPage()) return false;
      this.rows.options = this.shownOptions;
      this.askedGroup = this.activeGroup;
      if (!query.query) this.toolbar.refreshFilterBar(this.searched);
      return false;
    }
    this.shownOptions = this.rows.options;
    this.searched = query.query;
    const former = this.activeGroup;
    this.activeGroup = group;
    this.showActiveGroup();
    if (isNew) this.notePlace(group !== former && (!former || this.groups.includes(former)));
    return true;
  }

  /** The browser's "back" and a reload lead to the same rows again; as a step, to those of the group before, too. */
  private notePlace(isStep = false): void {
    if (!this.isInSight()) return;
    const fields = { [GROUP]: this.activeGroup?.id, [QUERY]: this.searched };
    noteInPlace({ ...fields, ...pagingFields(this.rows.state) }, isStep);
  }

  private showActiveGroup(): void {
    const { activeGroup } = this;
    for (const group of this.groups) group.set({ selected: group === activeGroup });
    this.allItem.setSelected(!activeGroup);
    this.$('.js-title').text(activeGroup ? String(activeGroup.get('name')) : this.texts().all);
    this.refreshToolbar();
  }

  private showTotal({ state: { totalRecords } }: PageableCollection<M>): void {
    this.allItem.setPrimaryAsideText(totalRecords ? `(${totalRecords})` : '');
  }

  private refreshPaginator(): void {
    const { totalPages, currentPage } = this.rows.state;
    if ((totalPages ?? 0) <= 1 && currentPage === 1) this.getRegion('paginator').empty();
    else if (!this.getChildView('paginator')) {
      const paginator = new Pagination({
        collection: this.rows,
        showPageSelector: true,
        globalLoader: false,
      });
      this.showChildView('paginator', paginator);
    }
  }

  private showState(state: 'waiting' | 'failure' | 'panes'): void {
    for (const name of ['waiting', 'failure', 'panes']) this.$(`.js-${name}`).prop('hidden', name !== state);
  }
}
