/*
 * Counts the documents of a search by combinations of their values, or hands the search on
 * unchanged when no grouping is asked for. The grouped way runs the same search through a derived
 * call that asks for bare ids, fetches the documents by these ids, and sorts them into buckets
 * with the functions of `PROPERTIES`. A document with several values lands in several buckets, so
 * the counts can add up to more than the documents found.
 */
import type { Call } from '../core/call';
import type { CapturedDocument } from '../data/captured';
import { writerOf } from './authors';
import { domainOf, nameOfSource, searchDocuments } from './documents';

/** The values of a document by which searches can be counted. */
const PROPERTIES: Record<string, (document: CapturedDocument, call: Call) => string[]> = {
  hashtag: ({ hashtags }, { table }) => hashtags.map((id) => table('hashtags').get(id)!.value),
  rubrique: ({ rubriques }, { table }) => rubriques.map((id) => table('rubriques').get(id)!.name),
  entity: ({ entities }, { table }) =>
    entities.flatMap((id) => {
      // Other entities, and ids without a row, yield nothing. A document that names no
      // organization is thus in no bucket as soon as "entity" is among the groups.
      const entity = table('entities').get(id);
      return entity?.entityType === 'Organization' ? entity.title : [];
    }),
  // The month in UTC: 1700000000 seconds become "2023-11".
  date_article: ({ timestamp }) => [new Date(timestamp * 1000).toISOString().slice(0, 7)],
  source: ({ source }, call) => [nameOfSource(source, call) ?? ''],
  domain: (document) => [domainOf(document)],
  author: (document) => [writerOf(document)],
  language: ({ lang }) => [lang],
  status: ({ status }) => [status],
};

const TYPE = 'SearchAnalytics';

/** The documents of a search, or with "groupBy" the number of them for each combination of values. */
export function analyse(call: Call): object {
  const { query } = call;
  if (!query.has('groupBy')) return searchDocuments('capitalized-documents', call);
  // Inherits everything from the call but the query, so the caller's own query stays as it was.
  const all = Object.create(call, {
    query: { value: query.with({ perPage: 'null', fields: '@id' }) },
  }) as Call;
  const answer = searchDocuments('capitalized-documents', all) as { 'hydra:member': { '@id': string }[] };
  const documents = answer['hydra:member'].map((item) =>
    call.table('capitalized-documents').get(item['@id'].split('/').pop())!,
  );
  const names = query.list('groupBy').filter((name) => name in PROPERTIES);
  const buckets = new Map<string, Record<string, unknown> & { count: number }>();
  for (const document of documents) {
    // Starts from one empty combination and multiplies it by the values of each name: hashtags a
    // and b with the language fr give {a, fr} and {b, fr}. A name without values leaves none.
    const combinations = names.reduce<Record<string, string>[]>(
      (found, name) =>
        found.flatMap((values) =>
          PROPERTIES[name]!(document, call).map((value) => ({ ...values, [name]: value })),
        ),
      [{}],
    );
    // Without a known name the single empty combination would remain and make a bucket that says
    // nothing.
    for (const values of names.length > 0 ? combinations : []) {
      // The values stand in the order of `names`, so equal combinations give equal keys; JSON
      // keeps "a,b" apart from "a" and "b".
      const key = JSON.stringify(Object.values(values));
      const bucket = buckets.get(key) ?? { '@type': TYPE, ...values, count: 0 };
      bucket.count += 1;
      buckets.set(key, bucket);
    }
  }
  // `total` is the number of documents, not the sum of the buckets.
  return {
    ...answer,
    'hydra:member': [...buckets.values()].toSorted((one, other) => other.count - one.count),
    ...(query.flag('total') && { total: documents.length }),
  };
}
