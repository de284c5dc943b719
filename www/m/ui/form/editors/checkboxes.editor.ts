/*
 * Edits a list of values with one tick box per choice. The boxes can only hold strings, so values
 * are turned into strings to tick them and looked up among the choices again when read.
 */
import { html } from '@/lib/html';
import ChoiceEditor, { type ChoiceSchema, type ChoiceValue } from '@/ui/form/choices';
import { registerEditor } from '@/ui/form/registry';

/** Choices of which any number can be taken. */
export default class CheckboxesEditor extends ChoiceEditor<ChoiceValue[]> {
  template() {
    return html`${this.choices.map(
      ({ value, label, labelHTML }) =>
        html`<label class="checkbox">
          <input type="checkbox" value="${String(value)}" />
          ${labelHTML ?? html`<span>${label}</span>`}
        </label>`,
    )}`;
  }

  className() {
    return 'form-checkboxes';
  }

  /**
   * Keeps the base editor from putting the field's id and name on the first box alone.
   */
  isGroup() {
    return true;
  }

  protected accept(value: unknown): ChoiceValue[] {
    return Array.isArray(value) ? (value as ChoiceValue[]) : [];
  }

  protected showValue(): void {
    // `[1, 2]` ticks the boxes "1" and "2". A value that no choice has ticks nothing, and is gone
    // from the list after the user's next change.
    const chosen = new Set(this.current!.map(String));
    for (const input of this.el.querySelectorAll('input')) input.checked = chosen.has(input.value);
  }

  protected readValue(): ChoiceValue[] {
    // The result follows the order of the boxes, not the order of ticking, and has the values as
    // the choices define them.
    return [...this.el.querySelectorAll<HTMLInputElement>(':checked')].map(
      (input) => this.choiceOf(input.value)!.value,
    );
  }
}

registerEditor('Checkboxes', CheckboxesEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Checkboxes: ChoiceSchema;
  }
}
