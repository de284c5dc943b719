import type { Call } from '../core/call';
import { asText } from '../core/form';
import { resource, type Endpoint } from '../core/resource';
import { capture, type CapturedDocument } from '../data/captured';
import { documentSearch, searchDocuments, shownMembers } from '../domain/documents';
import { take } from '../sources/take';

declare module '../core/resource' {
  interface Resources {
    'indexed-documents': CapturedDocument;
  }
}

const name = 'indexed-documents';

const documents = resource(name, {
  type: 'IndexedDocument',
  rows: ({ found, now }) => found.map((document) => capture(document, now)),
  relations: { attachments: () => [] },
  show: (document, call) => ({
    ...shownMembers(document, call),
    status: undefined,
    state: undefined,
    rubriques: undefined,
    hashtags: undefined,
    entities: undefined,
    // Nobody has added it yet.
    datetimeCapitalize: undefined,
    datetimePublish: undefined,
    datetimeValidation: undefined,
    body: call.query.flag('with_body') ? document.body : undefined,
  }),
  ...documentSearch,
  pageSize: 25,
});

/** What the platform holds already is left out. */
function search(call: Call): object {
  const captured = new Set(
    call
      .table('capitalized-documents')
      .all()
      .map(({ origin }) => origin),
  );
  return searchDocuments(
    name,
    call,
    call.table(name).filter(({ id }) => !captured.has(id)),
  );
}

const endpoint: Endpoint = {
  ...documents,
  routes: {
    ...documents.routes,
    'GET /indexed-documents': search,
    // The documents of other platforms come from the same data sources here.
    'GET /external-documents': search,
    'GET /external-documents/:id': (call) => call.item(name, call.find(name)),
    'POST /capitalized-documents/from-indexed-document'(call) {
      const { indexedDocument, ...values } = call.body;
      return call.item('capitalized-documents', take(call, asText(indexedDocument), values));
    },
    /** The query names the page of a search, which is taken in whole. */
    'POST /indexed-documents/capitalize'(call) {
      const answer = search(call) as { 'hydra:member': { '@id': string }[] };
      const ids = answer['hydra:member'].map((document) => document['@id'].split('/').pop()!);
      for (const id of ids) take(call, id, call.body);
      return { capitalized: ids.length };
    },
  },
};

export default endpoint;
