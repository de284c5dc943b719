/*
 * Serves the same `tagValues` list as the `tag-values` resource, under the type `Tag`.
 */
import { resource } from '../core/resource';
import { tagValues, type TagValue } from '../data/lists';

declare module '../core/resource' {
  interface Resources {
    tags: TagValue;
  }
}

export default resource('tags', { type: 'Tag', rows: () => tagValues });
