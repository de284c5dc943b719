/*
 * Offers the configured relevance levels as fixed options instead of deriving them from the counts
 * of a search. A level is labelled with its own number.
 */
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { getRelevanceLevels } from '@/corvex/state-modules/meta-search/relevance-levels';
import { labelUnlessNone } from '@/corvex/state-modules/meta-search/searched-filter';

/**
 * Passes -1 as the value that means "none" for this filter.
 */
const getFilterLabel = labelUnlessNone(String, -1);

export default {
  name: 'relevance',
  get title() {
    return t('main:search-filters.pertinence');
  },
  icon: 'mdi-star',
  searcherKey: 'pertinence',
  apiFilterKey: 'pertinence',
  filterBankSelectorName: 'RelevanceFilterBank',
  hideEmptyOptions: false,
  defaultOptions: () => getRelevanceLevels().map((value) => ({ value, label: getFilterLabel(value) })),
  getFilterLabel,
  // Requests carry the values under this key instead of the filter's name: `relevance: [3, 4]` is
  // sent as `pertinence: [3, 4]`.
  convertFilterKeyToAPI: () => 'pertinence',
} satisfies FilterBank;
