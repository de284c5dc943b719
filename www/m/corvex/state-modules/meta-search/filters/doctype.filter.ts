/*
 * Filters by document type, with one option for each entry of the statistics.
 */
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

/**
 * The value becomes part of the text's key: 'note' looks up 'main:search-filters.docType_note'.
 */
const getFilterLabel = (value: FilterValue) => t(`main:search-filters.docType_${String(value)}`);

export default {
  name: 'doctype',
  get title() {
    return t('main:search-filters.docType');
  },
  icon: 'mdi-clipboard-edit-outline',
  searcherKey: 'doc_type',
  arangoKey: 'type',
  apiFilterKey: 'filter.doctype',
  hideEmptyOptions: false,
  optionsFromStats: (entries) =>
    entries.map((stat) => ({ value: stat.key, label: getFilterLabel(stat.key), stat })),
  getFilterLabel,
} satisfies FilterBank;
