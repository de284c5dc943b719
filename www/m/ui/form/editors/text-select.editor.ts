import type { AnyCollection } from '@/lib/mvc';
import { mainChannel, type MainRequests } from '@/message-channels';
import { hashtagSuggestions } from '@/ui/core/hashtag-suggestions';
import Suggestions from '@/ui/core/suggestions';
import { registerEditor } from '@/ui/form/registry';
import TextEditor from './text.editor';

interface TextSelectSchema {
  /** The requests that find what suits the text; their objects have a `value`. */
  stores?: readonly ListRequest[];
}

/** The requests that find objects by a text. */
type ListRequest = {
  [Name in keyof MainRequests]: MainRequests[Name] extends (request: {
    query: string;
  }) => PromiseLike<AnyCollection>
    ? Name
    : never;
}[Extract<keyof MainRequests, `store:${string}:getCollection`>];

/** A line of text that offers what is known already. Any other text is as good. */
export default class TextSelectEditor extends TextEditor<TextSelectSchema> {
  declare private suggestions?: Suggestions<string>;

  initialize() {
    super.initialize();
    this.on('attach', () => (this.suggestions = this.createSuggestions()));
    this.on('before:destroy', () => this.suggestions?.destroy());
  }

  protected createSuggestions(): Suggestions<string> {
    return new Suggestions<string>(this.el, {
      search: async (query) => {
        const { stores = [] } = this.schema;
        if (!query || !stores.length) return undefined;
        const ask = (store: ListRequest): PromiseLike<AnyCollection> => mainChannel.request(store, { query });
        const lists = await Promise.all(stores.map(ask));
        return lists.flatMap((list) => list.models.map((model) => model.get('value') as string));
      },
      labelOf: String,
      pick: (value) => this.take(value),
    });
  }

  protected take(value: string): void {
    this.setValue(value);
    this.change(value);
    this.trigger('selected', this);
  }
}

/** A line of text in which hashtags are completed. */
class TextSelectAdvancedEditor extends TextSelectEditor {
  protected createSuggestions() {
    return hashtagSuggestions(this.el, (text) => this.take(text));
  }
}

registerEditor('TextSelect', TextSelectEditor);
registerEditor('TextSelectAdvanced', TextSelectAdvancedEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    TextSelect: TextSelectSchema;
    TextSelectAdvanced: object;
  }
}
