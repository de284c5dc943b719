/*
 * Turns the chips, the stored filters and the period into groups of request fields, and judges
 * from such fields whether the server must search. Each builder returns a new object, so that
 * groups can be merged, a later one winning where names meet. `cleanParams` then drops what is
 * null or undefined.
 */
import type ArchiveView from '@/corvex/components/archive/views/archive.view';
import type DiffChipsSelector from '@/fenwold/korvane/components/diff-chips-selector/diff-chips-selector.view';
import type { DiffAdvancedSearch } from './diff.advanced-search';
import { idsOf, isEmpty, valuesOf, type FilterValue, type StoredFilters } from './filters';

declare global {
  interface Window {
    /** The period of the search, where the page offers one. */
    archiveView?: ArchiveView;
  }
}

export type SearchParams = Record<string, FilterValue | FilterValue[] | undefined>;

/**
 * One value in any of these is enough. As `isEmpty` spares zero, `chk_rel: 0` counts as a value
 * too.
 */
const SEARCHING = [
  'req',
  '_CF_select_bouquet',
  'sfield',
  'lang',
  'domain',
  'chk_rel',
  '_CF_pertinence',
  'chk_truth',
  '_CF_preuve',
];

/** Whether the server has to search, rather than list. */
export const isInSearcherMode = (params: SearchParams) =>
  Number(params.adv_search) === 1 ||
  Number(params.navsearch) === 1 ||
  params.action === 'search' ||
  SEARCHING.some((name) => !isEmpty(params[name]));

/**
 * Chips 4 and 9 give "4,9". Without chips the field is an empty text, which `cleanParams` keeps.
 */
export const treeParams = (chips: DiffChipsSelector): SearchParams => ({
  id_rubrique: chips.getChipsValueByType('section').join(','),
  scenario: chips.getChipsValueByType('scenario').join(','),
  source: chips.getChipsValueByType('source').join(','),
});

/**
 * The first value counts. A stored 0 is dropped by `idsOf`, so page 0 becomes 1 and a size of 0
 * becomes 20.
 */
export const pagingParams = (stored: StoredFilters): SearchParams => ({
  pg: idsOf(stored.pg)[0] ?? 1,
  nb_docs: idsOf(stored.nb_docs)[0] ?? 20,
  cx_filter: valuesOf(stored.cx_filter)[0] ?? 'date_article',
  order_by: valuesOf(stored.order_by)[0] ?? 'desc',
  cx_author: idsOf(stored.cx_author)[0],
});

export const periodParams = (): SearchParams => ({ ...window.archiveView?.queryWithArchive() });

/** Hidden values alone narrow nothing, unless there are words to look for. */
export function advancedParams(
  chips: DiffChipsSelector,
  advanced: DiffAdvancedSearch,
  hasWords: boolean,
): SearchParams {
  const fields = Object.entries(advanced.mapping)
    .map(([type, field]) => [field, chips.getChipsValueByType(type)] as const)
    .filter(([, values]) => values.length > 0);
  const isWanted = hasWords || advanced.getTypes().some((type) => chips.hasVisibleChipOfType(type));
  // The added action makes `isInSearcherMode` true for these fields.
  return fields.length > 0 && isWanted ? { ...Object.fromEntries(fields), action: 'search' } : {};
}

export const cleanParams = (params: SearchParams): SearchParams =>
  Object.fromEntries(Object.entries(params).filter(([, value]) => value != null));
