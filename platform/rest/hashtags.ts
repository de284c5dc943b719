import type { Call } from '../core/call';
import { one, text } from '../core/fields';
import { resource } from '../core/resource';
import { words } from '../core/words';
import type { Hashtag } from '../data/types';

declare module '../core/resource' {
  interface Resources {
    hashtags: Hashtag;
  }
}

const VALUE = /^[a-zA-Z0-9À-ž:._-]+$/;

/** What carries a hashtag, by the names under which the client asks for the numbers. */
const carriers = ({ id }: Hashtag, { world }: Call) => ({
  documents: world.documents.filter(({ hashtagIds }) => hashtagIds.includes(id)),
  entities: world.entities.filter(({ hashtagIds }) => hashtagIds.includes(id)),
  sources: [],
  lists: [],
});

export default resource('hashtags', {
  type: 'Hashtag',
  rows: (world) => world.hashtags,
  relations: { group: 'hashtag-groups' },
  show(hashtag, call) {
    const counts = (['documents', 'sources', 'entities', 'lists'] as const).filter((name) =>
      call.query.flag(`count_${name}`),
    );
    if (counts.length === 0) return {};
    const carried = carriers(hashtag, call);
    return Object.fromEntries(
      counts.map((name) => [`count${name.charAt(0).toUpperCase()}${name.slice(1)}`, carried[name].length]),
    );
  },
  filters: {
    filter_group: ({ group }, groups) => group !== null && groups.includes(group),
    document_id: ({ id }, documents, { world }) =>
      world.documents.some((document) => documents.includes(document.id) && document.hashtagIds.includes(id)),
  },
  write: 'editor',
  accepts: { value: text({ required: true, max: 80, pattern: VALUE }), group: one('hashtag-groups') },
  blank: () => ({ value: '', group: null }),
  check: ({ id, value }, { table }) => ({
    value:
      table('hashtags').find(
        (other) => other.id !== id && other.value.toLowerCase() === value.toLowerCase(),
      ) && words('This hashtag exists already.', 'Ce hashtag existe déjà.'),
  }),
  actions: {
    'GET /:id/usage': (call) => ({
      newsletters: [],
      hashtagDocsSources: carriers(call.find('hashtags'), call).documents.length,
    }),
  },
});
