/*
 * Offers the statuses that the configuration lists, in its order, each with a translated label and
 * classes made from its value.
 */
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

/**
 * The value is part of the translation key: `all` looks up `diff:diff_all`.
 */
const getFilterLabel = (value: FilterValue) => t(`diff:diff_${String(value)}`);

export default {
  name: 'status',
  get title() {
    return t('main:search-filters.status');
  },
  icon: 'mdi-circle',
  searcherKey: 'statut',
  arangoKey: 'statut',
  apiFilterKey: 'status',
  hideEmptyOptions: false,
  // Without a configured list there are no options.
  defaultOptions: () =>
    getConfig('metasearch.statusOptions', []).map((value) => ({
      value,
      label: getFilterLabel(value),
      optionClass: `facet-status facet-status__${value}`,
    })),
  getFilterLabel,
  // An empty value gets no class, rather than one with nothing after the underscores.
  getIconClasses: (value) => (value ? `facet-status-icon__${String(value)}` : ''),
  // `all` doesn't narrow a search, so the description of a saved search passes over it.
  isValueIgnoredInUserRequests: (value) => value === 'all',
} satisfies FilterBank;

declare module '@/lib/server-config' {
  interface ServerConfig {
    'metasearch.statusOptions': string[];
  }
}
