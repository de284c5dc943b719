import { defineStore } from 'pinia';
import { markRaw, toRaw, type Raw } from 'vue';
import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import type { ArchivePeriod } from '@/corvex/collections/documents/documents.coll';
import UserRequest from '@/corvex/models/user-request.model';
import store from '@/corvex/state-modules/store';
import { QUIETLY } from '@/lib/quietly';
import { Events } from '@/events';
import { cancelableDebounce } from '@/lib/helpers/helpers';
import { getTermsToHighlightFromFilters } from '@/lib/helpers/helpers-text';
import type { AnyCollection, Id, PageableCollection, PageState } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import { mayAddStep, noteStep } from '@/lib/navigation/steps';
import { reasonOf } from '@/lib/server';
import { pinia } from '@/lib/vue';
import { mainChannel, ventChannel } from '@/message-channels';
import { readPeriod, writePeriod, type ArchiveValues, type GivenPeriod } from './archive-period';
import type { StatisticEntry } from './filter-bank';
import { defineFiltersBank, type ShownSearch } from './filters-bank';
import { useFiltersData } from './filters-data';
import { sanitizeHighlights } from './highlights';
import { RESULT_DETAILS } from './result-details';
import {
  newSearch,
  noResults,
  type ReplyExtra,
  type SearchChange,
  type SearchOptions,
  type SearchParams,
  type SearchTab,
  type Statistics,
} from './search-state';
import {
  getScopes,
  getTypeOptions,
  modelTypeOf,
  type SearchTypeConfig,
  type SearchTypeOption,
} from './search-types';
import {
  addFilter,
  filtersForAddress,
  normalizeFilters,
  removeFilter,
  replaceFilter,
  type FilterValue,
} from './selected-filters';

/** How long the page waits for further changes before it searches, in milliseconds. */
const SEARCH_DELAY = 1500;

const PLACE_DELAY = 200;

const PAGE_SIZE = 25;

const documentTypes: readonly unknown[] = [Consts.TYPE_CAPITALIZED_DOCUMENT, Consts.TYPE_INDEXED_DOCUMENT];

/** The monitoring of sources has statistics of its own. */
function getPerimeter(): Statistics {
  const getters: Record<string, unknown> = store.getters;
  return (getters['roisources/getPerimeter'] as Statistics | undefined) ?? {};
}

/** Counts the searches: an answer to an earlier one than the latest comes too late. */
let searchCount = 0;

/** How the results of a search are shown at a place of the browser's history. */
interface ShownResults extends Pick<SearchParams, 'requestId' | 'onlyNewDocs'> {
  url: string;
  paging: Partial<PageState>;
  usualPeriod?: ArchiveValues;
}
const shownHere = () => (window.history.state as { results?: ShownResults } | null)?.results;

const searchSoon = cancelableDebounce((search: { searchResults(): Promise<void> }): void => {
  // The search would write its address, and so end the navigation to a result that is slow to open.
  if (App.stateHandler?.isNavigating) searchSoon(search);
  else void search.searchResults();
}, SEARCH_DELAY);

/** Adds the search to the browser's history as soon as the open filters allow it: "back" closes them first. */
const addPlaceSoon = cancelableDebounce((search: { updateRoute(): void }): void => {
  if (mayAddStep()) search.updateRoute();
  else addPlaceSoon(search);
}, PLACE_DELAY);

/** Answers whether a change of the search was still to be searched for, or to be written into the address. */
const cancelPending = () => [searchSoon.cancel(), addPlaceSoon.cancel()].includes(true);

/** The filters that the current search can have. */
export const useFiltersBank: ReturnType<typeof defineFiltersBank> = defineFiltersBank((): ShownSearch =>
  useMetaSearch(pinia),
);

/** The search page: what is searched, and what was found. Screens change it by its actions alone. */
export const useMetaSearch = defineStore('metasearch', {
  state: newSearch,

  getters: {
    searchModelType: (state): TypeName | undefined => modelTypeOf(state.searchType, state.dataSources),

    isRoiSourceSearchType(): boolean {
      return this.searchModelType === Consts.TYPE_ROI_SOURCE;
    },

    searchTypesOptions: (state): SearchTypeOption[] =>
      getTypeOptions(state.allowedSearchType, state.dataSources),

    getSearchTypeConfig(): SearchTypeConfig {
      return getScopes(this.searchType, this.searchModelType);
    },

    /** The filters as requests have them. */
    storeFilters(): Record<string, unknown> {
      const request: Record<string, FilterValue[]> = {};
      const merge = (key: string, values: readonly FilterValue[]) => {
        request[key] = [...new Set([...(request[key] ?? []), ...values])];
      };
      for (const [name, values] of Object.entries(this.filters)) {
        const filter = useFiltersBank(pinia).getFilterBankByName(name);
        if (filter?.convertFiltersToAPI) {
          for (const [key, converted] of Object.entries(filter.convertFiltersToAPI(values)))
            merge(key, converted);
        } else {
          merge(filter?.convertFilterKeyToAPI?.() ?? name, filter?.convertValueToAPI?.(values) ?? values);
        }
      }
      return { ...request, type: this.searchModelType, idx: this.searchType };
    },

    getArchiveModeValuesForUrl: (state): ArchivePeriod => writePeriod(state.archiveModeValues),

    /** What the address says of the search; it opens the same search again. */
    routeData(): SearchParams {
      const { page } = this.routeParams;
      return {
        filters: { ...filtersForAddress(this.filters), type: this.searchModelType, idx: this.searchType },
        archiveConf: this.getArchiveModeValuesForUrl,
        ...(page && { page }),
      };
    },

    /** The address that opens the same search again. */
    url(): string {
      return mainChannel.request(
        'controller:buildUrlForState',
        Consts.TYPE_META_SEARCH,
        null,
        this.routeData,
      );
    },

    /** All of the user's own contributions: a place that he visits rather than a search that he makes. */
    isMyContributions: ({ filters }): boolean => Object.keys(filters).join() === 'myContrib',

    isArchiveModeVisible(): boolean {
      return documentTypes.includes(this.searchModelType);
    },

    searchTabs(): Record<string, SearchTab> {
      if (!documentTypes.includes(this.searchModelType)) return {};
      return {
        docs: { label: 'harrowby:search-types.CapitalizedDocument' },
        ...(Consts.TYPE_ENTITY in mainChannel.request('states:getRoutingDefinitionGraph') && {
          entities: { label: 'harrowby:search-types.EntityRelated' },
        }),
        ...(this.searchModelType === Consts.TYPE_CAPITALIZED_DOCUMENT && {
          analyze: { label: 'harrowby:search-types.NlyzRelated' },
        }),
      };
    },

    searchTab(): string {
      const { page = 'docs' } = this.routeParams;
      return page in this.searchTabs ? page : 'docs';
    },

    getTotalResults: (state) => (): number => state.totalResults,

    getNbResultsByKey(): (key: string) => number {
      const statistics = this.isRoiSourceSearchType ? getPerimeter() : this.searchStats;
      return (key) => Object.keys(statistics[key] ?? {}).length;
    },

    getStatValuesByFilter(): (name: string) => readonly StatisticEntry[] {
      return (name) => {
        const entries = this.searchStats[useFiltersBank(pinia).getKeyByName(name)];
        return Array.isArray(entries) ? (entries as StatisticEntry[]) : [];
      };
    },

    getNbResultsByFilter(): (name: string) => number {
      return (name) => this.getNbResultsByKey(useFiltersBank(pinia).getKeyByName(name));
    },

    getFiltersByType:
      (state) =>
      (name: string): FilterValue[] =>
        state.filters[name] ?? [],

    getHighlightsForModel:
      (state) =>
      (id: Id): string[] =>
        state.highlightsByResult[id] ?? [],
  },

  actions: {
    // Opening a search

    /** Prepares a search for the page, which then runs it. */
    initFromRouting(params?: SearchParams): void {
      const period = this.usualPeriod ?? this.archiveModeValues;
      this.reset({ ...params, archiveConf: params?.archiveConf ?? this.usualPeriod });
      this.usualPeriod = params?.periodOnce ? period : undefined;
      this.loadFilters();
      const shown = shownHere();
      if (shown?.url !== this.url || !mainChannel.request('states:isNavigatingThroughHistory')) return;
      this.firstPaging = shown.paging;
      this.usualPeriod = shown.usualPeriod;
      this.setUserRequest(shown.requestId);
      this.currentUserRequestOnlyNewDocs = Boolean(shown.onlyNewDocs);
    },

    /** Searches for the same words in another type, without the other filters. */
    changeSearchType(searchType: string): Promise<void> {
      const { query } = this.filters;
      this.reset();
      this.searchType = searchType;
      this.filters = normalizeFilters({ query });
      this.loadFilters();
      return this.searchResults();
    },

    loadFilters(): void {
      useFiltersBank(pinia).loadFiltersBank();
      this.isInitialized = true;
    },

    /** The navigation to the page has ended. A short address that led here is replaced by the whole one of the search. */
    arrive(type: TypeName): void {
      this.shownAs = type;
      this.noteResults();
      if (!this.needsNewAddress()) return;
      address.goOn();
      this.updateRoute();
    },

    /** Keeps the page and order of the results for "Back", "Forward" and a reload. */
    noteResults(): void {
      if (!this.shownAs || this.searchResultsFirstLoading) return;
      const { currentPage, pageSize, sortKey, order } = this.searchResultsCollection.state;
      const results: ShownResults = {
        url: this.url,
        paging: { currentPage, pageSize, sortKey, order },
        requestId: this.currentUserRequest?.id,
        onlyNewDocs: this.currentUserRequestOnlyNewDocs,
        usualPeriod: toRaw(this.usualPeriod),
      };
      noteStep({ results });
    },

    /**
     * The page has gone: nothing of its search may reach the next one. "Back" leads to the search with its latest change, also
     * when that wasn't in the address yet.
     */
    leave(): void {
      const hasChanged = cancelPending();
      const left = mainChannel.request('states:getRoutePathHistory').at(-1);
      if (hasChanged && left?.type === Consts.TYPE_META_SEARCH) {
        Object.assign(left, { cfg: this.routeData, url: this.url });
        address.leaveBehind(this.url);
      }
      searchCount++;
      this.shownAs = undefined;
    },

    reset({ filters = {}, type, ...params }: SearchParams = {}): void {
      cancelPending();
      searchCount++;
      this.firstPaging = undefined;
      this.isInitialized = false;
      const { idx, type: filterType, changeCategory: _command, ...selected } = filters;
      const { page } = this.routeParams;
      const nextPage = params.keepPage ? page : params.page;
      this.routeParams = nextPage ? { page: nextPage } : {};
      this.searchType = (idx || filterType || type || App.getMetasearchDefaultType()) as string;
      this.searchRenderKey = 0;
      this.showResults(noResults());
      this.typeSpecificData = {};
      this.setUserRequest(params.requestId);
      this.currentUserRequestOnlyNewDocs = Boolean(params.onlyNewDocs);
      const saved = this.currentUserRequest?.get('filters') as { archiveConf?: GivenPeriod } | undefined;
      const period = saved ? saved.archiveConf : params.archiveConf;
      if (saved || period) this.setArchiveMode({ validate: true, ...period });
      this.searchStats = {};
      this.isUserRequestDialogShown = false;
      this.searchResultsFirstLoading = true;
      this.searchFailed = false;
      this.filters = normalizeFilters(selected);
    },

    setUserRequest(id: Id | undefined): void {
      this.currentUserRequest = id ? markRaw(UserRequest.findOrCreate({ id })) : undefined;
    },

    // Changing it

    /** Applies a change at once, and searches when no other one follows. */
    updateSearchParams(change: SearchChange): void {
      if (change.removeAllFilters) this.filters = {};
      for (const entry of change.removeFilter ?? []) this.filters = removeFilter(this.filters, entry);
      for (const entry of change.addFilter ?? []) this.filters = addFilter(this.filters, entry);
      for (const entry of change.replaceFilter ?? []) this.filters = replaceFilter(this.filters, entry);
      if (this.isRoiSourceSearchType) return;
      if (change.archiveMode) {
        this.usualPeriod = undefined;
        this.setArchiveMode({ validate: true, ...change.archiveMode });
      }
      this.currentUserRequestOnlyNewDocs = false;
      // The results that are shown answer the former search.
      this.searchResultsLoading = true;
      searchSoon(this);
    },

    setArchiveMode({ validate, ...values }: GivenPeriod & { validate?: boolean } = {}): void {
      this.archiveModeValues = readPeriod(values);
      if (validate === true) this.archiveModeValuesValidate = readPeriod(values);
    },

    /** Shows only what is new to the saved search, or all that it finds. */
    updateUserRequestOnlyNewDocs(isOnlyNew: boolean): void {
      this.currentUserRequestOnlyNewDocs = isOnlyNew;
      void this.searchResults();
    },

    /** The saved search was deleted. Where only its new documents were shown, all are, by a search that isn't saved again. */
    forgetUserRequest(): void {
      this.setUserRequest(undefined);
      if (!this.currentUserRequestOnlyNewDocs) return;
      this.currentUserRequestOnlyNewDocs = false;
      void this.searchResults({ isRemembered: false });
    },

    // Running it

    async searchResults({ isRemembered = true } = {}): Promise<void> {
      const search = ++searchCount;
      const { archiveModeValues, currentUserRequest, currentUserRequestOnlyNewDocs: isOnlyNew } = this;
      this.searchResultsLoading = true;
      this.searchFailed = false;
      cancelPending();
      if (mayAddStep()) this.updateRoute();
      else addPlaceSoon(this);
      // The order that the user chose outlives a change of the search.
      const { pageSize, sortKey, order } = this.searchResultsCollection.state;
      const state = this.searchResultsFirstLoading ? this.firstPaging : { pageSize, sortKey, order };
      try {
        const asked = mainChannel.request('store:meta-search:getSearchResults', {
          filters: this.storeFilters,
          archiveConf: this.getArchiveModeValuesForUrl,
          requestId: (isOnlyNew && currentUserRequest?.id) || false,
          forceNewDocs: isOnlyNew,
          useCache: false,
          // The browser doesn't have this address yet: `updateRoute` is still writing it.
          portalRoute: isRemembered && !this.isMyContributions && this.url,
          ...(!documentTypes.includes(this.searchModelType) && { limit: PAGE_SIZE }),
          state,
          ...RESULT_DETAILS,
          ...QUIETLY,
        });
        asked.fail((_results, response) => {
          if (searchCount === search) this.failureReason = reasonOf(response);
        });
        const results = await asked;
        const { currentPage, lastPage } = results.state;
        // The page of results that "Back" leads to is gone if its last result was deleted meanwhile.
        if (lastPage !== null && currentPage > lastPage) await results.getLastPage({ quiet: true });
        if (searchCount === search) this.setSearchResults(results, archiveModeValues);
      } catch {
        if (searchCount === search) this.searchFailed = true;
      }
      if (searchCount === search) this.searchResultsLoading = false;
    },

    showStats({ concepts, ...others }: ReplyExtra['stats'] = {}): void {
      if (concepts) useFiltersBank(pinia).conceptKeys = Object.keys(concepts);
      const named = Object.entries(concepts ?? {}).map(([key, entries]) => [`concept.${key}`, entries]);
      this.searchStats = { ...(others as Statistics), ...(Object.fromEntries(named) as Statistics) };
    },

    setSearchResults(results: PageableCollection = noResults(), askedPeriod?: ArchiveValues): void {
      const options = results.options as { extra?: ReplyExtra; archiveConf?: GivenPeriod };
      const { stats, userRequest, archiveConf = options.archiveConf } = options.extra ?? {};
      this.showResults(markRaw(results));
      this.searchResultsFirstLoading = false;
      this.currentUserRequest = userRequest && markRaw(UserRequest.findOrCreate(userRequest));
      if (userRequest) this.currentUserRequestOnlyNewDocs = Boolean(userRequest.newDocsMode);
      this.showStats(stats);
      const period = userRequest ? (userRequest.filters?.archiveConf ?? {}) : archiveConf;
      // The user may have moved the slider of the period while this search ran.
      if (period && (!askedPeriod || askedPeriod === this.archiveModeValues))
        this.setArchiveMode({ validate: true, ...period });
      this.searchRenderKey = searchCount;
      this.noteResults();
    },

    showResults(results: Raw<PageableCollection>): void {
      const count = () => (this.totalResults = this.searchResultsCollection.state.totalRecords ?? 0);
      this.searchResultsCollection = results;
      results.on('pageable:state:change update reset', () => {
        count();
        this.noteResults();
      });
      // Each page of results comes with new counts for the filters: some results may have been captured since.
      results.on('sync', (_results: unknown, answer?: { extra?: ReplyExtra } | null) => {
        const stats = answer?.extra?.stats;
        if (stats && results === this.searchResultsCollection) this.showStats(stats);
      });
      count();
      const highlights: Record<Id, string[]> = {};
      for (const result of results) {
        const terms = sanitizeHighlights((result.get('termsToHighLight') as string[] | undefined) ?? []);
        if (terms.length > 0) highlights[result.id!] = terms;
      }
      this.highlightsByResult = highlights;
      const query = this.filters.query?.map(String);
      this.highlights = sanitizeHighlights(getTermsToHighlightFromFilters({ query }) ?? []);
    },

    // Its address

    needsNewAddress(): boolean {
      if (!this.shownAs) return false;
      if (this.shownAs === Consts.TYPE_MY_CONTRIBUTIONS) return !this.isMyContributions;
      return mainChannel.request('states:getContextFromType', Consts.TYPE_META_SEARCH)?.url !== this.url;
    },

    updateRoute(): void {
      if (!this.needsNewAddress()) return;
      this.shownAs = Consts.TYPE_META_SEARCH;
      // Closes the result that is open beside the list: it belongs to the former search.
      ventChannel.trigger(Events.STATES_DISPLAY_CHILD_VIEW, undefined);
      ventChannel.trigger(Events.STATES_NAVIGATE, {
        route: [Consts.TYPE_META_SEARCH],
        cfg: this.routeData,
        componentContext: true,
        forceNavigation: true,
      });
    },

    extendRouteParams({ searchTab, ...params }: { page?: string; searchTab?: string }): void {
      const isTab = searchTab !== undefined && searchTab in this.searchTabs;
      this.routeParams = { ...this.routeParams, ...params, ...(isTab && { searchTab }) };
      this.updateRoute();
    },

    // What the page shows

    /** Opens or closes the filters; without an argument, it toggles them. */
    updateFiltersPanelState(isOpen?: boolean): void {
      this.filtersPanelOpened = isOpen ?? !this.filtersPanelOpened;
    },

    showUserRequestDialog(): void {
      this.isUserRequestDialogShown = true;
    },

    updateShowRequestDialog({ show }: { show: boolean }): void {
      this.isUserRequestDialogShown = show;
    },

    updateTypeSpecificData({
      relatedEntitiesCollection,
      ...data
    }: {
      relatedEntitiesCollection?: AnyCollection;
      relatedEntitiesFailed?: boolean;
    }): void {
      this.typeSpecificData = {
        ...this.typeSpecificData,
        ...data,
        ...(relatedEntitiesCollection && {
          relatedEntitiesCollection: markRaw(relatedEntitiesCollection as PageableCollection),
        }),
      };
    },
  },
});

store.registerModule(useMetaSearch, pinia);
store.registerModule(useFiltersBank, pinia);
store.registerModule(useFiltersData, pinia);

declare module '@/lib/navigation/definitions' {
  interface StateConfig extends SearchOptions {}
}

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    metasearch: typeof useMetaSearch;
    'metasearch/filtersBank': typeof useFiltersBank;
    'metasearch/filtersData': typeof useFiltersData;
  }
}
