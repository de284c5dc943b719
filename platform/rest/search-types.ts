/*
 * Answers the routes around searching with sample data: the names of the searchable types, the
 * context of the MetaSearch form, and two picture searches. Both of these start from the
 * `capitalized-documents` table. The search for faces hands a selection of it to
 * `searchDocuments`, while the search for copies makes up its results from the world's first
 * sources, by arithmetic on their position and without chance.
 */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { formContext } from '../core/context';
import { isoDate } from '../core/dates';
import { asText } from '../core/form';
import { routes } from '../core/resource';
import { words } from '../core/words';
import { domainOf, fromForm, searchDocuments } from '../domain/documents';

const TYPES = [
  Consts.TYPE_CAPITALIZED_DOCUMENT,
  Consts.TYPE_INDEXED_DOCUMENT,
  Consts.TYPE_ENTITY,
  Consts.TYPE_DASHBOARD,
  Consts.TYPE_WIDGET,
  Consts.TYPE_NEWSLETTER,
  Consts.TYPE_COMPANY,
];

/** Pretends that newspapers print the picture of a document, some of them on several pages. */
function copiesOf({ body, table, world, request }: Call): object {
  // An unknown `documentId` is no error: the picture's address, the world's present time and the
  // request's host then stand in for the document's own.
  const document = table('capitalized-documents').get(asText(body.documentId));
  // A relative `src` is completed with the host of the request; an absolute one keeps its own.
  const src = new URL(asText(body.src), `${request.protocol}://${request.host}`).href;
  const day = (seconds: number) => isoDate(seconds).slice(0, 19).replace('T', ' ');
  // Copies are dated backwards from here, by a day for each step of source and page. The third
  // source (index 2) has 1 + 6 % 5 = 2 pages, dated two and three days earlier.
  const seen = document?.timestamp ?? world.now;
  return {
    document: {
      url: document?.url ?? src,
      date: day(seen),
      domain: document ? domainOf(document) : request.host,
    },
    image: { width: 960, height: 640 },
    results: world.sources.slice(0, 14).map((source, index) => ({
      image_url: src,
      domain: domainOf(source),
      isStock: index === 2,
      width: 960 - index * 40,
      height: 640 - index * 26,
      size: 180_000 - index * 9000,
      backlinks: Array.from({ length: 1 + ((index * 3) % 5) }, (_, page) => ({
        url: `${source.url}/archive/${index + 1}/${page + 1}`,
        date: day(seen - (index + page) * 86_400),
        fileName: `picture-${index + 1}.jpg`,
      })),
    })),
  };
}

/**
 * The search for faces takes the pictured documents whose id divides by 97, such as 97 or 194; an
 * id that is no number gives NaN and drops out.
 */
export default routes({
  'GET /search-types': () => TYPES.map((name) => ({ name })),
  'GET /MetaSearch/context': formContext('MetaSearch', {
    query: { type: 'Text', title: words('Search for', 'Rechercher') },
  }),
  /** Pretends that some documents with a picture show the same faces. */
  'POST /img_reco/search': (call) =>
    searchDocuments(
      'capitalized-documents',
      fromForm(call),
      call
        .table('capitalized-documents')
        .filter(({ id, picture }) => picture !== '' && Number(id) % 97 === 0),
    ),
  'POST /tineye/search': copiesOf,
});
