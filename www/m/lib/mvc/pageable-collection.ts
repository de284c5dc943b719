import type { AnyModel, RequestOptions, SyncMethod, AnyCollection } from 'backbone';
import Radio from 'backbone.radio';
import $ from 'jquery';
import { Collection, type ListOptions } from './collection';
import { compareValues } from './compare';
import { ALL_ITEMS, queryParts, type Query } from './query';
import type { ModelClass } from './registry';
import { requestUrl } from './request';

/**
 * Where the pages come from: "server" asks for each page, "client" asks for the whole list once and pages it here,
 * "infinite" asks for each page and keeps all of them in `fullCollection`.
 */
export type PagingMode = 'server' | 'client' | 'infinite';

export interface PageState {
  firstPage: number;
  currentPage: number;
  /** `null`: everything is on one page. */
  pageSize: number | null;
  /** Both are `null` when the server tells no total. */
  totalPages: number | null;
  totalRecords: number | null;
  lastPage: number | null;
  /** The attribute that orders the list; a "-" before it turns the order round. */
  sortKey: string | null;
  order: 'asc' | 'desc';
}

export interface PageableOptions {
  mode?: PagingMode;
  /** Replaces the paging state that the class starts with. */
  state?: Partial<PageState>;
}

export interface PageOptions extends RequestOptions {
  /** The caller tells a failure in a place of its own; otherwise the general alert does. */
  quiet?: boolean;
}

/** What the user chooses of a paged list. */
type Position = Pick<PageState, 'currentPage' | 'pageSize' | 'sortKey' | 'order'>;

const DEFAULT_STATE: PageState = {
  firstPage: 1,
  currentPage: 1,
  pageSize: 25,
  totalPages: null,
  totalRecords: null,
  lastPage: null,
  sortKey: null,
  order: 'asc',
};

/**
 * A list that shows one page at a time. When another page, order or size can't be had, it takes the change back and
 * tells the user. It announces "pageable:state:change", and "pageable:loading" whenever `isLoadingPage` changes.
 */
export class PageableCollection<M extends AnyModel = AnyModel, O extends object = object> extends Collection<
  M,
  O & PageableOptions
> {
  /** The paging mode, unless the option `mode` names another. */
  static mode?: PagingMode;
  /** The page size that asks for everything: a number where the server wants one. */
  static sizeOfAll: number | null = null;

  declare mode: PagingMode;
  declare state: PageState;
  /** All that is loaded, in the modes "client" and "infinite". */
  declare fullCollection?: Collection<M>;
  /** What orders the rows in the mode "client", when that isn't the attribute itself. */
  declare sortValue?: (model: AnyModel) => unknown;
  /** How many records the last answer held. */
  declare private lastLength: number;
  declare private turning: boolean;
  /** The page that is under way, and where the list stood when it last showed what it had asked for. */
  declare private pending?: { request: JQuery.jqXHR; before: Position };

  constructor(
    models?: readonly (M | object)[] | null,
    options?: Partial<O & PageableOptions> & ListOptions & { model?: ModelClass },
  ) {
    super(models, options);
    if (this.mode === 'client') this.followFullCollection();
  }

  preinitialize(models?: readonly (M | object)[] | null, options?: Partial<O & PageableOptions>): void {
    super.preinitialize(models, options);
    this.lastLength = 0;
    this.turning = false;
    this.mode = options?.mode ?? (this.constructor as typeof PageableCollection).mode ?? 'server';
    this.state = { ...DEFAULT_STATE, ...(options?.state ?? this.firstState()) };
    if (this.mode !== 'server') {
      this.fullCollection = new Collection<M>([], { model: this.model });
      this.fullCollection.modelFor = (item) => this.modelFor(item);
    }
  }

  /** The paging state that a list of this class starts with, where it differs from the common one. */
  firstState(): Partial<PageState> {
    return {};
  }

  /** Puts everything on one page, from the next request on. */
  askForAll(): void {
    const { sizeOfAll } = this.constructor as typeof PageableCollection;
    Object.assign(this.state, { pageSize: sizeOfAll, currentPage: this.state.firstPage });
  }

  /** What a request tells the server of the page that it wants. */
  pageQuery(): Query {
    const { currentPage, pageSize, sortKey, order } = this.state;
    const sort: Query = {};
    if (sortKey) {
      const descending = (order === 'desc') !== sortKey.startsWith('-');
      sort[`order[${sortKey.replace(/^-/, '')}]`] = descending ? 'desc' : 'asc';
    }
    if (this.mode === 'client' || pageSize === null) return { perPage: ALL_ITEMS, ...sort };
    return { page: currentPage, perPage: pageSize, ...sort };
  }

  getFirstPage(options?: PageOptions): JQuery.Promise<unknown> {
    return this.getPage(this.state.firstPage, options);
  }

  getPreviousPage(options?: PageOptions): JQuery.Promise<unknown> {
    return this.getPage(this.state.currentPage - 1, options);
  }

  getNextPage(options?: PageOptions): JQuery.Promise<unknown> {
    return this.getPage(this.state.currentPage + 1, options);
  }

  getLastPage(options?: PageOptions): JQuery.Promise<unknown> {
    return this.getPage(this.state.lastPage ?? this.state.currentPage, options);
  }

  getPage(page: number, options: PageOptions = {}): JQuery.Promise<unknown> {
    const { firstPage, lastPage } = this.state;
    return this.moveTo({ currentPage: Math.max(firstPage, Math.min(page, lastPage ?? page)) }, options);
  }

  /** Reads the page again that the user has turned to. One that is on its way is new anyway. */
  renewPage(): void {
    // Several pages below each other would give way to the last one.
    const isWhole = this.mode === 'server' && this.length <= (this.state.pageSize ?? Infinity);
    if (isWhole && !this.isLoadingPage())
      void this.getPage(this.state.currentPage, { quiet: true, reset: false });
  }

  isLoadingPage(): boolean {
    return this.pending !== undefined;
  }

  hasPreviousPage(): boolean {
    return this.state.currentPage > this.state.firstPage;
  }

  hasNextPage(): boolean {
    const { currentPage, lastPage, pageSize } = this.state;
    if (lastPage !== null) return currentPage < lastPage;
    return pageSize !== null && this.lastLength >= pageSize;
  }

  /** Orders the list by an attribute, from its first page on. */
  setSorting(
    sortKey: string | null,
    order: 'asc' | 'desc' = 'asc',
    options: PageOptions = {},
  ): JQuery.Promise<unknown> {
    return this.moveTo({ sortKey, order, currentPage: this.state.firstPage }, options);
  }

  setPageSize(pageSize: number | null, options: PageOptions = {}): JQuery.Promise<unknown> {
    return this.moveTo({ pageSize, currentPage: this.state.firstPage }, options);
  }

  fetch(options: RequestOptions = {}): JQuery.jqXHR {
    const request = super.fetch({ ...options, page: this.state.currentPage });
    return request.done(() => {
      const { currentPage, lastPage } = this.state;
      // What stood on the last page may be gone since.
      const isBehindAll =
        this.mode === 'server' && this.lastLength === 0 && currentPage > (lastPage ?? Infinity);
      if (isBehindAll) void this.getLastPage();
    });
  }

  sync(method: SyncMethod, target: AnyCollection, options: RequestOptions): JQuery.jqXHR {
    if (method === 'read') this.addPaging(options);
    return super.sync(method, target, options);
  }

  /** Only an answer to a fetch moves the paging state: stores also map other answers with this. */
  parse(answer: unknown, options?: RequestOptions): unknown {
    const records = super.parse(answer, options);
    if (typeof options?.page !== 'number' || !Array.isArray(records)) return records;
    const total = (answer as Record<string, unknown>)['hydra:totalItems'];
    this.lastLength = records.length;
    if (this.mode !== 'client') {
      this.changeState({ currentPage: options.page, totalRecords: typeof total === 'number' ? total : null });
      if (this.fullCollection) {
        const isFirst = options.page === this.state.firstPage;
        this.fullCollection.set(records, { parse: true, remove: isFirst });
      }
      return records;
    }
    this.turning = true;
    this.fullCollection!.set(records, { parse: true });
    this.turning = false;
    this.sortFullCollection();
    this.changeState({ totalRecords: records.length });
    return this.pageOfAll();
  }

  private moveTo(change: Partial<Position>, { quiet, ...options }: PageOptions): JQuery.Promise<unknown> {
    if (this.mode === 'client') {
      this.changeState(change);
      if (change.sortKey) this.sortFullCollection();
      // Models are numbered as they come.
      else if (change.sortKey === null)
        this.fullCollection!.models.sort((a, b) => compareValues(a.cid, b.cid));
      this.turn();
      options.success?.call(options.context, this as never, undefined as never, options);
      return $.Deferred<unknown>().resolve(this).promise();
    }
    const { currentPage, pageSize, sortKey, order } = this.state;
    const overtaken = this.pending;
    const before = overtaken?.before ?? { currentPage, pageSize, sortKey, order };
    this.pending = undefined;
    overtaken?.request.abort();
    Object.assign(this.state, change);
    const request = this.fetch({ reset: true, ...options });
    this.pending = { request, before };
    this.trigger('pageable:loading', true);
    request.always(() => {
      if (this.pending?.request !== request) return;
      this.pending = undefined;
      this.trigger('pageable:loading', false);
      if (request.state() === 'resolved') return;
      this.changeState(before);
      // Only the general alert leads back into an ended session.
      if ((!quiet || request.status === 401) && request.statusText !== 'abort') {
        Radio.channel('main').trigger('controller:handleHTTPGlobalErrors', request);
      }
    });
    return request;
  }

  private changeState(change: Partial<PageState>): void {
    const state = Object.assign(this.state, change);
    const { firstPage, pageSize, totalRecords } = state;
    if (totalRecords === null) {
      state.totalPages = null;
    } else {
      state.totalPages = pageSize === null ? 1 : Math.ceil(totalRecords / pageSize);
    }
    state.lastPage = state.totalPages === null ? null : Math.max(firstPage, firstPage + state.totalPages - 1);
    if (state.lastPage !== null && state.currentPage > state.lastPage && this.mode === 'client') {
      state.currentPage = state.lastPage;
    }
    this.trigger('pageable:state:change', state);
  }

  /** The address's own query travels with the paging: in a form body when the list is asked for by POST. */
  private addPaging(options: RequestOptions): void {
    const [path, query] = requestUrl(this, options).split(/\?(.*)/s) as [string, string?];
    const own = query ? query.split('&') : [];
    const named = new Set(own.map((part) => decodeURIComponent(part.split('=')[0]!)));
    const paging = Object.entries(this.pageQuery()).filter(([name]) => !named.has(name));
    const data = typeof options.data === 'string' ? options.data : options.data && $.param(options.data);
    const text = [...own, ...queryParts(Object.fromEntries(paging)), ...(data ? [data] : [])].join('&');
    const isPost = options.type === 'POST';
    options.url = isPost || !text ? path : `${path}?${text}`;
    options.data = isPost ? text : undefined;
  }

  private pageOfAll(): M[] {
    const { currentPage, firstPage, pageSize } = this.state;
    const all = this.fullCollection!;
    const start = (currentPage - firstPage) * (pageSize ?? 0);
    return all.slice(start, pageSize === null ? all.length : start + pageSize);
  }

  private sortFullCollection(): void {
    const { sortKey, order } = this.state;
    if (!sortKey || this.mode !== 'client') return;
    const name = sortKey.replace(/^-/, '');
    const direction = (order === 'desc') !== sortKey.startsWith('-') ? -1 : 1;
    const valueOf = this.sortValue ?? ((model: M) => model.get(name));
    this.fullCollection!.models.sort((a, b) => direction * compareValues(valueOf(a), valueOf(b)));
  }

  private turn(): void {
    this.turning = true;
    this.reset(this.pageOfAll());
    this.turning = false;
  }

  /** A change of the whole list shows on the page, and what joins or leaves the page joins or leaves the list. */
  private followFullCollection(): void {
    const all = this.fullCollection!;
    const refresh = () => {
      if (this.turning) return;
      this.changeState({ totalRecords: all.length });
      this.turn();
    };
    all.on('update reset sort', refresh);
    this.on('add', (model: M) => {
      if (!this.turning) all.add(model);
    });
    this.on('remove', (model: M) => {
      if (!this.turning) all.remove(model);
    });
  }
}
