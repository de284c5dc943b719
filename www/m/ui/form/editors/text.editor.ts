/*
 * Edits a string in an input: `accept` makes a string of what comes in, `showValue` writes it to
 * the element and `readValue` takes it back. Subclasses can change the element or its attributes
 * and keep this path.
 */
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';

/** One line of text. */
export default class TextEditor<S extends object = object> extends Editor<string, S> {
  declare readonly el: HTMLInputElement;

  tagName() {
    return 'input';
  }

  className() {
    return 'form-control';
  }

  attributes(): Record<string, string> {
    return { type: 'text' };
  }

  template(): unknown {
    return undefined;
  }

  protected accept(value: unknown): string {
    // Null and undefined become '', while 0 is kept as '0'.
    return value == null ? '' : String(value as string | number);
  }

  protected showValue(): void {
    this.el.value = this.current ?? '';
  }

  protected readValue(): string {
    return this.el.value;
  }
}

class HiddenEditor extends TextEditor {
  attributes() {
    return { type: 'hidden' };
  }
}

registerEditor('Text', TextEditor);
registerEditor('Hidden', HiddenEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Text: object;
    Hidden: object;
  }
}
