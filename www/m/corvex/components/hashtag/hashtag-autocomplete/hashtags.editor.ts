/*
 * Lets a form edit a list of hashtags with the picker, and registers that editor when the module
 * is loaded. The list made by accept() is handed to a picker in showValue(), and what the picker
 * reports as changed goes to change().
 */
import Hashtags from '@/corvex/collections/hashtags.coll';
import type Hashtag from '@/corvex/models/hashtag.model';
import { html } from '@/lib/html';
import { Collection } from '@/lib/mvc';
import NestedEditor from '@/ui/form/nested-editor';
import { registerEditor } from '@/ui/form/registry';
import HashtagAutocomplete from './hashtag-autocomplete.view';

interface HashtagsSchema {
  /**
   * The picker also requires the user's right to add hashtags.
   */
  canCreate?: boolean;
}

/** The hashtags of something. */
export default class AutocompleteTag extends NestedEditor<Hashtags, HashtagsSchema> {
  regions() {
    return { picker: '.js-picker' };
  }

  template() {
    return html`<div class="js-picker"></div>`;
  }

  /** A list of its own: the one that is given changes when it is saved. */
  protected accept(value: unknown): Hashtags {
    return new Hashtags(value instanceof Collection ? ([...value.models] as Hashtag[]) : []);
  }

  protected showValue(): void {
    const picker = new HashtagAutocomplete({
      canAdd: true,
      canRemove: true,
      canCreateNew: Boolean(this.schema.canCreate),
      value: this.current!,
    });
    // The picker changes the list it was given in place, once the choice is validated, and passes
    // on that same object.
    this.listenTo(picker, 'input', (value: Hashtags) => this.change(value));
    this.showChildView('picker', picker);
  }
}

registerEditor('AutocompleteTag', AutocompleteTag);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    AutocompleteTag: HashtagsSchema;
  }
}
