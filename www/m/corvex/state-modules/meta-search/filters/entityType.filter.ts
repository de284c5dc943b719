/*
 * Filters entities by type, offering a fixed list of types.
 */
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

const getFilterLabel = (value: FilterValue) => t(`main:entity.entity-types.${String(value)}`);

export default {
  name: 'entityType',
  get title() {
    return t('main:search-filters.entityType');
  },
  icon: 'mdi-help-circle',
  searcherKey: 'entity_type',
  hideEmptyOptions: false,
  // The entries are ignored, so types without results are offered too, and the options carry no
  // count.
  optionsFromStats: () => Consts.ENTITY_TYPES.map((value) => ({ value, label: getFilterLabel(value) })),
  getFilterLabel,
} satisfies FilterBank;
