import { html } from '@/lib/html';
import Form from './form.view';
import NestedEditor from './nested-editor';
import { registerEditor } from './registry';
import type { FieldError, Schema, Values } from './schema';

interface ObjectSchema {
  subSchema: Schema;
}

/** A record, whose members have fields of their own. */
export default class ObjectEditor extends NestedEditor<Values, ObjectSchema> {
  declare private form: Form;

  initialize() {
    super.initialize();
    this.form = new Form({ tagName: 'div', schema: this.schema.subSchema, data: this.current ?? {} });
    this.listenTo(this.form, 'change', () => this.change(this.getValue()));
  }

  regions() {
    return { form: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    this.showChildView('form', this.form);
  }

  getValue(): Values {
    return this.form.getValue();
  }

  validate(): FieldError | undefined {
    const [first] = Object.values(this.form.validate() ?? {});
    return first && { ...first, isShown: true };
  }

  protected showValue(): void {
    this.form.setValue(this.current ?? {});
  }
}

registerEditor('Object', ObjectEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    Object: ObjectSchema;
  }
}
