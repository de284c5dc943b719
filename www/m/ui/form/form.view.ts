import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Opening, setRendered, View, type AnyCollection, type AnyModel, type ViewOptions } from '@/lib/mvc';
import type { Violation } from '@/lib/server';
import { noteInput } from '@/ui/core/input-guard';
import { returnFocusTo } from '@/ui/core/returning-focus';
import type Editor from './editor';
import { offerPlace } from '@/ui/core/refusals';
import Field from './field.view';
import type { FieldError, FormErrors, Schema, Values } from './schema';
// The plain editors come with every form; whoever names another one imports it.
import './editors/checkbox.editor';
import './editors/checkboxes.editor';
import './editors/number.editor';
import './editors/radio.editor';
import './editors/select.editor';
import './editors/text.editor';
import './editors/text-area.editor';

export interface Fieldset {
  legend?: string;
  fields: readonly string[];
}

export interface FormOptions {
  schema?: Schema;
  /** The first values, where the model has none. */
  data?: Values;
  fieldsets?: readonly Fieldset[];
  formClass?: string;
  /** The label of a button that submits the form. */
  submitButton?: string;
}

/**
 * A form made from a schema. `commit` writes valid values to the model. It triggers "change" and "<field>:change" with
 * itself and the editor, "errors" when values are refused, and "submit" for `onSubmit`.
 *
 * A template of its own places fields by `data-fields="name, summary"`; what it doesn't name goes to `data-fieldsets`.
 */
export default class Form<O extends object = object, M = AnyModel, C = AnyCollection> extends View<
  O & FormOptions,
  M,
  C
> {
  declare private built?: Record<string, Field>;
  /** The values at the opening; none before the form is drawn. */
  declare opening?: Opening;
  /** Fields that nothing was stored for: what they suggest is new when the form is saved. */
  declare private suggested: Set<string>;

  constructor(options?: O & FormOptions & ViewOptions<M, C>) {
    super(options);
    this.el.addEventListener('submit', (event) => {
      event.preventDefault();
      event.stopPropagation();
      this.triggerMethod('submit', event);
    });
    // Fields keep what was typed when the form around them is drawn again.
    this.on('before:render', () => {
      if (this.isRendered()) this.takeFieldsOut();
    });
    // A subclass may still fill in values as it is drawn.
    this.on('render', () => (this.opening ??= new Opening(this.getStored())));
    const leave = offerPlace({ element: this.el, showViolations: (given) => this.takeViolations(given) });
    this.on('before:destroy', () => {
      leave();
      for (const field of Object.values(this.built ?? {})) field.destroy();
    });
  }

  tagName() {
    return 'form';
  }

  className() {
    return this.options.formClass ?? '';
  }

  attributes(): Record<string, string> {
    // Our own messages are shown at the fields.
    return { role: 'form', 'data-fieldsets': '', novalidate: '' };
  }

  schema(): Schema {
    return this.options.schema ?? {};
  }

  data(): Values {
    return this.options.data ?? {};
  }

  fieldsets(): readonly Fieldset[] {
    return this.options.fieldsets ?? [{ fields: Object.keys(this.fields) }];
  }

  template() {
    const { submitButton } = this.options;
    return html`<p class="help-block" global-data-error role="alert"></p>
      ${submitButton && html`<button type="submit" class="btn btn-raised btn-primary">${t(submitButton)}</button>`}`;
  }

  /** The fields by their names. They exist before the form is drawn. */
  get fields(): Record<string, Field> {
    return (this.built ??= this.buildFields());
  }

  getEditor(name: string): Editor | undefined {
    return this.fields[name]?.editor;
  }

  getValue(): Values;
  getValue(name: string): unknown;
  getValue(name?: string): unknown {
    if (name !== undefined) return this.fields[name]?.getValue();
    return Object.fromEntries(Object.entries(this.fields).map(([key, field]) => [key, field.getValue()]));
  }

  /** What there is to save: all of something new, else what differs from the values at the opening. */
  getChanges(): Values {
    const values = this.getValue();
    const isNew = (this.model as AnyModel | undefined)?.isNew() ?? false;
    return isNew || !this.opening ? values : this.opening.changesIn(values);
  }

  setValue(values: Values): void {
    for (const [name, value] of Object.entries(values)) this.fields[name]?.setValue(value);
  }

  /** Checks all values. What is wrong is said at the fields, and answered by their names. */
  validate(): FormErrors | undefined {
    this.showGeneralError('');
    for (const { editor } of Object.values(this.fields)) editor.finish();
    return this.refuse(this.markErrors());
  }

  /** The same for a form that is asked while the user types: he stays where he is. */
  markErrors(): FormErrors {
    const values = this.getValue();
    const errors: FormErrors = {};
    for (const [name, field] of Object.entries(this.fields)) {
      const error = field.el.hidden ? undefined : field.validate(values);
      if (error) errors[name] = error;
    }
    return errors;
  }

  /** Whether all that was typed is in the values. What isn't would be gone with the form, and is refused at its field. */
  mayLeave(): boolean {
    const isTaken = !Object.values(this.fields)
      .map(({ editor }) => editor.finish())
      .includes(false);
    if (!isTaken) this.validate();
    return isTaken;
  }

  /** Checks all values without saying anything. */
  isValid(): boolean {
    const values = this.getValue();
    return Object.values(this.fields).every((field) => field.el.hidden || !field.findError(values));
  }

  /** Writes the values to the model, if all are valid; else answers the errors. */
  commit(): FormErrors | undefined {
    const errors = this.validate();
    if (!errors) (this.model as AnyModel | undefined)?.set(this.getValue());
    return errors;
  }

  /** Shows at each field what the server says against it, and above the form what belongs to none. */
  setApiErrors(violations: readonly Violation[] = []): void {
    const errors: FormErrors = {};
    const others: string[] = [];
    for (const { propertyPath = '', message } of violations) {
      const name = this.fieldOf(propertyPath);
      if (!name) others.push(message);
      else if (errors[name]) errors[name].message += `\n${message}`;
      else errors[name] = { type: 'server', message };
    }
    for (const [name, field] of Object.entries(this.fields)) field.setError(errors[name]);
    this.showGeneralError(others.join('\n'));
    if (violations.length) this.refuse(errors);
  }

  /** Shows those that have a field here, and answers the others. */
  private takeViolations(violations: Violation[]): Violation[] {
    const isOwn = ({ propertyPath = '' }: Violation) => this.fieldOf(propertyPath) !== undefined;
    this.setApiErrors(violations.filter(isOwn));
    return violations.filter((violation) => !isOwn(violation));
  }

  focus(): void {
    Object.values(this.fields)[0]?.focus();
  }

  toggleField(name: string, shown: boolean): void {
    this.fields[name]?.toggle(shown);
  }

  bindUIElements(): this {
    // Otherwise showing the first field would draw the form again.
    setRendered(this, true);
    this.placeFields();
    return super.bindUIElements();
  }

  private getStored(): Values {
    return Object.fromEntries(Object.entries(this.getValue()).filter(([name]) => !this.suggested.has(name)));
  }

  private buildFields(): Record<string, Field> {
    this.suggested = new Set();
    const data = this.data();
    const model = this.model as AnyModel | undefined;
    const fields: Record<string, Field> = {};
    for (const [key, schema] of Object.entries(this.schema())) {
      const known = model?.get(key);
      const value = known === undefined ? data[key] : known;
      if (schema.defaultValue !== undefined && (value ?? null) === null) this.suggested.add(key);
      const field = new Field({ key, schema, value, model, form: this });
      this.listenTo(field.editor, 'change', (editor: Editor) => {
        noteInput(editor.el);
        this.trigger(`${key}:change`, this, editor);
        this.triggerMethod('change', this, editor);
      });
      fields[key] = field;
    }
    return fields;
  }

  private placeFields(): void {
    const placed = new Set<string>();
    const place = (name: string, parent: Element) => {
      const field = this.fields[name];
      if (!field || placed.has(name)) return;
      placed.add(name);
      const el = document.createElement('div');
      parent.append(el);
      this.addRegion(`field:${name}`, { el, replaceElement: true });
      this.showChildView(`field:${name}`, field);
    };
    for (const element of this.el.querySelectorAll<HTMLElement>('[data-fields]')) {
      for (const name of element.dataset.fields!.split(/[\s,]+/)) place(name, element);
    }

    const container = this.el.querySelector('[data-fieldsets]') ?? this.el;
    const button = container.querySelector(':scope > [type="submit"]');
    for (const { legend, fields } of this.fieldsets()) {
      if (fields.every((name) => placed.has(name))) continue;
      const fieldset = document.createElement('fieldset');
      fieldset.className = 'form-fieldset';
      fieldset.dataset.fields = '';
      if (legend)
        fieldset.append(Object.assign(document.createElement('legend'), { textContent: t(legend) }));
      container.insertBefore(fieldset, button);
      for (const name of fields) place(name, fieldset);
    }
  }

  private takeFieldsOut(): void {
    for (const name of Object.keys(this.built ?? {})) {
      if (!this.hasRegion(`field:${name}`)) continue;
      this.detachChildView(`field:${name}`);
      this.removeRegion(`field:${name}`);
    }
  }

  /** The field that a path of the server's belongs to: "informations.emails[0]" means the field "emails". */
  private fieldOf(path: string): string | undefined {
    const names = Object.keys(this.fields);
    const steps = path.replaceAll(/\[(\w+)\]/g, '.$1').split('.');
    const full = steps.join('.');
    return (
      names.find((name) => full === name || full.startsWith(`${name}.`)) ??
      steps.toReversed().find((step) => names.includes(step))
    );
  }

  private refuse(errors: FormErrors): FormErrors | undefined {
    const [first] = Object.keys(errors);
    if (first) returnFocusTo(this.fields[first]);
    else if (!this.generalError()?.textContent) return undefined;
    this.trigger('errors', errors);
    return errors;
  }

  private generalError(): Element | null {
    return this.el.querySelector('[global-data-error]');
  }

  private showGeneralError(message: string): void {
    const place = this.generalError();
    if (place) place.textContent = message;
  }
}

export type { FieldError, FormErrors, Schema, Values };
