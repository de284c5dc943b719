/*
 * Filters by domain, with options made from the statistics and narrowed by what the user types.
 */
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { holdsText, labelUnlessNone } from '@/corvex/state-modules/meta-search/searched-filter';

const getFilterLabel = labelUnlessNone(String);

export default {
  name: 'domain',
  get title() {
    return t('main:search-filters.domain');
  },
  icon: 'mdi-earth',
  searcherKey: 'qiv:server',
  apiFilterKey: 'filter.domain',
  useInput: true,
  hideEmptyOptions: false,
  // Labels are made before filtering, so the typed text is compared with what the user reads and
  // not with the raw key.
  optionsFromStats: (entries, text = '') =>
    entries
      .map((stat) => ({ value: stat.key, label: getFilterLabel(stat.key), stat }))
      .filter(({ label }) => holdsText(label, text)),
  getFilterLabel,
} satisfies FilterBank;
