import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import { idsOf, type Filter, type FilterValue, type StoredFilters } from './filters';

interface Named {
  models: readonly { id?: FilterValue | null; get(field: 'name'): string }[];
}

const LOOK_UPS: Record<string, (ids: FilterValue[]) => PromiseLike<Named>> = {
  section: (ids) => mainChannel.request('store:rubrique:getCollection', { ids }),
  scenario: (ids) => mainChannel.request('store:scenario:getCollection', { ids }),
  source: (ids) => mainChannel.request('store:source:getCollection', { data: { source_ids: ids } }),
  bookmark: (ids) => mainChannel.request('store:bouquet:getCollection', { ids }),
};

/** The stored filters that are ids, under their names. What the server no longer knows is left out. */
export async function namedFilters(stored: StoredFilters): Promise<Filter[]> {
  const lists = Object.entries(LOOK_UPS).map(async ([type, lookUp]): Promise<Filter[]> => {
    const ids = idsOf(stored[type]);
    if (ids.length === 0) return [];
    try {
      const { models } = await lookUp(ids);
      return models.map((model) => ({ label: model.get('name'), value: model.id!, type, visible: true }));
    } catch {
      // The store has told of it. Without its name a filter still has to narrow the search.
      const label = t(`main:search-filters.unavailable.${type}`);
      return ids.map((value) => ({ label, value, type, visible: true }));
    }
  });
  return (await Promise.all(lists)).flat();
}
