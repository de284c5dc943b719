/*
 * Narrows a search to sections, called `rubrique` in requests. Options come straight from the
 * counts of a search, and a section that has to be named by its id alone is fetched over the main
 * channel.
 */
import type Rubrique from '@/corvex/models/rubrique.model';
import { t } from '@/lib/i18n';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { QUIETLY } from '@/lib/quietly';
import { isNone } from '@/corvex/state-modules/meta-search/searched-filter';

const labelOf = (section: Rubrique) => section.get('name');

export default {
  name: 'section',
  get title() {
    return t('main:search-filters.rubriques');
  },
  icon: 'mdi-folder',
  searcherKey: 'rubrique',
  arangoKey: 'rubrique',
  apiFilterKey: 'filter.rubrique',
  filterBankSelectorName: 'SectionFilterBank',
  // A count without a label gives an empty label, not its key.
  optionsFromStats: (entries) => entries.map((stat) => ({ value: stat.key, label: stat.label ?? '', stat })),
  // A failed request rejects this promise, as nothing here catches it.
  getAsyncFilterLabel: async (id) =>
    labelOf(await mainChannel.request('store:rubrique:getItem', { id: id as Id, ...QUIETLY })),
  getCollectionByIds: (ids) => mainChannel.request('store:rubrique:getCollection', { ids }),
  getLabelByModel: (section) => labelOf(section as Rubrique),
  // The value for "no section" is left out when a saved search is put into words: `0,101` names
  // section 101 alone.
  isValueIgnoredInUserRequests: (value) => isNone(value),
  convertFilterKeyToAPI: () => 'rubrique',
} satisfies FilterBank;
