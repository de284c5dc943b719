/*
 * Filters entities by category, with one option for each entry of the statistics.
 */
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { labelUnlessNone } from '@/corvex/state-modules/meta-search/searched-filter';

const getFilterLabel = labelUnlessNone(String);

/**
 * `hideEmptyOptions` is left unset here, so normalizeFilterBank turns it on.
 */
export default {
  name: 'entityCategory',
  get title() {
    return t('main:search-filters.entityCategory');
  },
  icon: 'mdi-cube',
  searcherKey: 'entity_category',
  optionsFromStats: (entries) =>
    entries.map((stat) => ({ value: stat.key, label: getFilterLabel(stat.key), stat })),
  getFilterLabel,
} satisfies FilterBank;
