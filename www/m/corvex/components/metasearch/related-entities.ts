import { Consts } from '@/consts';
import type { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { mainChannel } from '@/message-channels';

/** Looks for the entities that the words of a document search name. */
export async function findRelatedEntities(search: ReturnType<typeof useMetaSearch>): Promise<void> {
  const { query } = search.filters;
  const canShow =
    checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_VIEW) &&
    Consts.TYPE_ENTITY in mainChannel.request('states:getRoutingDefinitionGraph');
  if (!query || !canShow || !('entities' in search.searchTabs)) return;
  const { searchRenderKey } = search;
  const relatedEntitiesCollection = await mainChannel.request('store:meta-search:getSearchResults', {
    filters: { query: query.map(String), type: Consts.TYPE_ENTITY },
    // The documents are what the user asked for: without the entities, their tab stays closed.
    error: (_entities, _response, event) => event.preventDefault(),
  });
  if (search.searchRenderKey === searchRenderKey)
    search.updateTypeSpecificData({ relatedEntitiesCollection });
}
