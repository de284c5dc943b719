import { defineStore } from 'pinia';
import { markRaw } from 'vue';
import { Consts } from '@/consts';
import { getConfig } from '@/lib/helpers/helpers';
import { allFilters, filterSavedAs } from './all-filters';
import { isFactory, type FilterBank, type FilterDescriptor } from './filter-bank';

type Bank = Record<string, FilterBank>;

interface State {
  /** The filters of each type of results, as far as they have been loaded. */
  allByType: Record<string, Record<string, FilterDescriptor>>;
  /** The kinds of concepts that the results name. */
  conceptKeys: string[];
}

/** What the filters depend on in the search that is shown. */
export interface ShownSearch {
  searchModelType?: string;
  isRoiSourceSearchType: boolean;
  getNbResultsByKey(key: string): number;
}

/** The filters that a type of results can have, and the part of the configuration that chooses and orders them. */
const allowedFilters: Partial<Record<string, { names: string; config?: string }>> = {
  [Consts.TYPE_CAPITALIZED_DOCUMENT]: {
    names:
      'author concept doctype domain filetype hashtag language relevance scenario section source status truth',
    config: 'documents',
  },
  [Consts.TYPE_INDEXED_DOCUMENT]: { names: 'language concept domain', config: 'indexed' },
  [Consts.TYPE_ENTITY]: {
    names: 'hashtag entityType entityCategory entityCompletenessLevel',
    config: 'entities',
  },
  [Consts.TYPE_CAPITALIZED_DUPLICATE]: {
    names: 'author hashtag relevance scenario section source status truth',
  },
  [Consts.TYPE_ROI_SOURCE]: { names: 'author hashtag language section scenario source status doctype' },
};

export function filterNamesOf(modelType: string): string[] {
  const { names = '', config } = allowedFilters[modelType] ?? {};
  const allowed = names.split(' ').filter(Boolean);
  const chosen = config && getConfig(`metasearch.filters.${config}`, {});
  return [
    ...(modelType === Consts.TYPE_CAPITALIZED_DOCUMENT ? ['myContrib'] : []),
    ...(chosen ? Object.keys(chosen).filter((name) => chosen[name] && allowed.includes(name)) : allowed),
    'query',
  ];
}

/** Completes a filter, which all types of results share, with what it leaves out and whether it is offered. */
function normalizeFilterBank(filter: FilterBank): FilterBank {
  const shown = getConfig('metasearch.allowedFilterBank', {});
  filter.hideInFilterBank = !(shown[filter.name] ?? shown._default ?? true);
  filter.hideEmptyOptions ??= true;
  filter.useInput ??= false;
  return markRaw(filter);
}

export function defineFiltersBank(getSearch: () => ShownSearch) {
  return defineStore('metasearch/filtersBank', {
    state: (): State => ({ allByType: {}, conceptKeys: [] }),

    getters: {
      /** The filters of the current type of results; each kind of concept that these name is one of its own. */
      getAllFiltersBank(state): Bank {
        const bank: Bank = {};
        const concepts: Bank = {};
        for (const descriptor of Object.values(state.allByType[getSearch().searchModelType ?? ''] ?? {})) {
          if (!isFactory(descriptor)) bank[descriptor.name] = descriptor;
          else
            for (const key of state.conceptKeys) {
              const concept = normalizeFilterBank(descriptor.create(key));
              concepts[concept.name] = concept;
            }
        }
        return { ...bank, ...concepts };
      },

      /** Those that the results can be narrowed by. */
      getVisibleFiltersBank(): Bank {
        const isVisible = (filter: FilterBank) =>
          !filter.hideInFilterBank && getSearch().getNbResultsByKey(this.getKeyByFilter(filter)) > 0;
        return Object.fromEntries(
          Object.entries(this.getAllFiltersBank).filter(([, filter]) => isVisible(filter)),
        );
      },

      getFilterBankByName(state): (name: string) => FilterBank | undefined {
        const bank = this.getAllFiltersBank;
        const factories = Object.values(state.allByType[getSearch().searchModelType ?? ''] ?? {}).filter(
          isFactory,
        );
        return (name) => {
          if (Object.hasOwn(bank, name)) return bank[name];
          // An address can name a concept that the results don't name yet, or no longer.
          const factory = factories.find((one) => name.startsWith(`${one.name}.`));
          return factory && normalizeFilterBank(factory.create(name.slice(factory.name.length + 1)));
        };
      },

      getFilterByName(): (name: string) => FilterBank | undefined {
        return this.getFilterBankByName;
      },

      /** The filter whose values a saved search holds under that key. */
      getFilterBankByApiFilterKey(): (key: string) => FilterBank | undefined {
        const filters = Object.values(this.getAllFiltersBank);
        return (key) => filterSavedAs(key, filters);
      },

      /** The key of a filter's statistics. */
      getKeyByFilter(): (filter: FilterBank) => string {
        const { isRoiSourceSearchType } = getSearch();
        return ({ arangoKey, searcherKey, name }) =>
          (isRoiSourceSearchType ? arangoKey : searcherKey) ?? name;
      },

      getKeyByName(): (name: string) => string {
        return (name) => this.getKeyByFilter(this.getFilterBankByName(name) ?? { name });
      },
    },

    actions: {
      loadFiltersBank(): void {
        const type = getSearch().searchModelType ?? '';
        if (this.allByType[type]) return;
        const filters = filterNamesOf(type)
          .map((name) => allFilters[name]!)
          .map((filter) => (isFactory(filter) ? filter : normalizeFilterBank(filter)));
        this.allByType[type] = Object.fromEntries(filters.map((filter) => [filter.name, filter]));
      },
    },
  });
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    /** Which filters a kind of search has besides the words. */
    [filters: `metasearch.filters.${string}`]: Record<string, boolean>;
    /** Which filters are on offer; "_default" speaks for those that aren't named. */
    'metasearch.allowedFilterBank': Record<string, boolean>;
  }
}
