/*
 * Draws a native radio input for each choice and translates between the strings of the DOM and the
 * values of the choices. `choiceOf` finds the choice both ways, so reading gives the value from
 * `choices`, or null when nothing fitting is checked. The button variant shares this path and adds
 * a class name and a callback.
 */
import { html } from '@/lib/html';
import ChoiceEditor, { type ChoiceSchema, type ChoiceValue } from '@/ui/form/choices';
import { registerEditor } from '@/ui/form/registry';

interface ButtonSelectSchema extends ChoiceSchema {
  /** Hears each choice of the user. */
  clickAction?(value: ChoiceValue): void;
}

/** Choices of which one can be taken. */
export default class RadioEditor<S extends object = object> extends ChoiceEditor<ChoiceValue, S> {
  template() {
    // The inputs need one common name, because the browser allows one checked radio per name.
    // `cid` steps in where the options give none.
    const { inputId = this.cid, inputName = this.cid } = this.options;
    return html`${this.choices.map(
      ({ value, label, labelHTML }, index) =>
        html`<div class="radio">
          <label for="${inputId}-${index}">
            <input type="radio" name="${inputName}" value="${String(value)}" id="${inputId}-${index}" />
            ${labelHTML ?? html`<span>${label}</span>`}
          </label>
        </div>`,
    )}`;
  }

  attributes() {
    return { role: 'radiogroup' };
  }

  isGroup() {
    return true;
  }

  errorClass() {
    return 'error';
  }

  disable(): void {
    this.setDisabled(true);
  }

  enable(): void {
    this.setDisabled(false);
  }

  focus(): void {
    // A group that has the focus keeps it where it is; otherwise it goes to the checked input, or
    // to the first control.
    if (this.hasFocus()) return;
    (this.el.querySelector<HTMLElement>(':checked') ?? this.controls()[0])?.focus();
  }

  protected showValue(): void {
    const choice = this.choiceOf(this.current);
    for (const input of this.el.querySelectorAll('input')) {
      // An input's value is a string, so the choice is compared as one. Without a matching choice,
      // each input is unchecked.
      input.checked = Boolean(choice) && input.value === String(choice!.value);
    }
  }

  protected readValue(): ChoiceValue {
    return this.choiceOf(this.el.querySelector<HTMLInputElement>(':checked')?.value)?.value ?? null;
  }
}

/** The same as buttons side by side. */
class ButtonSelectEditor extends RadioEditor<ButtonSelectSchema> {
  className() {
    return 'form-buttons';
  }

  protected change(value: ChoiceValue): void {
    // The callback runs after the base class has handled the choice.
    super.change(value);
    this.schema.clickAction?.(value);
  }
}

registerEditor('Radio', RadioEditor);
registerEditor('ButtonSelect', ButtonSelectEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Radio: ChoiceSchema;
    ButtonSelect: ButtonSelectSchema;
  }
}
