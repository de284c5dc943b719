/*
 * Keeps a table's rows and turns them into what shows: raws holds what came last, the search
 * narrows it to recordSet, and the sorted slice for the current page goes to the TableView. Rows
 * come through addData, called directly or by getData once an answer has arrived. Search, order
 * and page make up a look that is kept in the history, and render restores it, so render should
 * come before the first getData, which asks for the restored page. The order lives both in cfg and
 * in the view, and the two are changed together. An Owner ends the running request and the channel
 * listener when the table is removed.
 */
import { tellFailure } from '@classic/dialogs/tell-failure';
import { fetchAnswer } from '@classic/shell/io/ask';
import { describeFailure, isAborted } from '@classic/shell/io/failure';
import { isInPlace, keepLook, takeLook } from '@classic/shell/history';
import { stringifyRequest, type Fields } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';
import { showFailure } from '@classic/shell/markup/waiting';
import { toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { Owner, ownerOf, removeNode } from '@classic/shell/owner';
import { widgetManager } from '@classic/shell/widget-manager';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import { textForm, type Column, type Row } from './columns';
import { formatCheck, formatDate, formatDPU, formatMemory, formatName, formatTime } from './formatters';
import { pagerMarkup, rangeLabel } from './pager';
import { sortRows, type Sorting } from './sorting';
import { tableTexts, TableView, type RowModel } from './table-view';

/**
 * The constructor keeps this very object as cfg and writes columns, sortBy and sortAsc into it, so
 * two tables should not share one.
 */
export interface DataTableOptions<R extends Row = Row> {
  columns?: Column<R>[];
  usePaginator?: boolean;
  rowsPerPage?: number;
  /** The column that is sorted at first; descending unless `sortAsc` is true. */
  sortData?: string;
  /** With `sortAsc`, the current order. */
  sortBy?: string;
  sortAsc?: boolean;
  /** The fields in which a search box looks. */
  addSearch?: string[];
  useCheckBoxes?: boolean;
  /** An answer holds one page, and the `count` of all rows. */
  serverSidePagination?: boolean;
  /** Its rows are documents: they are read anew when some were changed elsewhere. */
  listsDocuments?: boolean;
  /** That of a former table, which it replaces. */
  look?: Look;
}

export interface TableData<R extends Row = Row> {
  raws?: R[];
  globalData?: Row;
  /**
   * Read only when the server pages. A missing, zero or unreadable count gives way to the number
   * of rows in the answer.
   */
  count?: number | string;
}

export interface LoadOptions<R extends Row = Row> {
  /**
   * Runs after the rows are drawn, with the table as "this" unless a context is given. It is not
   * called for a failed or replaced request.
   */
  callback?(data: TableData<R> | undefined): void;
  context?: object;
}

/** How the user has left a table. */
export interface Look {
  sorting?: Sorting;
  search: string;
  /**
   * Counts from 0.
   */
  page: number;
}

declare module '@classic/shell/widget-manager' {
  interface WidgetTypes {
    dataTable: DataTable;
  }
}

/**
 * The tick is a field of the row object itself, so it follows its row through sorting. The same
 * name is the key of the tick box column.
 */
const CHECKED = '_checked';
const ROWS_PER_PAGE = 25;

/**
 * The base of the classic tables: it keeps all rows, and draws one page of them. Its constructor calls `getColumnsDef`
 * and `addEventListener` before a subclass has its fields, so what those read belongs into `cfg`.
 */
export class DataTable<R extends Row = Row, Options extends object = object> {
  static readonly formatName = formatName;
  static readonly formatMemory = formatMemory;
  static readonly formatTime = formatTime;
  static readonly formatDate = formatDate;
  static readonly formatDPU = formatDPU;
  static readonly formatCheck = formatCheck;

  readonly type = 'dataTable';
  readonly cfg: DataTableOptions<R> & Partial<Options>;
  readonly table: TableView<R>;
  readonly headerTable = createNode(html`<div class="header-table"></div>`);
  readonly usePaginator: boolean;
  readonly rowsPerPage: number;
  anchor: NodeOrSelector = '';
  paginationNode?: HTMLElement;
  nodeSearch?: HTMLElement;
  /** As they came. */
  raws: R[] = [];
  /** Those that pass the search. */
  recordSet: R[] = [];
  globalData?: Row;
  /**
   * All rows that pass the search, across pages. When the server pages, it is the server's count
   * and a search leaves it alone.
   */
  nbRows = 0;
  page = 0;
  nbPages = 0;

  protected readonly owner = new Owner();
  private searched = '';
  /**
   * Stays after the answer has come: refresh and showPage repeat it, and its presence tells
   * getData that this is not the first load.
   */
  private request?: { url: string; params: Fields; options: LoadOptions<R>; owner: Owner };
  /** What the rows that show were asked for, without their page and order. */
  private shownQuery?: string;

  constructor(
    readonly id: string,
    cfg?: (DataTableOptions<R> & Options) | null,
  ) {
    this.cfg = cfg ?? {};
    this.cfg.columns = this.getColumnsDef();
    this.usePaginator = Boolean(this.cfg.usePaginator);
    this.rowsPerPage = Number(this.cfg.rowsPerPage) || ROWS_PER_PAGE;
    // The view gets an array of its own, so columns added later do not enter cfg.columns.
    this.table = new TableView([...this.cfg.columns]);
    const { sortData, sortAsc } = this.cfg;
    if (sortData) {
      // The server is asked by the order in cfg, while local rows are sorted by the one in the
      // view, so both are set.
      Object.assign(this.cfg, { sortBy: sortData, sortAsc: sortAsc === true });
      this.table.sorting = { key: sortData, ascending: sortAsc === true };
    }
    this.applyLocalization();
    widgetManager.tryRegisterWidget(this, true);
    this.addEventListener();
    // Whatever every table needs must stand above this return.
    if (!this.cfg.listsDocuments) return;
    // The table is passed as the context, by which the line below removes its listener again.
    ventChannel.on('documentsChange', () => this.refresh(), this);
    this.owner.onEnd(() => ventChannel.off(null, null, this));
  }

  applyLocalization(): void {
    this.table.texts = tableTexts();
  }

  getColumnsDef(): Column<R>[] {
    return this.cfg.columns ?? [];
  }

  addEventListener(): void {
    this.table.after('sort', () => {
      // Copied before showPage, which may ask the server at once and takes the order from cfg.
      this.cfg.sortBy = this.table.sorting?.key;
      this.cfg.sortAsc = this.table.sorting?.ascending;
      // A new order leads back to the first page. Without a pager or rows there is no page to cut
      // anew, and just the look is kept.
      if (this.usePaginator && this.raws.length > 0) this.showPage(0);
      else this.keepLook();
    });
    if (!this.cfg.useCheckBoxes) return;
    const isTicked = (box: HTMLElement) => box.matches(':checked');
    // Delegated to the table, so boxes in rows drawn later answer as well.
    this.table.delegate('click', (_event, box) => this.check([box], isTicked(box)), '.check_row');
    this.table.delegate('click', (_event, box) => this.check(this.rowBoxes(), isTicked(box)), '.check_all');
  }

  /** Of a label that takes the first row shown, the last one and their total. */
  getPaginatorLabelKey(): string {
    return 'table_rows_shown';
  }

  /** What stands in the pager's place when one page holds all. */
  getLabelDataTable(): Node {
    return createNode(html`<span class="monitoring_label">${htmlLabel('table_rows', this.nbRows)}</span>`);
  }

  render(anchor: NodeOrSelector): Pick<TableView<R>, 'showMessage'> {
    this.anchor = anchor;
    // Rows may have been added before the table had a place, and those are kept.
    if (this.table.rows.length > 0) this.hideMessage();
    else this.dataReset();
    const place = toNode(anchor);
    if (!place) return this.table;
    place.classList.add('qivDataTable');
    place.append(this.headerTable);
    if (this.usePaginator) this.addPager();
    if (this.cfg.addSearch) this.addSearchInput();
    // Comes after the search box is made, since the restored search text is written into it.
    this.restoreLook(place);
    this.table.render(place);
    ownerOf(this.table.node).onEnd(() => this.remove());
    return this.table;
  }

  /** Of two answers, the one asked for last shows. It never rejects. */
  getData(url: string, params: Fields = {}, options: LoadOptions<R> = {}): Promise<void> {
    // Only the first rows come to the page at which the user has left the table.
    if (this.request) this.keepLook(0);
    // The first load may ask for a restored page, say 2. A later one starts at 0.
    return this.fetchRows(url, params, options, this.request ? 0 : this.page);
  }

  addData(data?: TableData<R> | null): boolean {
    // Without rows nothing but the message changes: raws, recordSet and the page stay as they
    // were. A caller that wants the old rows gone must empty them first, as fetchRows does.
    if (!data?.raws?.length) {
      console.info(`adding data in table ${this.id} without rows  `);
      console.info("maybe forget the 'raws' attribute ?");
      this.showMessage(T('nodatadisplay'));
      return false;
    }
    this.globalData = data.globalData;
    if (this.cfg.useCheckBoxes) this.addCheckBoxes(data);
    this.raws = data.raws;
    if (this.cfg.serverSidePagination) this.nbRows = Number(data.count) || this.raws.length;
    // Must come before the pages are counted, since it sets nbRows for local tables.
    this.selectRows();
    // With a pager the new rows replace the old ones. Without one they join those that show.
    if (this.usePaginator) this.updateTableData();
    else this.showRows([...this.table.rows, ...this.recordSet]);
    return true;
  }

  /** Of the page that shows. */
  getCheckedRowFields(fields: string[]): Row[] {
    return this.table.rows
      .filter((row) => row[CHECKED])
      .map((row) => Object.fromEntries(fields.map((name) => [name, row[name]])));
  }

  addSearchInput(): void {
    if (this.nodeSearch) return;
    this.nodeSearch = createNode(
      html`<div class="search_item">
        <input
          type="search"
          class="form-control"
          aria-label="${T('search')}"
          placeholder="${T('search_on_enter')}"
        />
      </div>`,
    );
    const input = this.nodeSearch.querySelector('input')!;
    input.addEventListener('keydown', (event) => {
      // While text is being composed, Enter confirms the composition and must not start a search.
      if (event.key !== 'Enter' || event.isComposing) return;
      event.preventDefault();
      this.filteringOnSearch(input.value);
    });
    // The field's own cross empties it without a key.
    input.addEventListener('input', () => {
      // Does nothing if no search was in force, which spares a redraw.
      if (!input.value && this.searched) this.filteringOnSearch('');
    });
    this.headerTable.append(this.nodeSearch);
  }

  addCheckBoxes({ raws = [] }: TableData): void {
    // New rows start unticked. This writes into the caller's row objects.
    for (const row of raws) row[CHECKED] = false;
    // The column is added with the first rows, and later loads find it here.
    if (this.table.getColumn(CHECKED)) return;
    const hint = T('check_all');
    const label = html`<input type="checkbox" class="check_all" title="${hint}" aria-label="${hint}" />`;
    this.addColumn(
      { key: CHECKED, label, width: '20px', className: 'tableCell-checkbox', formatter: formatCheck },
      0,
    );
  }

  filteringOnSearch(text: string): void {
    this.searched = text;
    this.selectRows();
    // A server's page number stays, because the search then looks through the rows of that one
    // page.
    if (!this.cfg.serverSidePagination) this.page = 0;
    this.updateTableData();
    this.keepLook();
  }

  updateTableData(): void {
    if (!this.usePaginator) return this.showRows([...this.recordSet]);
    this.nbPages = Math.ceil(this.nbRows / this.rowsPerPage);
    // With no rows nbPages is 0, the inner bound becomes -1 and the outer one brings the page back
    // to 0.
    this.page = Math.max(0, Math.min(this.page, this.nbPages - 1));
    // A server's answer is already a single page and is read from its start. Locally, page 2 at 25
    // rows starts at row 50.
    const first = this.cfg.serverSidePagination ? 0 : this.page * this.rowsPerPage;
    this.showRows(sortRows(this.recordSet, this.table.sorting, first, first + this.rowsPerPage));
    this.updateTablePagination();
  }

  updateTablePagination(): void {
    const { paginationNode: pager, page, nbPages, nbRows, rowsPerPage } = this;
    if (!pager) return;
    // A single page needs no buttons: two or more rows get a label with their number, one or none
    // leaves the pager empty.
    if (nbPages <= 1) return showFragment(pager, nbRows > 1 ? this.getLabelDataTable() : html``);
    // Has to be read before the buttons are replaced, which would drop the focus.
    const hadFocus = pager.contains(document.activeElement);
    // For 5 rows at 2 a page, page 2 runs from row 5 to min(6, 5), which is 5.
    const last = Math.min((page + 1) * rowsPerPage, nbRows);
    const label = rangeLabel(page * rowsPerPage + 1, last, nbRows, this.getPaginatorLabelKey());
    showFragment(pager, html`${pagerMarkup(page, nbPages)}<span class="monitoring_label">${label}</span>`);
    if (hadFocus) pager.querySelector<HTMLElement>('.current')?.focus();
  }

  showPage(page: number): void {
    // When the server is asked, this.page changes once the answer is there, so a failure leaves
    // the old page and its rows together.
    const isAsked = this.cfg.serverSidePagination && this.askAgain(page);
    if (!isAsked) {
      this.page = page;
      this.updateTableData();
    }
    // Passes the wanted page, because this.page may still be the old one here.
    this.keepLook(page);
  }

  /** Reads the rows anew, and keeps the search, the order and the page. Answers whether it had asked for them itself. */
  refresh(): boolean {
    return this.askAgain(this.page);
  }

  dataReset(): void {
    // Empties the view alone; raws and recordSet keep their rows.
    this.showRows([]);
  }

  showMessage(text: Markup): HTMLElement {
    return this.table.showMessage(text);
  }

  hideMessage(): void {
    this.table.hideMessage();
  }

  addColumn(definition: Column<R>, position?: number): void {
    this.table.addColumn(definition, position);
    // The column change may have drawn the head anew, so its box is set again from the ticks in
    // the rows.
    this.showAllChecked();
  }

  modifyColumn(key: string, changes: Partial<Column<R>>): void {
    this.table.modifyColumn(key, changes);
    this.showAllChecked();
  }

  getRowDataFromCell(node: Element): RowModel<R> | null {
    return this.table.getRecord(node);
  }

  getId(): string {
    return this.id;
  }

  get look(): Look {
    return { sorting: this.table.sorting, search: this.searched, page: this.page };
  }

  after(event: 'render' | 'sort', handler: () => void): void {
    this.table.after(event, handler);
  }

  hide(): void {
    this.headerTable.hidden = true;
    this.table.node.hidden = true;
  }

  remove(): void {
    if (this.owner.hasEnded) return;
    // Ended first, so that neither a late answer nor a channel event draws into a table that is
    // being taken down. It also lets a repeated call stop at the check above.
    this.owner.end();
    widgetManager.unRegisterWidget(this);
    removeNode(this.headerTable);
    this.table.destroy();
  }

  /** A table in a dialog ends with it. */
  private keepLook(page = this.page): void {
    // The call goes to the imported function, not to this method. The page comes last to override
    // the one in the look.
    if (isInPlace(this.table.node)) keepLook(`table ${this.id}`, { ...this.look, page });
  }

  private restoreLook(place: Element): void {
    const kept = isInPlace(place) ? (takeLook(`table ${this.id}`) as Look | undefined) : undefined;
    // What the history kept wins over the look handed in by the options.
    const look = kept ?? this.cfg.look;
    if (!look) return;
    const { sorting, search, page } = look;
    this.table.sorting = sorting;
    Object.assign(this.cfg, { sortBy: sorting?.key, sortAsc: sorting?.ascending });
    // Nothing is filtered here: the search takes effect when rows are next selected, and the page
    // is bounded when they are drawn.
    Object.assign(this, { searched: search, page });
    const input = this.nodeSearch?.querySelector('input');
    if (input) input.value = search;
    keepLook(`table ${this.id}`, look);
  }

  private askAgain(page: number): boolean {
    if (!this.request) return false;
    const { url, params, options } = this.request;
    void this.fetchRows(url, params, options, page);
    return true;
  }

  private async fetchRows(url: string, params: Fields, options: LoadOptions<R>, page: number) {
    // Ends the request before it, whose answer or failure is then ignored by the hasEnded checks
    // below.
    this.request?.owner.end();
    const owner = new Owner(this.owner.signal);
    this.request = { url, params, options, owner };
    this.table.node.setAttribute('aria-busy', 'true');
    // Leaves out page and order, so another page of the same rows counts as the same query when it
    // fails.
    const query = stringifyRequest({ url, ...params });
    try {
      const fields = { ...params, ...this.pageFields(page) };
      const { YUIParam } = await fetchAnswer<{ data?: TableData<R> }>(url, fields, { signal: owner.signal });
      if (owner.hasEnded) return;
      const { activeElement: focused } = document;
      const spot = noteSpot(this.table.node.contains(focused) ? (focused as HTMLElement) : null);
      // An answer without rows must not leave the old ones to the next search.
      Object.assign(this, { raws: [], recordSet: [], nbRows: 0, page, shownQuery: query });
      // Needed without a pager, where addData would append the answer to the rows that still show.
      this.dataReset();
      this.addData(YUIParam.data);
      // In this case addData has returned early, and the pager would still show the old pages.
      if (this.raws.length === 0) this.updateTableData();
      // It may draw the table anew, too.
      options.callback?.call(options.context ?? this, YUIParam.data);
      // The focus goes back only if its element has left the document and nothing else, such as
      // the callback, has taken it.
      if (!focused?.isConnected && document.activeElement === document.body)
        returnFocusTo(spot(), { preventScroll: true });
    } catch (error) {
      if (owner.hasEnded || isAborted(error)) return;
      // The old rows still belong to this query, so they stay and a dialog tells of the failure.
      if (this.table.rows.length > 0 && query === this.shownQuery) {
        this.hideMessage();
        tellFailure(error);
        return;
      }
      // Rows of another query would be taken for those that were asked for.
      Object.assign(this, { raws: [], recordSet: [], nbRows: 0 });
      this.updateTableData();
      showFailure(this.showMessage(''), describeFailure(error), () => {
        this.showMessage(T('loading'));
        void this.fetchRows(url, params, options, page);
      });
    } finally {
      // A request that was replaced leaves the busy mark to its successor.
      if (!owner.hasEnded) this.table.node.removeAttribute('aria-busy');
    }
  }

  /** For a server that pages: with the first page too, or it would be cut from another order than the next. */
  private pageFields(page: number): Fields {
    const { serverSidePagination, sortBy, sortAsc } = this.cfg;
    if (!serverSidePagination) return {};
    // The direction is sent as 1 or 0. Without sortBy neither order field is sent.
    return { page, rowsPerPage: this.rowsPerPage, ...(sortBy && { sortBy, sortAsc: Number(sortAsc) }) };
  }

  private addPager(): void {
    if (this.paginationNode) return;
    this.paginationNode = this.headerTable.appendChild(createNode(html`<div class="pagination"></div>`));
    // Listens on the pager itself, since its buttons are replaced with each redraw.
    this.paginationNode.addEventListener('click', ({ target }) => {
      const button = (target as Element).closest<HTMLElement>('.clickable');
      if (button) this.showPage(Number(button.dataset.page));
    });
    this.updateTablePagination();
  }

  /** New rows pass the search too, for as long as its box shows it. */
  private selectRows(): void {
    const { addSearch = [], serverSidePagination } = this.cfg;
    const searched = this.searched.toLowerCase();
    const matches = (value: unknown) => Boolean(value) && textForm(value).toLowerCase().includes(searched);
    // An empty search passes every row. A search without any addSearch fields passes none.
    this.recordSet = this.raws.filter((row) => !searched || addSearch.some((key) => matches(row[key])));
    if (!serverSidePagination) this.nbRows = this.recordSet.length;
  }

  private showRows(rows: R[]): void {
    this.table.setRows(rows);
    this.showAllChecked();
  }

  private rowBoxes(): HTMLInputElement[] {
    return [...this.table.node.querySelectorAll<HTMLInputElement>('.check_row')];
  }

  private check(boxes: HTMLElement[], checked: boolean): void {
    const chosen = new Set(boxes);
    // The box at an index belongs to the row at the same index of table.rows, so each row must
    // draw exactly one '.check_row' in that order.
    for (const [index, box] of this.rowBoxes().entries()) {
      if (!chosen.has(box)) continue;
      box.checked = checked;
      Object.assign(this.table.rows[index]!, { [CHECKED]: checked || undefined });
    }
    this.showAllChecked();
  }

  private showAllChecked(): void {
    const box = this.table.node.querySelector<HTMLInputElement>('.check_all');
    if (!box) return;
    const count = this.table.rows.filter((row) => row[CHECKED]).length;
    // Looks at the rows that show: 3 of 3 ticked checks the box, 2 of 3 makes it indeterminate,
    // and an empty table leaves it clear.
    box.checked = count > 0 && count === this.table.rows.length;
    box.indeterminate = count > 0 && !box.checked;
  }
}
