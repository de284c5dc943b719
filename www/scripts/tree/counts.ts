import { childrenOf, flatten, isRoot, toCount, type DataNode } from './tree-data';

/** The length of the list of the largest nodes. */
export const NB_STATS_MAX = 20;

/** What a search found, by node id; "globalCount" is the total. */
export type CountsMap = Record<string, number | string | { count?: number; cnt?: number } | undefined>;

export type ChangedCounts = Record<string, { lc: number; rc: number }>;

const countIn = (entry: CountsMap[string]) =>
  toCount(entry && typeof entry === 'object' ? (entry.count ?? entry.cnt) : entry);

/** Writes new counts into the nodes, and answers those that differ. */
export function recalcSums(stats: CountsMap, root: DataNode): ChangedCounts {
  const changed: ChangedCounts = {};
  const sum = (node: DataNode): number => {
    const lc = countIn(stats[node.r]);
    const below = childrenOf(node).reduce((total, child) => total + sum(child), lc);
    // A document can be filed in several sections.
    const rc = (isRoot(node) && countIn(stats.globalCount)) || below;
    if (lc !== toCount(node.lc) || rc !== toCount(node.rc)) changed[node.r] = { lc, rc };
    Object.assign(node, { lc, rc });
    return rc;
  };
  sum(root);
  return changed;
}

/** The nodes with the most items; of two with as many, the one that stands higher. */
export const largestNodes = (root: DataNode): DataNode[] =>
  flatten(root)
    .filter(({ statable, rc }) => statable !== false && toCount(rc) > 0)
    .toSorted((one, other) => toCount(other.rc) - toCount(one.rc))
    .slice(0, NB_STATS_MAX);
