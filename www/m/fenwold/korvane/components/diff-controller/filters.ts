import { getConfig, keepUserPrefs, type UserPreference } from '@/lib/helpers/helpers';

export type FilterValue = string | number;

/** One filter of the search, which is one chip. */
export interface Filter {
  type: string;
  value: FilterValue;
  label?: string;
  /** It replaces the other values of its type. */
  monoSelection?: boolean;
  /** False: it filters without showing. */
  visible?: boolean;
  /** "cleanList" empties its type. */
  action?: 'cleanList' | null;
  iconClasses?: string | null;
}

/** The filters as the user's preferences keep them, by type. */
export type StoredFilters = Record<string, FilterValue | FilterValue[] | null | undefined>;

export type StoreAction = 'add' | 'del';

export const isEmpty = (entry: StoredFilters[string]) =>
  entry == null || entry === '' || (Array.isArray(entry) && entry.length === 0);

export const valuesOf = (entry: StoredFilters[string]) => [entry ?? []].flat().filter((one) => !isEmpty(one));

/** The ids of a stored entry; 0 is the root of a tree, which narrows nothing. */
export const idsOf = (entry: StoredFilters[string]) => valuesOf(entry).filter((id) => String(id) !== '0');

export function readStoredFilters(): StoredFilters {
  try {
    const stored: unknown = JSON.parse(getConfig('diff.diff_search_filters', '{}'));
    return stored && typeof stored === 'object' && !Array.isArray(stored) ? { ...stored } : {};
  } catch {
    return {};
  }
}

/** All that the current search is kept by. */
export const currentPreferences = (): UserPreference[] => [
  { category: 'diff', name: 'diff_search_filters', value: JSON.stringify(readStoredFilters()) },
  { category: 'diff', name: 'diff_current_rub', value: getConfig('diff.diff_current_rub', 0) },
  {
    category: 'diff',
    name: 'include_subsections',
    value: getConfig('diff.include_subsections', 0),
    module: 'diff',
  },
];

/** An id may have been stored as a number and as a text. */
const without = (values: FilterValue[], value: FilterValue) =>
  Number.isNaN(Number(value))
    ? values.filter((other) => other !== value)
    : valuesOf(values).filter((other) => String(other) !== String(value));

function apply(stored: StoredFilters, action: StoreAction, filter: Filter): void {
  const { type, value, monoSelection } = filter;
  const entry = (stored[type] ??= []);
  if (filter.action === 'cleanList' || (monoSelection && action === 'del')) delete stored[type];
  else if (monoSelection) stored[type] = value;
  else if (Array.isArray(entry))
    stored[type] = [...new Set(action === 'add' ? [...entry, value] : without(entry, value))];
}

/** Adds filters to the user's preferences, or takes them out. The server has them before the next list is asked for. */
export function storeFilters(action: StoreAction, filters: Filter[]): void {
  const stored = readStoredFilters();
  const preferences: UserPreference[] = [];
  const keep = (name: string, value: unknown, more?: { module: string }) =>
    preferences.push({ category: 'diff', name, value, ...more });
  for (const filter of filters) {
    apply(stored, action, filter);
    if (filter.type === 'section') keep('diff_current_rub', isEmpty(stored.section) ? 0 : filter.value);
    if (filter.type === 'include_subsections') keep('include_subsections', filter.value, { module: 'diff' });
  }
  keep('diff_search_filters', JSON.stringify(stored));
  keepUserPrefs(preferences);
  noteOwnSearch();
}

const LAST_STORED = 'dissemination-search';
let isStoredElsewhere = false;

/** The server has this tab's search. */
export function noteOwnSearch(): void {
  isStoredElsewhere = false;
  localStorage.setItem(LAST_STORED, String(Date.now()));
}

/** The server keeps one search for each user. It has to be that of the tab in which he works: its pages go by it. */
function bringSearchAlong(): void {
  if (!isStoredElsewhere) return;
  keepUserPrefs(currentPreferences());
  noteOwnSearch();
}

window.addEventListener('storage', ({ key }) => (isStoredElsewhere ||= key === LAST_STORED));
for (const type of ['focus', 'pointerdown', 'keydown']) window.addEventListener(type, bringSearchAlong, true);

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** The filters as JSON. */
    'diff.diff_search_filters': string;
    'diff.diff_current_rub': FilterValue;
  }
}
