/*
 * Filters by hashtag, where a value can be an id, a text or a whole query. searchedFilter supplies
 * the search for options, and the methods after it treat ids and texts apart for labels, saved
 * searches and requests.
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import type Hashtag from '@/corvex/models/hashtag.model';
import { isInteger } from '@/lib/helpers/helpers';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { QUIETLY } from '@/lib/quietly';
import { searchedFilter } from '@/corvex/state-modules/meta-search/searched-filter';
import type { FilterValue } from '@/corvex/state-modules/meta-search/selected-filters';

const searched = searchedFilter<Hashtag>({
  createList: () => new Hashtags(),
  // Ids are sent under `id`, as this request names them; any other search passes through
  // unchanged.
  search: (wanted) =>
    mainChannel.request('store:hashtag:getCollection', {
      ...('ids' in wanted ? { id: wanted.ids } : wanted),
      useCache: true,
      all: true,
      ...QUIETLY,
    }),
  getItem: (id) => mainChannel.request('store:hashtag:getItem', { id, ...QUIETLY }),
  labelOf: (hashtag) => `#${hashtag.get('value')}`,
  prefix: '#',
});

/** The editor of a hashtag also writes queries, such as "#solar AND #wind". */
const isQuery = (value: FilterValue) => /\s/.test(String(value));

/** Its values are ids of hashtags, or texts such as "#energy". */
export default {
  name: 'hashtag',
  get title() {
    return t('main:search-filters.hashtag');
  },
  icon: 'mdi-tag',
  searcherKey: 'tt:hashtag',
  apiFilterKey: ['filter.hashtag', 'filter.hashtagIds'],
  editType: 'hashtag',
  ...searched,
  // Stands after the spread to replace the shared method. Only an id needs looking up; a text is
  // its own label.
  getAsyncFilterLabel: async (value) =>
    isInteger(value) ? searched.getAsyncFilterLabel!(value) : String(value),
  // Texts are dropped, as only ids can be fetched.
  getCollectionByIds: (values) =>
    mainChannel.request('store:hashtag:getCollection', { id: values.filter(isInteger), ...QUIETLY }),
  // Without the '#' that labelOf puts in front.
  getLabelByModel: (hashtag) => (hashtag as Hashtag).get('value'),
  // Each value lands in exactly one list: 12, '#energy' and '#solar AND #wind' go to `hashtagIds`,
  // `hashtag` and `query` in turn.
  convertFiltersToAPI(values) {
    const texts = values.filter((value) => !isInteger(value));
    return {
      hashtagIds: values.filter(isInteger),
      hashtag: texts.filter((text) => !isQuery(text)),
      query: texts.filter(isQuery),
    };
  },
} satisfies FilterBank;
