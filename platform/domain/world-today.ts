import type { Call } from '../core/call';
import type { World } from '../data/world';

/**
 * The sample world as people have left it, for what counts and lists its documents by their subjects: without deleted
 * documents, entities and hashtags, and with the names of today.
 */
export function worldToday({ table, world }: Call): World {
  const named = <Item extends { id: string; name: string }>(items: Item[]): Item[] =>
    items.flatMap((item) => {
      const entity = table('entities').get(item.id);
      return entity ? { ...item, name: entity.title } : [];
    });
  return {
    ...world,
    hashtags: table('hashtags').all(),
    companies: named(world.companies),
    persons: named(world.persons),
    concepts: named(world.concepts),
    documents: world.documents.flatMap((document) => {
      const kept = table('capitalized-documents').get(document.id);
      if (!kept || kept.status === 'trash') return [];
      const { title, summary, status, hashtags: hashtagIds } = kept;
      return { ...document, title, summary, status, hashtagIds };
    }),
  };
}
