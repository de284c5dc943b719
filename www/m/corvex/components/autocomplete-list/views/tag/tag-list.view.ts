/*
 * Fills the chip picker base with tags: the form and the chips share one collection, so a tag
 * added by the form appears as a chip through the collection's update.
 */
import Tags from '@/corvex/collections/tags.coll';
import type Tag from '@/corvex/models/tag.model';
import ListAddNoAutocomplete from '@/corvex/components/autocomplete-list/views/list-add-no-autocomplete.view';
import ListMainView, {
  type ListMainOptions,
} from '@/corvex/components/autocomplete-list/views/list-main.view';

interface TagListOptions extends ListMainOptions<Tag> {
  /** Edited in place. */
  tagValues?: Tags;
}

/** Tags with values, for platforms without hashtags. */
export default class TagValueListView extends ListMainView<Tag, TagListOptions> {
  initialize({ tagValues }: TagListOptions) {
    this.items = tagValues ?? new Tags();
  }

  export() {
    return this.items.map((tag) => tag.id);
  }

  /**
   * A tag named "Color" with the value "red" reads "Color:red".
   */
  protected getLabel(tag: Tag) {
    return `${tag.get('tag').name}:${tag.get('value')}`;
  }

  protected getListAdd() {
    return new ListAddNoAutocomplete({ items: this.items });
  }
}
