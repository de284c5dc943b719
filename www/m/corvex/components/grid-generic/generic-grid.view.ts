import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import {
  Collection,
  compareValues,
  PageableCollection,
  View,
  type AddOptions,
  type AnyModel,
  type PageState,
  type ViewOptions,
} from '@/lib/mvc';
import type { GridColumn } from './column';
import GridBody from './grid-body.view';
import { shapeCell, type GridRowOptions } from './grid-row.view';

export type { GridAction, GridColumn, GridSeparator } from './column';

export interface GridOptions<M extends AnyModel> extends Pick<GridRowOptions<M>, 'onRowRender'> {
  collection: Collection<M>;
  /** In place of the columns of the class. */
  columns?: readonly GridColumn<M>[];
  /** Names the table for those who don't see the title above it. */
  label?: string;
}

type Order = 'asc' | 'desc';

/**
 * A table of a collection. A subclass gives the columns; the collection brings pages, order and selection. What users
 * do in the cells is told on `gridListChannel`.
 */
export default class GenericGrid<M extends AnyModel = AnyModel, O extends object = object> extends View<
  O & GridOptions<M>,
  AnyModel,
  Collection<M>
> {
  /** What the collection holds apart from filters and pages. */
  declare readonly shadowCollection: Collection<M>;
  declare private shownColumns?: readonly GridColumn<M>[];
  declare private sorting?: { name: string; order: Order };
  /** How a list by pages was ordered before the user chose a column. */
  declare private ownOrder?: Pick<PageState, 'sortKey' | 'order'>;

  constructor(options: O & GridOptions<M> & ViewOptions<AnyModel, Collection<M>>) {
    super(options);
    Object.assign(this, { shadowCollection: this.copyCollection() });
    this.el.classList.add('table');
    this.followSelections();
    this.listenTo(this.collection, 'pageable:loading', (isLoading: boolean) => {
      this.el.ariaBusy = isLoading ? 'true' : null;
    });
  }

  /** The columns; they are asked for once. */
  columns(): readonly GridColumn<M>[] {
    return this.options.columns ?? [];
  }

  emptyText(): string {
    return t('main:common:grid:grid-no-result');
  }

  tagName() {
    return 'table';
  }

  attributes() {
    return { 'aria-label': this.options.label };
  }

  regions() {
    return { body: { el: 'tbody', replaceElement: true } };
  }

  events() {
    return { 'click .table__sort': 'onSortClick' };
  }

  template() {
    return html`<thead>
        <tr>
          ${this.getColumns().map(({ label = '', name, headerCell, sortable }) =>
            headerCell || sortable === false || !label
              ? html`<th scope="col">${label}</th>`
              : html`<th scope="col">
                  <button type="button" class="table__sort" data-column="${name}">
                    ${label}<i class="icon-arrow-upward" aria-hidden="true"></i>
                  </button>
                </th>`,
          )}
        </tr>
      </thead>
      <tbody></tbody>`;
  }

  onRender() {
    const { collection } = this;
    const columns = this.getColumns();
    for (const [index, column] of columns.entries()) {
      const { headerCell: HeaderCell } = column;
      let el = this.headCells()[index]!;
      if (HeaderCell) {
        this.addRegion(`head${index}`, { el, replaceElement: true });
        el = this.showChildView(`head${index}`, new HeaderCell({ tagName: 'th', collection, column })).el;
      }
      shapeCell(el, column);
    }
    this.showChildView(
      'body',
      new GridBody({
        rows: collection,
        columns,
        emptyText: this.emptyText(),
        onRowRender: this.options.onRowRender,
      }),
    );
    this.showSorting(this.sorting ?? this.knownSorting());
  }

  /** Marks a column as the one that orders the rows, without ordering them. */
  markSorted(name: string, order: Order = 'asc'): void {
    this.sorting = { name, order };
    if (this.isRendered()) this.showSorting(this.sorting);
  }

  /** Orders the rows by a column, or without an order as they came: a list by pages asks the server for its first one. */
  async sortBy(name: string, order?: Order): Promise<void> {
    const { collection } = this;
    const { sortKey = name, sortValue } = this.columnOf(name);
    const valueOf = (row: M) => (sortValue ? sortValue(row, name) : row.get(name));
    if (collection instanceof PageableCollection) {
      const before = (this.ownOrder ??= { ...collection.state });
      // A list that came in the order of this very column has no other to go back to.
      if (!order && before.sortKey?.replace(/^-/, '') === sortKey) return this.sortBy(name, 'asc');
      collection.sortValue = order && ((row) => valueOf(row as M));
      try {
        await (order
          ? collection.setSorting(sortKey, order)
          : collection.setSorting(before.sortKey, before.order));
      } catch {
        // The list has taken the order back and told the user.
        return;
      }
    } else {
      const direction = order === 'desc' ? -1 : 1;
      const keyOf = order ? valueOf : (row: M) => this.shadowCollection.indexOf(row);
      collection.comparator = (a, b) => direction * compareValues(keyOf(a), keyOf(b));
      collection.sort();
      if (!order) collection.comparator = undefined;
    }
    if (this.isDestroyed()) return;
    this.sorting = order ? { name, order } : this.knownSorting();
    this.showSorting(this.sorting);
  }

  onSortClick({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    const name = currentTarget.dataset.column!;
    const { ariaSort } = currentTarget.closest('th')!;
    const afterDescending = this.columnOf(name).sortType === 'toggle' ? 'asc' : undefined;
    const order = ariaSort === 'descending' ? afterDescending : ariaSort ? 'desc' : 'asc';
    this.sortBy(name, order).catch(console.error);
  }

  private getColumns(): readonly GridColumn<M>[] {
    return (this.shownColumns ??= this.columns());
  }

  private columnOf(name: string): GridColumn<M> {
    return this.getColumns().find((column) => column.name === name)!;
  }

  private headCells(): HTMLElement[] {
    return [...this.el.querySelectorAll<HTMLElement>('thead th')];
  }

  private knownSorting(): { name: string; order: Order } | undefined {
    const { collection } = this;
    if (!(collection instanceof PageableCollection) || !collection.state.sortKey) return undefined;
    const { sortKey, order } = collection.state;
    const isTurned = sortKey.startsWith('-');
    const name = sortKey.replace(/^-/, '');
    const column = this.getColumns().find((item) => (item.sortKey ?? item.name) === name);
    return column && { name: column.name, order: (order === 'desc') === isTurned ? 'asc' : 'desc' };
  }

  private showSorting(sorting?: { name: string; order: Order }): void {
    for (const [index, cell] of this.headCells().entries()) {
      const isSorted = this.getColumns()[index]!.name === sorting?.name;
      cell.ariaSort = isSorted ? `${sorting!.order}ending` : null;
    }
  }

  private copyCollection(): Collection<M> {
    const { collection } = this;
    const all = (collection as { fullCollection?: Collection<M> }).fullCollection ?? collection;
    const copy = new Collection<M>(all.models);
    this.listenTo(all, 'add', (row: M, _: unknown, options: AddOptions) => copy.add(row, options));
    this.listenTo(all, 'remove', (row: M, _: unknown, options: AddOptions) => copy.remove(row, options));
    this.listenTo(all, 'reset', (_: unknown, options: ResetOptions) => {
      if (isNewContent(options)) copy.reset(all.models);
    });
    return copy;
  }

  /** While rows are selected, every check box shows: the next one is near. */
  private followSelections(): void {
    const labels = new Set(this.getColumns().map(({ cell }) => cell?.selectLabel));
    for (const label of labels) {
      if (!label) continue;
      const selection = this.collection.selection(label);
      const show = () => this.el.classList.toggle('table--selecting', selection.length > 0);
      this.listenTo(this.collection, `select:all:${label} select:some:${label} select:none:${label}`, show);
      show();
    }
  }
}

interface ResetOptions {
  xhr?: unknown;
  from?: number | null;
  to?: number | null;
  reindex?: boolean;
}

/** A filter also resets a collection; only an answer of the server, or whoever says so, brings a new content. */
function isNewContent({ xhr, from, to, reindex }: ResetOptions): boolean {
  return reindex !== false && (xhr !== undefined || (from === null && to === null));
}
