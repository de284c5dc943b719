import type { Call } from '../core/call';
import type { CapturedDocument } from '../data/captured';
import type { Document } from '../data/types';
import type { World } from '../data/world';

/** What somebody has written himself, as the sample documents are kept. */
const asSample = ({ timestamp, datetimeCapitalize, source, user, ...own }: CapturedDocument) => ({
  ...own,
  lang: own.lang === 'fr' ? ('fr' as const) : ('en' as const),
  translated: null,
  comment: own.authorComment,
  sourceId: source ?? '',
  userId: user,
  themeId: '',
  entityIds: own.entities,
  citedIds: own.cited,
  copyOf: null,
  date: timestamp,
  captured: datetimeCapitalize,
});

/**
 * The sample world as people have left it, for what counts and lists its documents by their subjects: with their own
 * documents, without deleted documents, entities and hashtags, and with the names of today.
 */
export function worldToday({ table, world }: Call): World {
  const named = <Item extends { id: string; name: string }>(items: Item[]): Item[] =>
    items.flatMap((item) => {
      const entity = table('entities').get(item.id);
      return entity ? { ...item, name: entity.title } : [];
    });
  const samples = new Map(world.documents.map((document) => [document.id, document]));
  const documents = table('capitalized-documents')
    .all()
    .flatMap((document): Document[] => {
      const { title, summary, status, rubriques: rubriqueIds, hashtags: hashtagIds } = document;
      if (status === 'trash') return [];
      const sample = samples.get(document.id) ?? asSample(document);
      return [{ ...sample, title, summary, status, rubriqueIds, hashtagIds }];
    });
  return {
    ...world,
    rubriques: table('rubriques').all(),
    hashtags: table('hashtags').all(),
    companies: named(world.companies),
    persons: named(world.persons),
    concepts: named(world.concepts),
    documents: documents.toSorted((one, other) => other.captured - one.captured),
  };
}
