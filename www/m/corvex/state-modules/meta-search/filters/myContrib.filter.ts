import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';

/** What the user has contributed himself; only screens set it. */
export default {
  name: 'myContrib',
  icon: 'mdi-pencil',
  apiFilterKey: 'filter.myContrib',
  editType: false,
  getFilterLabel: () => t('main:search-filters.docType_myCtr'),
} satisfies FilterBank;
