/*
 * Looks up entities for the words of the running search and leaves the outcome in the search's
 * type-specific data. Without a query, the right to view entities or an entities tab, that data is
 * emptied instead.
 */
import { Consts } from '@/consts';
import type { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import { QUIETLY } from '@/lib/quietly';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { mainChannel } from '@/message-channels';

/** Looks for the entities that the words of a document search name. */
export async function findRelatedEntities(search: ReturnType<typeof useMetaSearch>): Promise<void> {
  const { query } = search.filters;
  const canShow = checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_VIEW);
  if (!query || !canShow || !('entities' in search.searchTabs)) {
    search.typeSpecificData = {};
    return;
  }
  const { searchRenderKey } = search;
  const filters = { query: query.map(String), type: Consts.TYPE_ENTITY };
  const found = await mainChannel
    .request('store:meta-search:getSearchResults', { filters, ...QUIETLY })
    .catch(() => undefined);
  // If the key changed during the request, this answer is out of date and is dropped.
  if (search.searchRenderKey !== searchRenderKey) return;
  // An empty collection counts as found; only a failed request, caught as undefined, sets the
  // failed flag.
  search.updateTypeSpecificData({ relatedEntitiesCollection: found, relatedEntitiesFailed: !found });
}
