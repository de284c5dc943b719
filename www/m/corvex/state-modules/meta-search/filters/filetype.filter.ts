/*
 * Filters by the type of attached files, offering a fixed list.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

/**
 * The value completes the text's key: 'pdf' looks up 'diff:qiv_filetype_pdf'.
 */
const getFilterLabel = (value: FilterValue) => t(`diff:qiv_filetype_${String(value)}`);

export default {
  name: 'filetype',
  get title() {
    return t('main:search-filters.filetype');
  },
  icon: 'mdi-paperclip',
  searcherKey: 'att_type',
  apiFilterKey: 'filter.filetype',
  hideEmptyOptions: false,
  // Needs no statistics, so the choice is the same whatever the results are.
  defaultOptions: () =>
    Consts.ARRAY_FILTER_FILETYPE.map((value) => ({ value, label: getFilterLabel(value) })),
  getFilterLabel,
} satisfies FilterBank;
