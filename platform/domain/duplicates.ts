import type { Call } from '../core/call';

/** The pairs of a document and one that says the same. A deleted one is no duplicate any more, unless it comes back. */
export const pairsOf = (id: string, { table }: Call) =>
  table('capitalized-documents-duplicates').filter(({ article_master: one, article_duplicate: other }) => {
    const twin = table('capitalized-documents').get(one === id ? other : one);
    return [one, other].includes(id) && twin !== undefined && twin.status !== 'trash';
  });

export const duplicateScoreOf = (id: string, call: Call) =>
  Math.max(0, ...pairsOf(id, call).map(({ level }) => level));
