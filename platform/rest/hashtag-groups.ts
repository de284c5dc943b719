import { text } from '../core/fields';
import { resource } from '../core/resource';
import { words } from '../core/words';
import type { HashtagGroup } from '../data/types';

declare module '../core/resource' {
  interface Resources {
    'hashtag-groups': HashtagGroup;
  }
}

export default resource('hashtag-groups', {
  type: 'HashtagGroup',
  rows: (world) => world.hashtagGroups,
  relations: {
    hashtags: ({ id }, call) =>
      call
        .table('hashtags')
        .filter(({ group }) => group === id)
        .map((hashtag) => call.nested('hashtags', hashtag)),
  },
  show: ({ id }, { table }) => ({
    hashtagsCount: table('hashtags').filter(({ group }) => group === id).length,
  }),
  write: 'editor',
  accepts: { name: text({ required: true }) },
  blank: () => ({ name: '' }),
  check: ({ id, name }, { table }) => ({
    name:
      table('hashtag-groups').find(
        (other) => other.id !== id && other.name.toLowerCase() === name.toLowerCase(),
      ) && words('Another group has this name.', 'Un autre groupe porte ce nom.'),
  }),
  removed({ id }, { table }) {
    for (const hashtag of table('hashtags').all()) if (hashtag.group === id) hashtag.group = null;
  },
});
