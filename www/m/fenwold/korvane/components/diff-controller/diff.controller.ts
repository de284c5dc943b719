import type { TreeTab } from '@classic/tree/tree-controller';
import { Events } from '@/events';
import { getConfig, keepUserPrefs } from '@/lib/helpers/helpers';
import { leavePage } from '@/lib/navigation/leaving';
import { diffChannel, mainChannel, ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { isWriting } from '@/lib/typing';
import type DiffChipsSelector from '@/fenwold/korvane/components/diff-chips-selector/diff-chips-selector.view';
import type TreeSelectorView from '@/fenwold/korvane/components/tree-selector/views/tree-selector.view';
import type { DiffAdvancedSearch } from './diff.advanced-search';
import pagination from './diff.pagination';
import type { DiffQuery } from './diff.query';
import statusAndType from './diff.status';
import {
  currentPreferences,
  idsOf,
  noteOwnSearch,
  readStoredFilters,
  storeFilters,
  type Filter,
  type FilterValue,
  type StoreAction,
} from './filters';
import { namedFilters } from './named-filters';
import type { NewFilter, SearchOptions } from './protocol';
import {
  advancedParams,
  cleanParams,
  isInSearcherMode,
  pagingParams,
  periodParams,
  treeParams,
  type SearchParams,
} from './search-params';
import { countFor } from './tree-counts';

declare global {
  interface Window {
    /** There once the page has shown the search of the dissemination. */
    QivDiffController?: DiffController;
  }
}

/** Chips that are removed within this time give one search. */
const REMOVAL_PAUSE = 2000;

const FIRST_PAGE: Filter = { type: 'pg', value: 1, monoSelection: true, visible: false };

/** What a new filter comes to: those that are stored, and those that only show. */
interface Addition {
  stored: Filter[];
  shown?: Filter[];
}

const inPage = <E extends HTMLElement>(selector: string) => window.Qiv?.all<E>(selector) ?? [];

const isFilter = (filter: NewFilter): filter is Filter => typeof filter.value !== 'object';

/** Whether the cursor stands where something is about to be written. */
function isInEditor(): boolean {
  const { activeElement } = document;
  // What is edited in place has the focus or is saved when it goes, and tells what has become of that.
  if (activeElement?.closest('.rich-text, .inplace-editor')) return true;
  return isWriting() && InputGuard.elementAround(activeElement!) !== undefined;
}

/** Keeps the filters of the dissemination's list as chips and as preferences, and has the classic page show what they find. */
export class DiffController {
  chipsView?: DiffChipsSelector;
  queryView?: DiffQuery;
  advancedSearch?: DiffAdvancedSearch;
  treeSelectorView?: TreeSelectorView;
  readonly statusAndType = statusAndType;
  readonly pagination = pagination;
  articleIdToOpen: FilterValue = '';
  include_subsections = Number(getConfig('diff.include_subsections', 0));
  readonly isInSearcherMode = isInSearcherMode;

  private treeTab?: TreeTab;
  private statusDialogOpener?: (event?: Event) => void;
  private pause?: ReturnType<typeof setTimeout>;
  /** Until the chips are there, a search would lose their filters. */
  private areChipsLoaded = false;
  /** What the list that shows was searched by. The user may have gone on choosing before its chips are there. */
  private shownSearch: object = [];
  private waitingSearch?: SearchOptions;
  private isBasketShown = false;

  constructor() {
    ventChannel.on(Events.BASKET_CLOSE, () => this.showBasket(false));
    diffChannel.on('controller:registerQuery', (query) => void (this.queryView = query));
    diffChannel.on('controller:registerAdvancedSearch', (search) => void (this.advancedSearch = search));
    diffChannel.on('controller:registerTreeSelector', (trees) => this.registerTreeSelector(trees));
    diffChannel.on('controller:registerChipsView', (chips) => this.registerChipsView(chips));
    diffChannel.on('controller:onChipsViewLoaded', () => this.onChipsViewLoaded());
    diffChannel.on('controller:addSearchFilter', (filter) => this.addSearchFilter(filter));
    diffChannel.on('controller:addAdvancedSearchFilter', (form) => this.addAdvancedSearchFilter(form));
    diffChannel.on('controller:removeSearchFilter', (filter) => this.removeSearchFilter(filter));
    diffChannel.on('controller:updateUserPref', ({ action, prefs }) => this.updateUserPref(action, prefs));
    diffChannel.on('controller:resetPagination', () => {
      this.updateUserPref('add', { ...FIRST_PAGE, value: '1' });
      this.addTypedWords();
    });
    diffChannel.on('controller:triggerSearch', (options) => this.triggerSearch(options));
    diffChannel.on('controller:setArticleIdToOpen', (id) => this.setArticleIdToOpen(id));
    diffChannel.on('controller:basketSelected', () => this.basketSelected());
    diffChannel.on('controller:openAdvancedSearchDialog', () => this.openAdvancedSearchDialog());
    diffChannel.on('controller:setOpenStatusDialogCallback', (open) => void (this.statusDialogOpener = open));
    diffChannel.on('controller:openStatusDialog', (event) => this.statusDialogOpener?.(event));
    diffChannel.on('controller:changeTreeTab', ({ type }) => this.treeSelectorView?.showTree(type));
    diffChannel.on('controller:saveCurrentSelectedTreeView', (tab) => void (this.treeTab = tab));
    diffChannel.on('controller:refreshTreeStats', ({ treeId, clearCaches }) =>
      this.refreshTreeStats(treeId, clearCaches),
    );
    diffChannel.reply('controller:getDiffCurrentTreeview', () => this.treeTab);
    diffChannel.reply('controller:getSelectedIdsByType', (type) => this.getSelectedIdsByType(type));
    diffChannel.reply('controller:getSearchFiltersFromPref', () => this.getSearchFiltersFromPref());
  }

  // Filters

  addSearchFilter(filter: NewFilter): void {
    const { chipsView } = this;
    if (!chipsView || !this._isValidFilterToAdd(filter)) return;
    const { stored, shown = [] } = isFilter(filter)
      ? this.expand(filter)
      : { stored: this.advancedSearch?.getChipsToAdd(filter.value) ?? [] };
    if (stored.length === 0) return;
    const subsections = stored.find(({ type }) => type === 'include_subsections');
    const search = () => {
      if (subsections) this.include_subsections = Number.parseInt(String(subsections.value), 10);
      ventChannel.trigger(Events.UNSELECT_BASKET);
      const isOtherPage = stored.some(({ type }) => type === 'pg');
      if (!isOtherPage) stored.push(FIRST_PAGE);
      this.updateUserPref('add', stored);
      chipsView.addChips([...stored, ...shown]);
      if (!isOtherPage) this.addTypedWords();
      this.triggerSearch();
    };
    // The page empties its box, and closes its form, as soon as it has told of them.
    this.changeSearch(search, () => {
      if (!isFilter(filter)) this.advancedSearch!.putOff = filter.value;
      else if (filter.type === 'query') this.queryView?.putBack(String(stored[0]!.value));
    });
  }

  /** The words that stand in the search box count in whatever is searched for next, also without Enter. */
  private addTypedWords(): void {
    const text = this.queryView?.takeTyped();
    if (!text) return;
    const words = { type: 'query', value: text, label: text };
    this.updateUserPref('add', words);
    this.chipsView?.addChips(words);
  }

  addAdvancedSearchFilter(formText: string): void {
    const { advancedSearch } = this;
    if (!advancedSearch) return;
    const fields = advancedSearch.getValue(formText);
    const add = (bouquets?: DiffAdvancedSearch['bouquetsCollection']) => {
      advancedSearch.bouquetsCollection = bouquets;
      this.addSearchFilter({ type: 'advanced', value: fields });
    };
    const ids = fields._CF_select_bouquet?.split(',').filter(Boolean) ?? [];
    if (ids.length === 0) return add();
    // The form has closed with the press: it opens once more with what was entered there.
    const putOff = () => void (advancedSearch.putOff = fields);
    mainChannel
      .request('store:bouquet:getCollection', { ids })
      // The search must not fetch the user back from where he has gone since.
      .then((bouquets) => (this.chipsView?.isInSight() ? add(bouquets) : putOff()), putOff);
  }

  removeSearchFilter(filter: Filter): void {
    const { advancedSearch, chipsView } = this;
    if (!chipsView) return;
    const { type, value } = filter;
    const switches = advancedSearch?.getSwitches(type) ?? [];
    const isAsked = mainChannel.request('states:holdsInput');
    const remove = () => {
      chipsView.removeChip({ type, value });
      for (const one of switches) chipsView.removeChipByType(one.type);
      if (type === 'docType') statusAndType.removeDocType(value);
      if (type === 'section') chipsView.removeChipByType(type);
      if (type === 'status')
        this.updateUserPref('add', { type, value: statusAndType.removeStatus(value), monoSelection: true });
      else this.updateUserPref('del', [filter, ...switches]);
      if (Number(chipsView.getChipsValueByType('pg')[0]) !== 1) this.updateUserPref('add', FIRST_PAGE);
      this.treeSelectorView?.showSelection();
      // What the user has just given up doesn't stay in sight.
      if (isAsked) this.triggerSearch();
      else this.debounceSearch();
    };
    // The chip has gone with the press.
    this.changeSearch(remove, () => chipsView.addChips(filter));
  }

  /**
   * Changes the search and what it is kept by, after a question when the open document holds unsaved input. Whoever stays
   * sees everything as it was: the list hasn't changed either.
   */
  changeSearch(go: () => void, stay?: () => void): void {
    leavePage(go, () => {
      stay?.();
      statusAndType.showStored();
      this.treeSelectorView?.showSelection();
      // By their names: not every browser gives the focus to what is pressed.
      for (const box of inPage<HTMLInputElement>('[name="include_subsections"]'))
        box.checked = Boolean(this.include_subsections);
      for (const select of inPage<HTMLSelectElement>(
        '[name="validation"] :is([name="sort"], [name="nb_docs"])',
      ))
        for (const option of select.options) option.selected = option.defaultSelected;
    });
  }

  async getSearchFiltersFromPref(): Promise<Filter[]> {
    const stored = readStoredFilters();
    const named = await namedFilters(stored);
    // The user may have gone on choosing while the names were on their way.
    if (JSON.stringify(stored) !== JSON.stringify(readStoredFilters()))
      return this.getSearchFiltersFromPref();
    return [
      ...statusAndType.getChipsValues(stored),
      ...(this.queryView?.getChipsValuesFromPref(stored) ?? []),
      ...(this.advancedSearch?.getChipsValuesFromPref(stored) ?? []),
      ...named,
    ];
  }

  updateUserPref(action: StoreAction, prefs: Filter | Filter[]): void {
    storeFilters(action, [prefs].flat());
  }

  getSelectedIdsByType(type: string): FilterValue[] | undefined {
    if (this.isBasketShown) return undefined;
    return idsOf(this.areChipsLoaded ? this.chipsView?.getChipsValueByType(type) : readStoredFilters()[type]);
  }

  // The search

  setArticleIdToOpen(id: FilterValue): void {
    this.articleIdToOpen = id;
  }

  /** Only one search opens the document that was named. */
  getSearchParams(): SearchParams {
    const params = this.buildParams(this.articleIdToOpen || undefined);
    this.articleIdToOpen = '';
    return params;
  }

  triggerSearch({ pos = 'right', ...options }: SearchOptions = {}): void {
    const { Qiv } = window;
    if (this.chipsView && !this.areChipsLoaded) return void (this.waitingSearch = { ...options, pos });
    ventChannel.trigger(Events.BASKET_CLOSE);
    // Kept at once: the user may go on before the list has come.
    const kept = currentPreferences();
    Qiv?.getView().requestContent(Qiv.IOTOOLS.stringifyRequest(this.getSearchParams()), {
      ...options,
      pos,
      kept,
    });
    if (pos === 'right') this.refreshTreeStats(undefined, true);
  }

  /** The list says at once that another one follows. Meanwhile the user may read on, and stays in his document. */
  debounceSearch(): void {
    clearTimeout(this.pause);
    for (const list of inPage('form[name="validation"]')) list.ariaBusy = 'true';
    this.pause = setTimeout(() => {
      // It must not fetch the user back from where he has gone since.
      if (!this.chipsView?.isInSight()) return;
      // Nor ask him about what he has begun to write: the list waits until that is saved. It looks again, since guards ask some
      // editors for their draft, and those tell nobody when it ends.
      if (isInEditor() || mainChannel.request('states:holdsInput')) return this.debounceSearch();
      this.setArticleIdToOpen(window.mailerView?.aticleMailerView ?? '');
      this.triggerSearch();
    }, REMOVAL_PAUSE);
  }

  refreshTreeStats(treeId?: string | null, invalidateAll = false): void {
    const trees = this.treeSelectorView;
    if (!trees || trees.isDestroyed()) return;
    const id = treeId || trees.currentTree;
    if (invalidateAll) trees.setAllCaches(trees.status.INVALID);
    if (this.areChipsLoaded && !trees.isCacheValid(id) && !trees.isCachePending(id))
      countFor(trees, id, this.buildParams());
  }

  /** The page goes on with another search: the browser has led back to it, or the server has drawn its list. */
  readPreferences(): void {
    clearTimeout(this.pause);
    noteOwnSearch();
    this.include_subsections = Number(getConfig('diff.include_subsections', 0));
  }

  /** Another of the page's parallel views comes forward. The answer makes this one's search the current one again. */
  setAside(): () => void {
    const { treeSelectorView, shownSearch, isBasketShown, areChipsLoaded } = this;
    const chipsView = areChipsLoaded ? this.chipsView : undefined;
    const search = currentPreferences();
    return () => {
      Object.assign(this, { treeSelectorView, shownSearch, isBasketShown, areChipsLoaded, chipsView });
      if (JSON.stringify(search) !== JSON.stringify(currentPreferences())) keepUserPrefs(search);
      this.readPreferences();
    };
  }

  // The parts of the page

  registerTreeSelector(trees: TreeSelectorView): void {
    this.treeSelectorView = trees;
    this.isBasketShown = false;
  }

  registerChipsView(chips: DiffChipsSelector): void {
    this.chipsView = chips;
    this.areChipsLoaded = false;
    this.shownSearch = currentPreferences();
  }

  onChipsViewLoaded(): void {
    const { waitingSearch } = this;
    this.areChipsLoaded = true;
    this.waitingSearch = undefined;
    if (!this.isBasketShown) window.Qiv?.getView().keepWithPlace(this.shownSearch);
    if (waitingSearch && window.Qiv?.getCurrentModule() === 'diff') return this.triggerSearch(waitingSearch);
    this.treeSelectorView?.showSelection();
    this.refreshTreeStats();
  }

  /** While a basket shows, the trees mark nothing, so that a press on any entry leads back to the search. */
  basketSelected(): void {
    clearTimeout(this.pause);
    this.showBasket(true);
  }

  openAdvancedSearchDialog(): void {
    this.advancedSearch?.openAdvancedSearchDialog(readStoredFilters()).catch(console.error);
  }

  private showBasket(isShown: boolean): void {
    this.isBasketShown = isShown;
    this.treeSelectorView?.showSelection();
  }

  private _isValidFilterToAdd(filter: NewFilter | undefined): boolean {
    return Boolean(filter?.type) && (filter?.value != null || filter?.type === 'query');
  }

  private expand(filter: Filter): Addition {
    const { type, value } = filter;
    const isRoot = Number.parseInt(String(value), 10) === 0;
    const hiddenIf = (isHidden: boolean) => isHidden && { visible: false };
    switch (type) {
      case 'query': {
        const text = this.queryView?.getValue() ?? String(value);
        return { stored: [{ ...filter, value: text, label: text, ...hiddenIf(!text) }] };
      }
      case 'hashtagQuery':
        return { stored: [{ ...filter, label: String(value), monoSelection: true, ...hiddenIf(!value) }] };
      case 'section':
        return { stored: [{ ...filter, monoSelection: true, ...hiddenIf(isRoot) }] };
      case 'source':
      case 'scenario':
        return { stored: [isRoot ? { ...filter, monoSelection: true, action: 'cleanList' } : filter] };
      case 'include_subsections':
        return { stored: [{ ...filter, monoSelection: true, visible: false }] };
      case 'statusDoctypePagination':
        return this.expandListQuery(String(value));
      default:
        return { stored: [filter] };
    }
  }

  /** The query of one of the list's own links, or of its menu of statuses and types. */
  private expandListQuery(query: string): Addition {
    const pairs = new Map(new URLSearchParams(query));
    // The menu names an author only while one is chosen: without this, the former one would filter for ever.
    const isMenu = pairs.has('doc_type') && pairs.has('cx_status');
    if (isMenu && !pairs.has('cx_author') && idsOf(readStoredFilters().cx_author).length > 0)
      pairs.set('cx_author', '0');
    const stored = [...pairs].flatMap(([key, value]) => {
      if (key === 'doc_type') return statusAndType.getDocTypeFilter(value);
      return key === 'cx_status'
        ? statusAndType.getStatusFilter(value, true)
        : pagination.getChipsToAdd(key, value);
    });
    return { stored, shown: statusAndType.getStatusFilter(pairs.get('cx_status') ?? '') };
  }

  private buildParams(id_art_old?: FilterValue): SearchParams {
    const { chipsView: chips, queryView, advancedSearch } = this;
    const stored = readStoredFilters();
    const req =
      chips &&
      queryView?.getSearchQueryValue(
        chips.getChipsValueByType('query'),
        chips.getChipsValueByType('hashtagQuery'),
      );
    const params: SearchParams = {
      mod: 'diff',
      section: 'validate',
      ...(chips && treeParams(chips)),
      cx_status: statusAndType.getStatusValue(stored),
      doc_type: statusAndType.getDocTypeValue(stored),
      ...pagingParams(stored),
      ...periodParams(),
      include_subsections: this.include_subsections,
      req,
      ...(chips && advancedSearch && advancedParams(chips, advancedSearch, Boolean(req))),
      id_art_old,
    };
    if (isInSearcherMode(params)) params.action = 'search';
    return cleanParams(params);
  }
}

export default (window.QivDiffController = new DiffController());

declare module '@/lib/server-config' {
  interface ServerConfig {
    'diff.include_subsections': boolean | number | string;
  }
}
