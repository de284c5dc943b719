import { markRaw, type Raw } from 'vue';
import App from '@/app';
import type { TypeName } from '@/consts';
import type UserRequest from '@/corvex/models/user-request.model';
import { getConfig } from '@/lib/helpers/helpers';
import { PageableCollection, type Id, type PageState } from '@/lib/mvc';
import { readPeriod, type ArchiveValues, type GivenPeriod } from './archive-period';
import type { StatisticEntry } from './filter-bank';
import { getDataSources, type DataSource } from './search-types';
import type { FilterEntry, FilterReplacement, Filters, GivenFilters } from './selected-filters';

/** A search as an address or another screen asks for it. */
export interface SearchParams extends SearchOptions {
  /** The filters by their names; `idx` or `type` names the type of the search. */
  filters?: GivenFilters;
}

export interface SearchOptions {
  type?: string;
  /** The tab of the results, and whether the one that is open stays. */
  page?: string;
  keepPage?: boolean;
  /** The saved search that is opened, and whether it shows only what is new. */
  requestId?: Id;
  onlyNewDocs?: boolean;
  archiveConf?: GivenPeriod;
  /** `archiveConf` is for this search alone: the next one has the former period again. */
  periodOnce?: boolean;
}

/** A change of the search. Its members are applied in this order. */
export interface SearchChange {
  removeAllFilters?: boolean;
  removeFilter?: readonly FilterEntry[];
  addFilter?: readonly FilterEntry[];
  replaceFilter?: readonly FilterReplacement[];
  archiveMode?: GivenPeriod;
}

export interface SearchTab {
  label: string;
  count?: number;
}

export type Statistics = Record<string, readonly StatisticEntry[] | Record<string, unknown>>;

/** What a reply tells besides the results. */
export interface ReplyExtra {
  stats?: Statistics & { concepts?: Record<string, StatisticEntry[]> };
  userRequest?: { id: Id; filters?: { archiveConf?: GivenPeriod }; newDocsMode?: boolean };
  archiveConf?: GivenPeriod;
}

export interface TypeSpecificData {
  /** The entities that belong to the documents found. */
  relatedEntitiesCollection?: Raw<PageableCollection>;
  relatedEntitiesFailed?: boolean;
}

export interface SearchState {
  /** The filters of the search's type are there. */
  isInitialized: boolean;
  /** The state that shows the search, from when the user has arrived there until he leaves. */
  shownAs?: TypeName;
  routeParams: { page?: string; searchTab?: string };
  allowedSearchType: Record<string, boolean>;
  dataSources: Record<string, DataSource>;
  /** A type of results, or the key of a data source. */
  searchType: string;
  /** 0 until results have come, then another number for each reply. */
  searchRenderKey: number;
  searchResultsCollection: Raw<PageableCollection>;
  /** How many there are on all pages. */
  totalResults: number;
  searchResultsLoading: boolean;
  searchResultsFirstLoading: boolean;
  /** The last search got no answer. */
  searchFailed: boolean;
  /** Why, if the server has said so. */
  failureReason: string;
  searchStats: Statistics;
  currentUserRequest?: Raw<UserRequest>;
  currentUserRequestOnlyNewDocs: boolean;
  isUserRequestDialogShown: boolean;
  filtersPanelOpened: boolean;
  filters: Filters;
  highlightsByResult: Record<Id, string[]>;
  highlights: string[];
  archiveModeValues: ArchiveValues;
  archiveModeValuesValidate: ArchiveValues;
  /** The period of the next search, while the current one has a period that the user hasn't chosen. */
  usualPeriod?: ArchiveValues;
  /** The page and order in which the first results are asked for, when the user comes back to them. */
  firstPaging?: Partial<PageState>;
  typeSpecificData: TypeSpecificData;
}

export const noResults = () => markRaw(new PageableCollection());

export function newSearch(): SearchState {
  const period = getConfig('documentViewer.archive_query', {});
  return {
    isInitialized: false,
    shownAs: undefined,
    routeParams: {},
    allowedSearchType: getConfig('metasearch.allowedSearchType', {}),
    dataSources: getDataSources(),
    searchType: App.getMetasearchDefaultType(),
    searchRenderKey: 0,
    searchResultsCollection: noResults(),
    totalResults: 0,
    searchResultsLoading: false,
    searchResultsFirstLoading: true,
    searchFailed: false,
    failureReason: '',
    searchStats: {},
    currentUserRequest: undefined,
    currentUserRequestOnlyNewDocs: false,
    isUserRequestDialogShown: false,
    filtersPanelOpened: false,
    filters: {},
    highlightsByResult: {},
    highlights: [],
    archiveModeValues: readPeriod(period),
    archiveModeValuesValidate: readPeriod(period),
    usualPeriod: undefined,
    firstPaging: undefined,
    typeSpecificData: {},
  };
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** The period that searches begin with. */
    'documentViewer.archive_query': GivenPeriod;
    /** The days behind the choice "custom". */
    'documentViewer.docTimeRestriction': number | string;
  }
}
