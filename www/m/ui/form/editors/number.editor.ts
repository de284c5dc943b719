/*
 * Edits a number in the browser's own number input. `accept` turns values from outside as well as
 * the typed string into a number or null, so an empty field reads as null. Input that the browser
 * can't parse leaves `el.value` empty too, which is why `validate` asks the element's validity and
 * not the value.
 */
import { currentLanguage } from '@/lib/i18n';
import Editor from '@/ui/form/editor';
import { registerEditor } from '@/ui/form/registry';
import type { FieldError } from '@/ui/form/schema';

/** The sign before the decimals. */
const decimalSign = (language: string) =>
  new Intl.NumberFormat(language).formatToParts(0.5).find(({ type }) => type === 'decimal')?.value;

export default class NumberEditor extends Editor<number> {
  declare readonly el: HTMLInputElement;

  initialize() {
    super.initialize();
    this.el.addEventListener('beforeinput', (event) => this.keepComma(event));
  }

  tagName() {
    return 'input';
  }

  className() {
    return 'form-control';
  }

  attributes() {
    return { type: 'number', step: 'any' };
  }

  template(): unknown {
    return undefined;
  }

  validate(): FieldError | undefined {
    return this.el.validity.badInput
      ? { type: 'number', message: 'main:formErrorGeneric.error-number' }
      : undefined;
  }

  /** Whoever writes 2,5 in a browser of a language with a decimal point would get 25: it drops the comma. */
  private keepComma(event: InputEvent): void {
    if (!event.data?.includes(',')) return;
    // Steps in only where the app's language has a decimal comma and the browser's has not, such
    // as German in an English browser: there 2,5 is entered as 2.5.
    if (decimalSign(currentLanguage()) !== ',' || decimalSign(navigator.language) === ',') return;
    event.preventDefault();
    // A number input doesn't tell where its caret is; the command inserts the text there, as
    // typing would.
    document.execCommand('insertText', false, event.data.replace(',', '.'));
  }

  protected accept(value: unknown): number | null {
    // Null becomes the string 'null', which is not a number, and so null again; 0 stays 0.
    const number = Number.parseFloat(String(value));
    return Number.isNaN(number) ? null : number;
  }

  protected showValue(): void {
    this.el.value = this.current === null ? '' : String(this.current);
  }

  protected readValue(): number | null {
    return this.accept(this.el.value);
  }
}

registerEditor('Number', NumberEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Number: object;
  }
}
