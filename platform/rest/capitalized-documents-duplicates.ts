/*
 * Serves the pairs of documents that say the same, and merges such documents into one. The pairs
 * are built once from the documents' copyOf and refer to both sides by id. A merge runs in two
 * requests: the first collects the values to choose from, the second writes the choice into the
 * document that is kept and throws the others away with their pairs. The remaining routes look up
 * pairs and keep the list of further addresses of a document.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { many, readId } from '../core/fields';
import { asText, isRecord } from '../core/form';
import { badRequest } from '../core/refusal';
import { isWebAddress, NO_ADDRESS } from '../core/web-address';
import { resource, type Endpoint } from '../core/resource';
import { record, relevanceOf, throwAway } from '../domain/documents';
import { pairsOf } from '../domain/duplicates';

/** Two documents that say the same. */
interface Duplicate {
  id: string;
  article_master: string;
  article_duplicate: string;
  duplicateType: string;
  level: number;
}

declare module '../core/resource' {
  interface Resources {
    'capitalized-documents-duplicates': Duplicate;
  }
}

const name = 'capitalized-documents-duplicates';
const documents = 'capitalized-documents';

/**
 * Anything but a list counts as no ids, so a missing member of the body is the same as an empty
 * one.
 */
const idsIn = (value: unknown): string[] => (Array.isArray(value) ? value.map(readId) : []);

/** What there is to choose from when documents become one: the values of all of them, by the filters' names. */
function mergedFields(call: Call, ids: string[]) {
  const merged = ids.map((id) => call.find(documents, id));
  // The Set drops repeated values and keeps the order of first appearance, so the values of the
  // document named first lead.
  const all = <T>(values: T[]) => [...new Set(values)];
  return {
    section: all(merged.flatMap(({ rubriques }) => rubriques)),
    hashtag: all(merged.flatMap(({ hashtags }) => hashtags)),
    sourcesAndScenarios: all(merged.map(({ source }) => `${source ?? 0}||0`)),
    status: all(merged.map(({ status }) => status)),
    relevance: all(merged.flatMap((document) => relevanceOf(document) ?? [])),
  };
}

/** Takes documents out of sight, with the pairs that they are in. */
function trash(call: Call, ids: string[]): void {
  for (const id of ids) {
    throwAway(call.find(documents, id));
    // Each pair is looked at from both sides, since a document may be the master in one and the
    // duplicate in another.
    for (const pair of call.table(name).all()) {
      if ([pair.article_master, pair.article_duplicate].includes(id)) call.table(name).remove(pair.id);
    }
  }
}

const duplicates = resource(name, {
  type: 'CapitalizedDocumentDuplicate',
  // Pairs are numbered after the filter, so their ids run from 1 without gaps. A level of 96 makes
  // a pure duplicate, 95 still a mirror.
  rows: (world) =>
    world.documents
      .filter(({ copyOf }) => copyOf)
      .map(({ id, copyOf }, index) => ({
        id: String(index + 1),
        article_master: copyOf!.id,
        article_duplicate: id,
        duplicateType: copyOf!.level > 95 ? Consts.DUPLICATE_TYPE_PURE : Consts.DUPLICATE_TYPE_MIRROR,
        level: copyOf!.level,
      })),
  relations: { article_master: documents, article_duplicate: documents },
});

const endpoint: Endpoint = {
  ...duplicates,
  routes: {
    'GET /capitalized-documents-duplicates'(call) {
      const id = call.query.text('id');
      const pairs = id ? pairsOf(id, call) : call.table(name).all();
      // The id has already chosen the pairs; it is taken out of the query that goes on to the
      // list.
      return call.list(name, pairs, call.query.with({ id: undefined }));
    },
    'POST /capitalized-documents/check-published-duplicates'(call) {
      // It is the partner that must be published: for a pair of a and b, asking about a gives true
      // only if b has the status "publie".
      const ids = idsIn(call.body.ids);
      const isPublished = (id: string) => call.table(documents).get(id)?.status === 'publie';
      return call
        .table(name)
        .all()
        .some(
          ({ article_master: one, article_duplicate: other }) =>
            (ids.includes(one) && isPublished(other)) || (ids.includes(other) && isPublished(one)),
        );
    },
    'GET /capitalized-documents/:id/duplicate-urls': (call) => call.find(documents).duplicateUrls,
    'POST /capitalized-documents/:id/duplicate-urls'(call) {
      call.need('editor');
      const document = call.find(documents);
      const { body } = call.request;
      const urls = Array.isArray(body) ? body.map(asText).filter(Boolean) : [];
      // Addresses that the document already holds pass without the test, so an old entry doesn't
      // block saving the list. One bad new address refuses the whole list, before anything is
      // stored.
      if (!urls.every((url) => document.duplicateUrls.includes(url) || isWebAddress(url)))
        throw badRequest(NO_ADDRESS);
      document.duplicateUrls = urls;
      return document.duplicateUrls;
    },
    'POST /capitalized-documents/:id/prepare-merge': (call) =>
      mergedFields(call, [call.find(documents).id, ...idsIn(call.body.merge)]),
    'PATCH /capitalized-documents/:id/merge'(call) {
      call.need('editor');
      const kept = call.find(documents);
      const merged = idsIn(call.body.merge).map((id) => call.find(documents, id));
      const fields = isRecord(call.body.mergeFields) ? call.body.mergeFields : {};
      // An empty list is still a choice and goes through the field's reader; only a missing or
      // otherwise falsy value leaves what the kept document has.
      if (fields.section) kept.rubriques = many('rubriques')(fields.section, call.data);
      if (fields.hashtag) kept.hashtags = many('hashtags')(fields.hashtag, call.data);
      // Only the first status of the list is looked at, and it counts only if one of the merged
      // documents has it. Otherwise the kept document stays as it is.
      if (Array.isArray(fields.status))
        kept.status =
          merged.find(({ status }) => status === (fields.status as unknown[])[0])?.status ?? kept.status;
      // The addresses of the merged documents live on in the kept one, each once.
      kept.duplicateUrls = [...new Set([...kept.duplicateUrls, ...merged.map(({ url }) => url)])];
      // Last among the changes, because throwing away touches the documents whose status and
      // address were read above. Those under "delete" go too, but leave nothing behind in the kept
      // one.
      trash(call, [...merged.map(({ id }) => id), ...idsIn(call.body.delete)]);
      // A request that only deletes writes no merge into the record.
      if (merged.length > 0) {
        const mergedDocs = merged.map(({ title }) => ({ title }));
        record(call, `${documents}/${kept.id}`, { action: 'merge', mergedDocs });
      }
      return call.item(documents, kept);
    },
  },
};

export default endpoint;
