import type { AnyCollection, AnyModel } from '@/lib/mvc';
import type { FilterValue } from './selected-filters';

/** How many results have one value of a filter. */
export interface StatisticEntry {
  key: string | number;
  label?: string;
  /** Sections have their number under `cnt`. */
  count?: number;
  cnt?: number;
}

export interface FilterOption {
  value: FilterValue;
  label: string;
  count?: number;
  /** The statistics' entry that it was made from. */
  stat?: StatisticEntry;
  icon?: string;
  optionClass?: string;
}

/**
 * What the search page knows of one filter. A filter has only the operations that it needs; `name` is its key among
 * the selected filters, in the address and in `filters/<name>.filter`.
 */
export interface FilterBank {
  name: string;
  title?: string;
  icon?: string;
  /** Under which keys the statistics count it, in searches and in the monitoring of sources; by its name if none. */
  searcherKey?: string;
  arangoKey?: string;
  /** Under which keys saved searches hold its values; by its name if none. */
  apiFilterKey?: string | readonly string[];
  /** The user can type to find an option. */
  useInput?: boolean;
  /** Leaves out what no result has. */
  hideEmptyOptions?: boolean;
  hideInFilterBank?: boolean;
  /** The view that offers it in place of the common one. */
  filterBankSelectorName?: `${'EntityCompletenessLevel' | 'Relevance' | 'Section' | 'Truth'}FilterBank`;
  /** How its values are edited, when all of them are edited alike. */
  editType?: 'hashtag' | false;
  valuesInPercentage?: boolean;

  // What can be chosen
  defaultOptions?(): FilterOption[];
  optionsFromStats?(entries: readonly StatisticEntry[], text?: string): FilterOption[];
  fetchOptions?(text: string, ids?: readonly FilterValue[]): AnyCollection | PromiseLike<AnyCollection>;
  getElementFromCollection?(entry: StatisticEntry, collection: AnyCollection): FilterOption;
  getElementFromModel?(model: AnyModel, entries: readonly StatisticEntry[]): FilterOption;

  // How a value reads
  getFilterLabel?(value: FilterValue, entries?: readonly StatisticEntry[]): string;
  getAsyncFilterLabel?(value: FilterValue): PromiseLike<string>;
  getIconClasses?(value: FilterValue): string;
  getEditTypeByValue?(value: FilterValue): 'text' | 'hashtag';

  // What a saved search holds of it
  getCollectionByIds?(ids: readonly string[]): PromiseLike<AnyCollection>;
  getCustomId?(model: AnyModel): string;
  getLabelByModel?(model: AnyModel): string;
  isValueIgnoredInUserRequests?(value: FilterValue): boolean;

  // How it goes into a request
  convertFiltersToAPI?(values: readonly FilterValue[]): Record<string, FilterValue[]>;
  convertFilterKeyToAPI?(): string;
  convertValueToAPI?(values: readonly FilterValue[]): FilterValue[];
}

/** Makes the filters of a kind that only the results name. */
export interface FilterFactory {
  name: string;
  create(key: string): FilterBank;
}

export type FilterDescriptor = FilterBank | FilterFactory;

export const isFactory = (descriptor: FilterDescriptor): descriptor is FilterFactory =>
  'create' in descriptor;

/** How many results an entry of the statistics counts. */
export const countOf = (entry: StatisticEntry | undefined) => entry?.cnt ?? entry?.count;
