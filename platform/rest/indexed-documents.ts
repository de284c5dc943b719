import type { Call } from '../core/call';
import { many } from '../core/fields';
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

/** The web finds all; the other data sources hold what sources of their kind have published. */
const isOfSource = ({ table, query }: Call) => {
  const wanted = query.text('datasource');
  return ({ source }: CapturedDocument) =>
    !['press', 'patents'].includes(wanted) || table('sources').get(source ?? '')?.mode === wanted;
};

/** What the platform holds already is left out. */
function search(call: Call): object {
  const belongs = isOfSource(call);
  const captured = new Set(
    call
      .table('capitalized-documents')
      .all()
      .map(({ origin }) => origin),
  );
  return searchDocuments(
    name,
    call,
    call.table(name).filter((document) => belongs(document) && !captured.has(document.id)),
  );
}

/** Whoever takes what a colleague has taken meanwhile gets that document, filed in his sections as well. */
function takeOnce(call: Call, id: string, values: Record<string, unknown>): CapturedDocument {
  const taken = call
    .table('capitalized-documents')
    .find(({ origin, status }) => origin === id && status !== 'trash');
  if (!taken) return take(call, id, values);
  const sections = many('rubriques')(values.rubriques, call.data);
  const rubriques = [...new Set([...taken.rubriques, ...sections])];
  return call.change('capitalized-documents', taken, { ...values, rubriques });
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
      return call.item('capitalized-documents', takeOnce(call, asText(indexedDocument), values));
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
