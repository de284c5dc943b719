import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';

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
  optionsFromStats: (entries, text = '') =>
    entries
      .filter(({ key }) => String(key).includes(text))
      .map((stat) => ({ value: stat.key, label: String(stat.key), stat })),
  getFilterLabel: String,
} satisfies FilterBank;
