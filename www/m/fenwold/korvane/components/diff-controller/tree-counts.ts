import { ask } from '@/lib/server';
import { getDynamicQivUrl } from '@/lib/helpers-urls';
import type TreeSelectorView from '@/fenwold/korvane/components/tree-selector/views/tree-selector.view';
import type { FilterValue } from './filters';
import { isInSearcherMode, type SearchParams } from './search-params';

type Facets = Record<string, { key: FilterValue; cnt: number }[] | undefined>;

/** The last request for each tree: the counts of an earlier search may come after it. Each parallel view has its trees. */
const latest = new WeakMap<TreeSelectorView, Record<string, unknown>>();

/** Asks what a search finds under each entry of a tree, and has the tree show it. */
export function countFor(trees: TreeSelectorView, treeId: string, search: SearchParams): void {
  trees.setCacheStatus(treeId, trees.status.PENDING);
  const params = { ...search, action: 'get_search_stats', forTreeview: treeId };
  const data = { ...params, searcherMode: isInSearcherMode(params) };
  // Counts that stay out aren't worth a message; the next occasion asks again.
  const request = ask<Facets | null>(getDynamicQivUrl('ajax.php'), {
    method: 'POST',
    data,
    accepts: () => true,
  });
  const asked = latest.get(trees) ?? {};
  latest.set(trees, Object.assign(asked, { [treeId]: request }));
  const isAwaited = () => asked[treeId] === request && trees.isCachePending(treeId);
  request.then(
    (facets) => {
      const facet = trees.getTreeNameByFacet(treeId);
      const counts = Object.fromEntries((facets?.[facet] ?? []).map(({ key, cnt }) => [key, cnt]));
      if (isAwaited()) trees.refreshCounts({ [facet]: counts });
    },
    () => isAwaited() && trees.setCacheStatus(treeId, trees.status.INVALID),
  );
}
