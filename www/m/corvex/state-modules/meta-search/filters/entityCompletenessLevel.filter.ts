/*
 * Filters entities by completeness, on a fixed scale from 3 down to 0 that has its own view.
 */
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { labelUnlessNone, noneLabel } from '@/corvex/state-modules/meta-search/searched-filter';

export default {
  name: 'entityCompletenessLevel',
  get title() {
    return t('main:search-filters.entityCompletenessLevel');
  },
  icon: 'mdi-diamond',
  searcherKey: 'entity_completeness_level',
  filterBankSelectorName: 'EntityCompletenessLevelFilterBank',
  hideEmptyOptions: false,
  // The values are texts, not numbers. As a function, it looks up the label for '0' each time the
  // options are asked for.
  defaultOptions: () => [
    { value: '3', label: '3', icon: 'mdi-star' },
    { value: '2', label: '2', icon: 'mdi-star-half-full' },
    { value: '1', label: '1', icon: 'mdi-star-outline' },
    { value: '0', label: noneLabel() },
  ],
  getFilterLabel: labelUnlessNone(String),
} satisfies FilterBank;
