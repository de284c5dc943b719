/*
 * Lists the values of a tag definition, whose id travels as `tag`.
 */
import App from '@/app';
import TagValue from '@/corvex/models/tag-value.model';
import { Collection, type Id } from '@/lib/mvc';

export interface TagValuesOptions {
  /** The tag definition whose values are asked for. */
  tag_id: Id;
  with_tags: boolean;
}

export default class TagValues extends Collection<TagValue, TagValuesOptions> {
  static model = TagValue;
  static path = '/tag-values';

  /**
   * A `with_tags` of false becomes undefined, so the query holds either true or no value for it.
   */
  query() {
    return { tag: this.options.tag_id, with_tags: this.options.with_tags || undefined };
  }
}

App.setCollections({ TagValues });
