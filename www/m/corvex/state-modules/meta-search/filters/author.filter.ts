/*
 * Filters by author, with users' ids as values. searchedFilter builds the searching and labelling
 * from the callbacks given here, while getCollectionByIds and getLabelByModel serve saved
 * searches.
 */
import Users from '@/corvex/collections/users.coll';
import type User from '@/corvex/models/user.model';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import type { FilterBank } from '@/corvex/state-modules/meta-search/filter-bank';
import { QUIETLY } from '@/lib/quietly';
import { searchedFilter } from '@/corvex/state-modules/meta-search/searched-filter';

const labelOf = (user: User) => user.get('presentationName');

export default {
  name: 'author',
  // A getter, so the text is looked up when the title is read and not when the module loads.
  get title() {
    return t('main:search-filters.author');
  },
  icon: 'mdi-account',
  searcherKey: 'qiv:userid',
  apiFilterKey: 'filter.author',
  ...searchedFilter<User>({
    createList: () => new Users(),
    // `wanted` is spread first, so the fixed options below win over keys of the same name.
    search: (wanted) =>
      mainChannel.request('store:user:getCollection', {
        ...wanted,
        useCache: true,
        filter_admin: false,
        ...QUIETLY,
      }),
    getItem: (id) => mainChannel.request('store:user:getItem', { id, ...QUIETLY }),
    labelOf,
  }),
  getCollectionByIds: (ids) => mainChannel.request('store:user:getCollection', { filter_admin: false, ids }),
  getLabelByModel: (user) => labelOf(user as User),
} satisfies FilterBank;
