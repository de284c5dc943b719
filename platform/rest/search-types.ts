import { Consts } from '@/consts';
import { formContext } from '../core/context';
import { isRecord } from '../core/form';
import { routes } from '../core/resource';
import { words } from '../core/words';
import { fromForm, searchDocuments } from '../documents';

const TYPES = [
  Consts.TYPE_CAPITALIZED_DOCUMENT,
  Consts.TYPE_INDEXED_DOCUMENT,
  Consts.TYPE_ENTITY,
  Consts.TYPE_DASHBOARD,
  Consts.TYPE_WIDGET,
  Consts.TYPE_NEWSLETTER,
  Consts.TYPE_COMPANY,
];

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
  'POST /tineye/search': ({ body }) => ({ results: [], searched: isRecord(body) ? body : {} }),
});
