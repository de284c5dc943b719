import Hashtags from '@/corvex/collections/hashtags.coll';
import Tags from '@/corvex/collections/tags.coll';
import DocumentTagFactory, {
  type DocumentTagFactoryOptions,
} from '@/corvex/components/autocomplete-list/views/document-tag/document-tag-factory.view';
import Hashtag from '@/corvex/models/hashtag.model';
import Tag from '@/corvex/models/tag.model';
import { getConfig } from '@/lib/helpers/helpers';
import type { Id } from '@/lib/mvc';

/** A hashtag or a tag as the classic pages write it. */
export interface ClassicTag {
  _id: Id;
  _value: string;
  /** The definition that a plain tag's value belongs to. */
  _tag?: { _name: string };
}

export interface HashtagListOptions extends DocumentTagFactoryOptions {
  tags?: readonly ClassicTag[];
}

function convertHashtags(records: readonly ClassicTag[]): Hashtags {
  return new Hashtags(
    records.map(({ _id, _value }) => {
      const hashtag = Hashtag.findOrCreate({ id: _id });
      if (!hashtag.get('value')) hashtag.set({ value: _value });
      return hashtag;
    }),
  );
}

function convertTags(records: readonly ClassicTag[]): Tags {
  return new Tags(
    records.map(({ _id, _value, _tag }) => {
      const tag = Tag.findOrCreate({ id: _id });
      if (!tag.get('tag') && _tag) tag.set({ tag: Object.assign({ name: _tag._name }, _tag) });
      if (!tag.get('value')) tag.set({ value: _value });
      return tag;
    }),
  );
}

/** The hashtags of a document in a classic page, which knows them already and hands them over. */
export default class HashtagListView extends DocumentTagFactory<HashtagListOptions> {
  initialize() {
    this.convertClassicTags();
  }

  protected needsFetching(): boolean {
    return this.options.needFetching === true;
  }

  private convertClassicTags(): void {
    const { tags } = this.options;
    if (tags)
      this.collection = getConfig('tags.hasHashtags') === true ? convertHashtags(tags) : convertTags(tags);
  }
}
