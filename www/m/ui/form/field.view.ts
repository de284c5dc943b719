/*
 * Draws one row of a form and links an editor to its label, hints and error line. The editor is
 * made in `initialize`, so values can be read and checked before anything is drawn. A check asks
 * the editor, then its validators; `setError` keeps the answer and carries it over to the classes,
 * the message and the ARIA attributes. Ids that start with the view's `cid` tie these parts
 * together.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type AnyModel } from '@/lib/mvc';
import type Editor from './editor';
import type { FormHost } from './editor';
import { editorClass } from './registry';
import type { FieldError, FieldSchema, Values } from './schema';
import { findError, isRequirement } from './validators';

interface FieldViewOptions {
  key: string;
  schema: FieldSchema;
  value: unknown;
  form?: FormHost;
}

/** "postalCode" as a label: "Postal code". */
function labelOf(key: string): string {
  // Only a small letter followed by a capital is split: "links.site" gives "Links site", "userID"
  // gives "User id".
  const words = key
    .replaceAll(/[._]/g, ' ')
    .replaceAll(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase();
  return words.charAt(0).toUpperCase() + words.slice(1);
}

/** One field of a form: its label, its editor, and what is wrong with its value. */
export default class Field extends View<FieldViewOptions, AnyModel> {
  declare readonly editor: Editor;
  declare private error?: FieldError;

  initialize() {
    const { key, schema, value, form } = this.options;
    // Dots become underscores in ids and input names, so "links.site" is sent as "links_site"; the
    // key itself stays as it is.
    const name = key.replaceAll('.', '_');
    const editor = new (editorClass(schema.type))({
      key,
      schema,
      value,
      form,
      model: this.model,
      inputId: `${this.cid}-${name}`,
      inputName: name,
    });
    Object.assign(this, { editor });
    this.listenTo(editor, 'change', () => {
      // Only a field already marked is judged again, so nobody is told off while first typing. A
      // server's message goes as soon as the new value passes the checks here.
      if (this.error) this.setError(this.findError(form?.getValue()));
    });
  }

  className() {
    const { key, schema } = this.options;
    return [
      'form-group',
      `field-${key}`,
      schema.validators?.some(isRequirement) && 'required',
      schema.fieldClass,
    ]
      .filter(Boolean)
      .join(' ');
  }

  regions() {
    return { editor: { el: '[data-editor]', replaceElement: false } };
  }

  template() {
    const { key, schema } = this.options;
    const { title = labelOf(key), titleHTML, noLabel, help, hint } = schema;
    const hasLabel = !noLabel && (titleHTML || title);
    return html`${hasLabel && html`<label class="control-label" id="${this.cid}_label">${titleHTML ?? t(title!)}</label>`}
      ${hint && html`<div class="help-block form-hint">${t(hint)}</div>`}
      <div data-editor></div>
      <div class="help-inline" data-error id="${this.cid}-error" aria-live="polite"></div>
      ${help && html`<div class="help-block">${t(help)}</div>`}`;
  }

  onRender() {
    const { editor } = this;
    const { key, schema } = this.options;
    this.showChildView('editor', editor);
    const label = this.el.querySelector('label');
    const control = editor.el.matches('[id]') ? editor.el : editor.el.querySelector('[id]');
    if (editor.isGroup()) {
      // A label's `for` can point to one control only, so a group is named by `aria-labelledby`. A
      // role the editor has set itself is kept.
      editor.el.role ??= 'group';
      if (label) editor.el.setAttribute('aria-labelledby', label.id);
    } else if (label && control) label.htmlFor = control.id;
    else control?.setAttribute('aria-label', t(schema.title ?? labelOf(key)));
  }

  getValue(): unknown {
    return this.editor.getValue();
  }

  setValue(value: unknown): void {
    this.editor.setValue(value);
  }

  focus(): void {
    // It may stand in a section that is closed.
    this.el.closest('details')?.setAttribute('open', '');
    this.editor.focus();
  }

  /** Says at the field what is wrong with its value. */
  validate(values?: Values): FieldError | undefined {
    this.setError(this.findError(values));
    return this.error;
  }

  setError(error?: FieldError): void {
    this.error = error;
    const { el, editor } = this;
    const errorClass = editor.errorClass();
    el.classList.toggle('has-error', Boolean(error));
    // `classList` throws on an empty name, so an editor without a class of its own is passed over.
    if (errorClass) editor.el.classList.toggle(errorClass, Boolean(error));
    const message = el.querySelector(`[id="${this.cid}-error"]`);
    // With `isShown` the reason already stands inside the editor, and the line here stays empty.
    if (message) message.textContent = error && !error.isShown ? t(error.message) : '';
    // The hyphen ends the prefix: "c1-" doesn't match the inputs of "c12-name".
    for (const control of el.querySelectorAll(`[id^="${this.cid}-"]:is(input, select, textarea)`)) {
      if (error) control.setAttribute('aria-invalid', 'true');
      else control.removeAttribute('aria-invalid');
      control.setAttribute('aria-describedby', `${this.cid}-error`);
    }
  }

  toggle(shown: boolean): void {
    this.el.hidden = !shown;
  }

  findError(values?: Values): FieldError | undefined {
    const { editor } = this;
    // The editor comes first: a date it can't read has the value null, which "required" would
    // otherwise report as missing.
    return editor.validate() ?? findError(editor.validators(), editor.getValue(), values);
  }
}
