/*
 * Offers the choices in a native select. The DOM holds strings, so `choiceOf` finds the choice
 * that belongs to one, and its own value is what gets returned.
 */
import { html } from '@/lib/html';
import ChoiceEditor, { type ChoiceSchema, type ChoiceValue } from '@/ui/form/choices';
import { registerEditor } from '@/ui/form/registry';

export default class SelectEditor extends ChoiceEditor {
  declare readonly el: HTMLSelectElement;

  tagName() {
    return 'select';
  }

  className() {
    return 'form-control';
  }

  template() {
    // Without an empty choice, the browser would show the first one as if it were chosen.
    const isOpen = !this.choiceOf(this.current);
    return html`${isOpen && html`<option value="" hidden></option>`}
    ${this.choices.map(({ value, label }) => html`<option value="${value}">${label}</option>`)}`;
  }

  protected showValue(): void {
    // A value that is not among the choices is shown as '', which fits the hidden option of the
    // template.
    this.el.value = String(this.choiceOf(this.current)?.value ?? '');
  }

  protected readValue(): ChoiceValue {
    // The hidden option's empty string turns into null unless a choice matches it.
    return this.choiceOf(this.el.value)?.value ?? null;
  }
}

registerEditor('Select', SelectEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Select: ChoiceSchema;
  }
}
