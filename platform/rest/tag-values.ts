/*
 * Offers tag values as a REST resource that can be filtered by tag id; the tag itself is sent when
 * `with_tags` asks for it.
 */
import { resource } from '../core/resource';
import { tagValues, type TagValue } from '../data/lists';

declare module '../core/resource' {
  interface Resources {
    'tag-values': TagValue;
  }
}

export default resource('tag-values', {
  type: 'TagValue',
  rows: () => tagValues,
  show: ({ tag }, { query }) => ({ tag: query.flag('with_tags') ? tag : undefined }),
  filters: { tag: ({ tag }, ids) => ids.includes(tag.id) },
});
