/*
 * Shows one page of sources at a time, for a node and the user's own filters, with a toolbar above
 * and a paginator below. Events from the cells, the context menus and the toolbar end in
 * SourceActions, which gets a callback to reload the list. Loads go through getData(), which
 * combines node and filters into the query, fetches the page and lets showState() choose between
 * grid, empty notice and failure. Filters and paging are read from the place before the first load
 * and noted there again when the paging state changes. Selection lives in the collection, and the
 * toolbar follows its events.
 */
import '@/corvex/stores/source.store';
import Sources, { type SourceFilters } from '@/corvex/collections/sources.coll';
import { noteInPlace, pagingFields, readPaging, readPlace } from '@/corvex/helpers/classic-place';
import { isInCurrentContext, type SourceFilter } from '@/corvex/helpers/source-catalogue';
import type Source from '@/corvex/models/source.model';
import { step } from '@/corvex/stores/store';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { gridListChannel, mainChannel, ventChannel, type GridListNotifications } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import Pagination from '@/ui/Pagination/Pagination.view';
import { flatButton } from '@/fenwold/korvane/components/grouped-list/list-toolbar.view';
import SourceActions from './source-actions';
import SourceListGrid from './source-list-grid.view';
import SourceListToolbar from './source-list-toolbar.view';

interface SourceListOptions {
  /** The node of the tree that the list begins with. */
  getFilters?(): SourceFilter;
}

/**
 * Drops what the place doesn't hold: { status: 'enabled', q: null } becomes { status: 'enabled' }.
 * Other values stay, whatever they are.
 */
const givenValues = (values: Record<string, string | null>) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== null));

type OwnFilters = Pick<SourceFilters, 'status' | 'q'>;

/** The sources of the node that is chosen in the explorer's tree, page by page. */
export default class SourceListView extends View<SourceListOptions> {
  /**
   * "declare" produces no field at run time, so what preinitialize() assigns can't be overwritten
   * by an empty field once the base constructor is done.
   */
  declare readonly sources: Sources;
  declare readonly actions: SourceActions;
  declare private toolbar: SourceListToolbar;
  declare private node?: SourceFilter;
  declare private filters: OwnFilters;
  /** Counts the loads: only the last one shows. */
  declare private loads: number;

  preinitialize() {
    this.filters = {};
    this.loads = 0;
    const sources = new Sources();
    const actions = new SourceActions(
      sources,
      () => void this.reload(),
      (some) => this.controlsOf(some),
    );
    // Object.assign gets by the readonly marks, which would forbid a plain assignment outside the
    // constructor.
    Object.assign(this, { sources, actions });
  }

  initialize() {
    const { actions, sources } = this;
    this.node = this.options.getFilters?.();
    // Has to come before rendering, as the toolbar takes its first values from the filters and the
    // first load takes its page from the paging state.
    this.readPlace();
    // Wraps a handler so that it runs only while this list is in the current context, since the
    // channels are shared. A promise that the handler returns and that fails is logged.
    const here =
      <Value>(run: (value: Value) => unknown) =>
      (value: Value) => {
        if (isInCurrentContext(this.el)) Promise.resolve(run(value)).catch(console.error);
      };
    // Also demands that the source is in this collection, so that an event about a row elsewhere
    // does nothing here.
    const ofRow = (run: (source: Source) => unknown) =>
      here((source: Source) => sources.includes(source) && run(source));
    // The toggle goes without ofRow because its payload is a change, not a source. The tags event
    // has three arguments while the wrappers pass on one, so its wrapper is built anew per event
    // and keeps the other two in its closure.
    this.listenTo(gridListChannel, {
      'sourceList:onClick contextMenu:source-edit': ofRow((source) => actions.editSourceAction(source)),
      'sourceList:onToggle': here(actions.toggleSourceAction.bind(actions)),
      'contextMenu:source-explore': ofRow((source) => actions.exploreSourceAction(source)),
      'contextMenu:source-usage': ofRow((source) => actions.usageSourceAction(source)),
      'contextMenu:source-support': ofRow((source) => actions.supportSourceAction(source)),
      'contextMenu:source-report': ofRow((source) => actions.createSourceReportAction(source)),
      'contextMenu:source-reset': ofRow((source) => actions.resetSourcesAction([source])),
      'contextMenu:source-delete': ofRow((source) => actions.deleteSourcesAction([source])),
      'tags:change': (...[hashtags, source, waitFor]: Parameters<GridListNotifications['tags:change']>) =>
        ofRow((row) => actions.onTagUpdate(hashtags, row, waitFor))(source as Source),
    });
    this.listenTo(
      ventChannel,
      Events.SOURCE_LIST_REFRESH,
      here(({ filters, isNew }: { filters: SourceFilter; isNew?: boolean }) => {
        // Compares by identity: an equal but newly built filter counts as another node and starts
        // at page 1. The same node is reloaded on its current page, unless a new source was
        // announced and the grid exists; then the list is sorted by creation, latest first.
        const isSame = filters === this.node;
        this.node = filters;
        const grid = this.getChildView('grid') as SourceListGrid | undefined;
        if (isNew && isSame && grid) return grid.sortBy('creation', 'desc');
        return isSame ? this.reload() : this.getData();
      }),
    );
    const answer = () => this;
    // The same function goes to reply and to stopReplying, so that the view withdraws its own
    // answer when it is torn down.
    gridListChannel.reply('getListThis', answer);
    this.own(() => gridListChannel.stopReplying('getListThis', answer));
    this.listenTo(sources, {
      'select:all:selected select:some:selected select:none:selected change:status': this.refreshToolbar,
      reset: this.disableSelectMode,
      'pageable:state:change': () => {
        this.el.classList.toggle('source-list--one-page', sources.state.lastPage === 1);
        this.notePlace();
      },
    });
  }

  get selected(): Source[] {
    return this.sources.selection('selected').models;
  }

  className() {
    return 'source-list';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return { toolbar: '.js-toolbar', grid: '.js-grid', paginator: '.js-paginator' };
  }

  events() {
    return { 'click .js-retry': () => this.getData() };
  }

  template() {
    return html`<div class="js-toolbar"></div>
      <div class="source-list__state js-waiting"><span zelk-spinner></span></div>
      <div class="source-list__state js-failure" role="alert" hidden>
        <p>${t('korvane:cairnel:sourceList.load-failed')}</p>
        ${flatButton({ label: t('main:tree.retry'), className: 'js-retry' })}
      </div>
      <div class="source-list__grid js-grid" hidden></div>
      <p class="source-list__state source-list-empty" role="status" hidden>
        ${t('korvane:cairnel:sourceList.empty')}
      </p>
      <div class="js-paginator" hidden></div>`;
  }

  onRender() {
    const { actions } = this;
    const toolbar = new SourceListToolbar({
      filters: this.filters,
      leaveSelection: () => this.disableSelectMode(),
      exportSources: () => this.exportSourcesAction(),
      // The refresh afterwards sets the switch by the models again. It is needed where no status
      // changed, as no change:status event would then correct what the user has pressed.
      switchSelection: (status) =>
        void actions.toggleSourceAction({ model: this.selected, status }).then(() => this.refreshToolbar()),
      addHashtags: () => void actions.showHashtagDialog(this.selected).catch(console.error),
      resetSelection: () => actions.resetSourcesAction(this.selected),
      deleteSelection: () => actions.deleteSourcesAction(this.selected),
      filter: (change) => {
        // Merges, so a change of one filter keeps the other: { status: 'enabled' } with { q: 'abc'
        // } gives both. The load then starts from page 1, as the old page number belongs to the
        // old result.
        Object.assign(this.filters, change);
        void this.getData();
      },
    });
    this.toolbar = this.showChildView('toolbar', toolbar);
    // Not getData(), which would begin at page 1 and lose the page that was read from the place.
    void this.reload();
  }

  onBeforeDestroy() {
    // Models live as long as the page, and would keep the list and their selection.
    this.disableSelectMode();
    this.sources.reset([], { silent: true });
  }

  /** Shows a page of what the filters leave. */
  async getData(page = 1, reset = true): Promise<void> {
    // Each load takes the next number and compares it after waiting. If load 2 starts while load 1
    // is under way, load 1 finds 2 in the counter and leaves the display alone.
    const load = ++this.loads;
    const { sources } = this;
    sources.options.data = { ...this.node, ...this.filters };
    // The tree names the types; without it they show by their keys.
    const names = load === 1 && step((asked) => mainChannel.request('store:source:getTree', asked));
    // allSettled rather than all: missing type names must not hide the rows, and a failure of the
    // rows must reach showState().
    const [rows, types] = await this.whileAlive(
      Promise.allSettled([sources.getPage(page, { quiet: true, reset }), names]),
    );
    // The tree beside the list offers another try.
    if (types.status === 'rejected')
      this.listenToOnce(mainChannel, 'store:source:typesKnown', () => void this.reload());
    // Stands after the check of the types because only load 1 asks for them. Were it earlier, an
    // overtaken first load would never listen for the names.
    if (load !== this.loads) return;
    // An empty page beyond the first leads to the one before it, as a new load: from page 3 to 2
    // and, if need be, to 1, where it ends even if that is empty.
    const hasCome = rows.status === 'fulfilled';
    // The last page has lost its last row.
    if (hasCome && sources.length === 0 && page > 1) return this.getData(page - 1);
    this.showState(hasCome);
  }

  /** Rows that are still there stay as they are: the user may be choosing hashtags in one. */
  reload(): Promise<void> {
    return this.getData(this.sources.state.currentPage, false);
  }

  refreshToolbar(): void {
    // The promise of a toggle can be settled after the view has gone, when there is no toolbar
    // left to update.
    if (!this.isDestroyed()) this.toolbar.showSelection(this.selected);
  }

  disableSelectMode(): void {
    this.sources.selection('selected').deselectAll();
  }

  /**
   * Status "enabled" exports active sources only, "disabled" inactive ones only, and "all" or no
   * status both. With nothing selected the collection of ids is empty.
   */
  exportSourcesAction(): void {
    const { status, q = '' } = this.filters;
    ventChannel.trigger(Events.SOURCE_EXPORT, {
      search: q,
      collection: this.selected.map(({ id }) => id!),
      active: status !== 'disabled',
      inactive: status !== 'enabled',
    });
  }

  private controlsOf(sources: readonly Source[]): HTMLElement[] {
    // Finds the lines by position, so the table rows must stand in the order of the collection. A
    // row beyond its end matches nothing.
    const lines = this.$('tbody tr').filter((index) => sources.includes(this.sources.at(index)!));
    return [...lines, ...this.$('.source-list__tools--apart')];
  }

  /** Goes on as the user has left the list. */
  private readPlace(): void {
    const place = readPlace();
    this.filters = givenValues({ status: place.get('status'), q: place.get('q') }) as OwnFilters;
    Object.assign(this.sources.state, readPaging());
  }

  private notePlace(): void {
    if (isInCurrentContext(this.el)) noteInPlace({ ...this.filters, ...pagingFields(this.sources.state) });
  }

  /** Rows of another filter must not pass for those of this one. */
  private showState(hasCome: boolean): void {
    // Grid and paginator are made at the first load that succeeds and then kept, both bound to the
    // same collection. If the first load fails, neither exists yet and only the failure with its
    // retry button shows.
    const collection = this.sources;
    this.disableSelectMode();
    if (hasCome && !this.getChildView('grid')) {
      this.showChildView(
        'grid',
        new SourceListGrid({ collection, label: t('korvane:cairnel:sourceList.title') }),
      );
      const paginator = new Pagination({
        collection,
        showPageSelector: true,
        showPerPage: true,
        globalLoader: false,
      });
      this.showChildView('paginator', paginator);
    }
    // A load that came with no rows shows the grid and the empty notice, but no paginator. A
    // failed one hides all three, whatever rows the collection still holds.
    const isEmpty = collection.length === 0;
    this.$('.js-waiting').prop('hidden', true);
    this.$('.js-failure').prop('hidden', hasCome);
    this.$('.js-grid').prop('hidden', !hasCome);
    this.$('.source-list-empty').prop('hidden', !hasCome || !isEmpty);
    this.$('.js-paginator').prop('hidden', !hasCome || isEmpty);
  }
}
