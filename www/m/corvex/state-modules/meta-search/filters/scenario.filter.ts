/*
 * Lets a search be narrowed to scenarios, which are fetched over the main channel.
 * `searchedFilter` builds the part that finds scenarios by typed text, while the members after it
 * start from known ids or from a loaded model. Both take the label from the scenario's name.
 */
import Scenarios from '@/corvex/collections/scenarios.coll';
import type Scenario from '@/corvex/models/scenario.model';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { QUIETLY } from '@/lib/quietly';
import { searchedFilter } from '@/corvex/state-modules/meta-search/searched-filter';

const labelOf = (scenario: Scenario) => scenario.get('name');

export default {
  name: 'scenario',
  get title() {
    return t('main:search-filters.scenario');
  },
  icon: 'mdi-movie-open',
  searcherKey: 'qiv:scenarioid',
  apiFilterKey: 'filter.scenario',
  ...searchedFilter<Scenario>({
    createList: () => new Scenarios(),
    // `wanted` is spread first, so the cache and quiet settings win over keys of the same name in
    // it.
    search: (wanted) =>
      mainChannel.request('store:scenario:getCollection', { ...wanted, useCache: true, ...QUIETLY }),
    getItem: (id) => mainChannel.request('store:scenario:getItem', { id, ...QUIETLY }),
    labelOf,
  }),
  getCollectionByIds: (ids) => mainChannel.request('store:scenario:getCollection', { ids }),
  getLabelByModel: (scenario) => labelOf(scenario as Scenario),
} satisfies FilterBank;
