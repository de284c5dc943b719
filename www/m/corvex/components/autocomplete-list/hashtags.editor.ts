import Hashtags from '@/corvex/collections/hashtags.coll';
import Tags from '@/corvex/collections/tags.coll';
import AdvancedHashtagQueryView from './views/tag/advanced-hashtag-query.view';
import TagValueListView from './views/tag/tag-list.view';
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { Collection, type AnyView } from '@/lib/mvc';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import HashtagAutocomplete from '@/corvex/components/hashtag/hashtag-autocomplete/hashtag-autocomplete.view';

interface HashtagsSchema {
  canCreate?: boolean;
  /** What the field holds, where that isn't what the platform tags its documents with. */
  holds?: 'hashtags' | 'tagValues';
}

abstract class PickerEditor<V, S extends object = object> extends NestedEditor<V, S> {
  regions() {
    return { picker: '.js-picker' };
  }

  template() {
    return html`<div class="js-picker"></div>`;
  }

  protected showValue(): void {
    this.showChildView('picker', this.createPicker());
  }

  protected abstract createPicker(): AnyView;
}

/** The hashtags of something or, on a platform without them, its tag values. */
export default class AutocompleteTag extends PickerEditor<Hashtags | Tags, HashtagsSchema> {
  /** A list of its own: the one that is given changes when it is saved. */
  protected accept(value: unknown): Hashtags | Tags {
    const { holds = getConfig('tags.hasHashtags') ? 'hashtags' : 'tagValues' } = this.schema;
    const given = value instanceof Collection ? value.models : value;
    const members = Array.isArray(given) ? [...(given as object[])] : [];
    return holds === 'hashtags' ? new Hashtags(members) : new Tags(members);
  }

  protected createPicker() {
    const value = this.current!;
    if (value instanceof Tags)
      return new TagValueListView({ tagValues: value, success: () => this.change(value) });
    const canCreateNew = Boolean(this.schema.canCreate);
    const picker = new HashtagAutocomplete({ canAdd: true, canRemove: true, canCreateNew, value });
    this.listenTo(picker, 'input', () => this.change(value));
    return picker;
  }
}

/** The text of a query for hashtags, such as "#solar AND (#storage OR #grid)". */
export class AdvancedAutocompleteTag extends PickerEditor<string> {
  protected accept(value: unknown): string {
    return typeof value === 'string' ? value : '';
  }

  protected createPicker() {
    const picker = new AdvancedHashtagQueryView({ value: this.current! });
    this.listenTo(picker, 'change', (query: string) => this.change(query));
    return picker;
  }
}

registerEditor('AutocompleteTag', AutocompleteTag);
registerEditor('AdvancedAutocompleteTag', AdvancedAutocompleteTag);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteTag: HashtagsSchema;
    AdvancedAutocompleteTag: object;
  }
}
