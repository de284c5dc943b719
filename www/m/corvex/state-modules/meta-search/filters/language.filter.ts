/*
 * Turns the language counts of a search into filter options. The key of each count becomes the
 * option's value, and `languageName` gives the words that are shown and that typed text is
 * compared with.
 */
import { getConfig } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { languageName } from '@/lib/language-name';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { holdsText } from '@/corvex/state-modules/meta-search/searched-filter';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

const getFilterLabel = (value: FilterValue) => languageName(String(value));

export default {
  name: 'language',
  // Read at each access, so neither the configuration nor the translations are needed when the
  // module loads. An empty configured label falls back to the translation.
  get title() {
    return getConfig('metasearch.languagesList.Language.label', '') || t('main:search-filters.language');
  },
  icon: 'mdi-translate',
  searcherKey: 'qiv:language',
  arangoKey: 'lang',
  apiFilterKey: 'filter.lang',
  useInput: true,
  hideEmptyOptions: false,
  // Labels come before the filtering because the typed text is matched with the shown name, not
  // with the key.
  optionsFromStats: (entries, text = '') =>
    entries
      .map((stat) => ({ value: stat.key, label: getFilterLabel(stat.key), stat }))
      .filter(({ label }) => holdsText(label, text)),
  getFilterLabel,
} satisfies FilterBank;

declare module '@/lib/server-config' {
  interface ServerConfig {
    'metasearch.languagesList.Language.label': string;
  }
}
