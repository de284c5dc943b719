import type { AnyCollection, AnyModel } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import { nameByLabel } from '@/ui/core/floating-label';
import MDCComponent from '@/ui/mdc-base/component';
export interface MDCTextFieldOptions {
  /** Lies in the field and rises when there is a text. A label in the markup wins. */
  label?: string;
}

/**
 * A text input with a label inside. Triggers "change" with the DOM event when the user has finished a change. The
 * element that the input's `aria-controls` names is its help.
 */
export default class MDCTextField<
  O extends MDCTextFieldOptions = MDCTextFieldOptions,
  M = AnyModel,
  C = AnyCollection,
> extends MDCComponent<O, M, C> {
  declare native: HTMLInputElement;

  normalizeUiTemplate() {
    const { el } = this;
    const { label } = this.options;
    el.classList.add('mdc-text-field');
    if (!el.querySelector('.mdc-text-field__input')) {
      const input = document.createElement('input');
      input.className = 'mdc-text-field__input';
      el.append(input);
    }
    if (label && !el.querySelector('.mdc-floating-label')) {
      el.append(div('mdc-floating-label', label));
    }
    this.native = el.querySelector<HTMLInputElement>('.mdc-text-field__input')!;
    // The style sheet sees by it whether the field is empty.
    this.native.placeholder ||= ' ';
    nameByLabel(this.native, el.querySelector('.mdc-floating-label'), `${this.cid}-label`);
    const help = this.native.getAttribute('aria-controls');
    if (help) this.native.setAttribute('aria-describedby', help);
  }

  initialSyncWithDOM() {
    this.listen('change', (event) => {
      if (event.target === this.native) this.triggerMethod('change', event);
    });
  }

  getInputElement(): HTMLInputElement | undefined {
    return this.native;
  }

  getValue(): string {
    return this.native.value;
  }

  setValue(value: string): void {
    this.native.value = value;
  }

  isDisabled(): boolean {
    return this.native.disabled;
  }

  setDisabled(disabled: boolean): void {
    this.native.disabled = disabled;
  }

  isValid(): boolean {
    return this.native.ariaInvalid !== 'true' && this.native.validity.valid;
  }

  /** Marks what only the screen can judge; the input's own rules count all the same. */
  setValid(valid: boolean): void {
    this.native.ariaInvalid = String(!valid);
  }

  isRequired(): boolean {
    return this.native.required;
  }

  setRequired(required: boolean): void {
    this.native.required = required;
  }

  getPattern(): string {
    return this.native.pattern;
  }

  setPattern(pattern: string): void {
    this.native.pattern = pattern;
  }

  getMinLength(): number {
    return this.native.minLength;
  }

  setMinLength(minLength: number): void {
    this.native.minLength = minLength;
  }

  getMaxLength(): number {
    return this.native.maxLength;
  }

  /** A negative number takes the limit away. */
  setMaxLength(maxLength: number): void {
    if (maxLength < 0) this.native.removeAttribute('maxlength');
    else this.native.maxLength = maxLength;
  }

  getMin(): string {
    return this.native.min;
  }

  setMin(min: string): void {
    this.native.min = min;
  }

  getMax(): string {
    return this.native.max;
  }

  setMax(max: string): void {
    this.native.max = max;
  }

  getStep(): string {
    return this.native.step;
  }

  setStep(step: string): void {
    this.native.step = step;
  }

  /** Puts the caret behind the text. */
  focus(): void {
    const { native } = this;
    native.focus();
    // Numbers and dates have no caret that could be moved.
    if (native.selectionEnd !== null) native.setSelectionRange(native.value.length, native.value.length);
  }

  focusAndSelect(): void {
    this.native.select();
  }
}
