/*
 * Edits a record through a form of its own, whose values are the value of this editor. Changes
 * inside are passed on as changes of the whole, and a check from outside runs the checks of the
 * members. With `foldItems` the record sits in a `details` element, whose summary is written anew
 * from what the inputs show. Importing the module registers the type "Object".
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { findRefused } from '@/ui/core/returning-focus';
import Form from './form.view';
import NestedEditor from './nested-editor';
import { registerEditor } from './registry';
import type { FieldError, Schema, Values } from './schema';

interface ObjectSchema {
  subSchema: Schema;
  /** In a list, a record that is already there is one line, which opens. */
  foldItems?: boolean;
}

/** What an input shows to the user. */
function shownText(input: Element): string {
  // A select shows the text of its option, not the value behind it.
  if (input instanceof HTMLSelectElement) return input.selectedOptions[0]?.text ?? '';
  const { type, value, checked } = input as HTMLInputElement;
  return ['checkbox', 'radio'].includes(type) && !checked ? '' : value;
}

/** A record, whose members have fields of their own. */
export default class ObjectEditor extends NestedEditor<Values, ObjectSchema> {
  declare private form: Form;

  initialize() {
    super.initialize();
    // HTML doesn't allow a form inside a form, hence the div.
    this.form = new Form({ tagName: 'div', schema: this.schema.subSchema, data: this.current ?? {} });
    this.listenTo(this.form, 'change', () => this.change(this.getValue()));
    // Editors have given their texts the usual form by then.
    this.el.addEventListener('change', () => this.sumUp());
    // "toggle" doesn't bubble, so only a capturing listener hears it from the `details` inside.
    this.el.addEventListener('toggle', () => this.sumUp(), { capture: true });
  }

  regions() {
    return { form: '.js-form' };
  }

  template() {
    const form = html`<div class="js-form"></div>`;
    if (!this.schema.foldItems) return form;
    // A new record starts open, ready to be filled in.
    return html`<details ${!this.current && html`open`}>
      <summary><div class="bbf-list-modal"></div></summary>
      ${form}
    </details>`;
  }

  onRender() {
    this.showChildView('form', this.form);
  }

  getValue(): Values {
    return this.form.getValue();
  }

  focus(): void {
    const folded = this.el.querySelector<HTMLElement>(':scope > details:not([open]) > summary');
    // A refused member comes before the closed summary line; with neither, the base class decides.
    const place = findRefused(this.el) ?? folded;
    if (place) place.focus();
    else super.focus();
  }

  validate(): FieldError | undefined {
    // `markErrors` marks every wrong member but leaves the focus alone, so this can run while the
    // user types.
    const [first] = Object.values(this.form.markErrors());
    if (!first) return undefined;
    this.el.querySelector('details')?.setAttribute('open', '');
    // `isShown` keeps the outer field from repeating the message.
    return { ...first, isShown: true };
  }

  protected showValue(): void {
    this.form.setValue(this.current ?? {});
    this.sumUp();
  }

  private sumUp(): void {
    const place = this.el.querySelector('.bbf-list-modal');
    if (!place) return;
    const inputs = this.form.el.querySelectorAll(':is(input, select, textarea):not(.form-pane *)');
    const texts = [...inputs].map(shownText);
    // Empty texts are dropped: "a", "" and "b" give "a · b".
    place.textContent = texts.filter(Boolean).join(' · ') || t('main:form.new-item');
  }
}

registerEditor('Object', ObjectEditor);

declare module './schema' {
  interface EditorSchemas {
    Object: ObjectSchema;
  }
}
