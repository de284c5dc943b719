/*
 * Edits a yes or no value with a single tick box. Values from outside are turned into a boolean
 * first, and reading the box gives a boolean as well.
 */
import { html } from '@/lib/html';
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';

/** A box to tick, before its label. */
export default class CheckboxEditor extends Editor<boolean> {
  className() {
    return 'checkbox form-checkbox';
  }

  template() {
    return html`<input type="checkbox" />`;
  }

  /**
   * The strings "0" and "false" count as no, though JavaScript takes them for true; "1" is yes,
   * and null is no.
   */
  protected accept(value: unknown): boolean {
    return Boolean(value) && value !== '0' && value !== 'false';
  }

  protected showValue(): void {
    this.input().checked = Boolean(this.current);
  }

  protected readValue(): boolean {
    return this.input().checked;
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}

registerEditor('Checkbox', CheckboxEditor);
// A second name for the same editor.
registerEditor('MDCCheckbox', CheckboxEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Checkbox: object;
    MDCCheckbox: object;
  }
}
