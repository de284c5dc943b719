/*
 * Serves the named groups of hashtags. A group holds no list of its members: each hashtag names
 * its group, and both the nested hashtags and their count are read from there.
 */
import { text } from '../core/fields';
import { resource } from '../core/resource';
import type { HashtagGroup } from '../data/types';
import { refuseTakenName } from '../domain/group-names';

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
  check: (group, { table }) => ({ name: refuseTakenName(table('hashtag-groups'), group) }),
  // The hashtags themselves stay and become ungrouped, so none names a group that is gone.
  removed({ id }, { table }) {
    for (const hashtag of table('hashtags').all()) if (hashtag.group === id) hashtag.group = null;
  },
});
