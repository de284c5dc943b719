import { View, type AnyModel } from '@/lib/mvc';
import type Form from './form.view';
import type { FieldError, FieldOptions, Validator } from './schema';

/** What fields and editors may ask of their form, whatever its model is. */
export type FormHost = Pick<
  Form,
  'el' | 'fields' | 'getEditor' | 'getValue' | 'setValue' | 'toggleField' | 'triggerMethod'
>;

export interface EditorOptions<S extends object = object> {
  schema?: FieldOptions & S;
  /** The name of the field. */
  key?: string;
  value?: unknown;
  form?: FormHost;
  /** The id and the name of the input. */
  inputId?: string;
  inputName?: string;
}

const CONTROLS = 'input, select, textarea, button';

/**
 * The base of all editors: they hold a value, show it, and read what the user makes of it. They trigger "change",
 * "focus" and "blur" with themselves.
 */
export default class Editor<V = unknown, S extends object = object> extends View<EditorOptions<S>, AnyModel> {
  declare protected current: V | null;

  initialize() {
    const { value } = this.options;
    this.current = this.accept(value ?? this.schema.defaultValue ?? null);
    this.on('render', () => {
      this.prepareControls();
      this.showValue();
    });
    this.el.addEventListener('input', () => this.readInput());
    this.el.addEventListener('focusin', (event) => this.reportFocus('focus', event));
    this.el.addEventListener('focusout', (event) => this.reportFocus('blur', event));
  }

  get schema(): FieldOptions & Partial<S> {
    return this.options.schema ?? {};
  }

  get value(): V | null {
    return this.getValue();
  }

  getValue(): V | null {
    return this.current;
  }

  setValue(value: unknown): void {
    this.current = this.accept(value);
    if (this.isRendered()) this.showValue();
  }

  /**
   * The form is about to be sent, or to go: takes what was typed, though the user hasn't pressed "Add" for it. Answers
   * false when something that can't be taken stays in the input.
   */
  finish(): boolean {
    return true;
  }

  focus(): void {
    if (!this.hasFocus()) this.controls()[0]?.focus();
  }

  blur(): void {
    if (this.hasFocus()) (document.activeElement as HTMLElement).blur();
  }

  hasFocus(): boolean {
    return this.el.contains(document.activeElement);
  }

  setDisabled(disabled: boolean): void {
    for (const control of this.controls()) control.toggleAttribute('disabled', disabled);
  }

  /** Several inputs under one label. */
  isGroup(): boolean {
    return false;
  }

  /** What is asked of the whole value. */
  validators(): readonly Validator[] {
    return this.schema.validators ?? [];
  }

  /** The class of an editor whose value is refused. */
  errorClass(): string {
    return '';
  }

  /** What is wrong with the input itself, before anyone judges the value. */
  validate(): FieldError | undefined {
    return undefined;
  }

  /** What a given value means to this editor. */
  protected accept(value: unknown): V | null {
    return value as V | null;
  }

  /** Writes the value to the inputs. */
  protected showValue(): void {}

  /** Reads the value from the inputs. */
  protected readValue(): V | null {
    return this.current;
  }

  protected controls(): HTMLElement[] {
    const inner = [...this.el.querySelectorAll<HTMLElement>(CONTROLS)];
    return this.el.matches(CONTROLS) ? [this.el] : inner;
  }

  protected readInput(): void {
    this.change(this.readValue());
  }

  /** The user's own change. */
  protected change(value: V | null): void {
    this.current = value;
    this.trigger('change', this);
  }

  private prepareControls(): void {
    const { inputId, inputName } = this.options;
    const controls = this.controls();
    const [first] = controls;
    if (!first) return;
    if (!this.isGroup()) {
      if (inputId) first.id = inputId;
      if (inputName) first.setAttribute('name', inputName);
    }
    for (const [name, value] of Object.entries(this.schema.editorAttrs ?? {})) {
      if (name === 'disabled') this.setDisabled(Boolean(value));
      else if (name === 'class') first.classList.add(...String(value).split(' ').filter(Boolean));
      else if (value !== false) first.setAttribute(name, value === true ? '' : String(value));
    }
  }

  private reportFocus(type: 'focus' | 'blur', event: FocusEvent): void {
    // From one of its inputs to the next, the focus stays.
    if (!this.el.contains(event.relatedTarget as Node | null)) this.trigger(type, this);
  }
}
