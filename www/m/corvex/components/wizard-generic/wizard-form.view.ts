// Beside the plain editors, the server's descriptions of forms name these three.
import '@/corvex/components/treeview/treeview-select.editor';
import '@/ui/form/editors/date.editor';
import '@/ui/form/editors/file-uploader.editor';
import type { AnyModel } from '@/lib/mvc';
import { getFieldsFromContext } from '@/ui/form/context';
import Form, { type FormErrors, type Schema, type Values } from '@/ui/form/form.view';
import type { WizardStepOptions } from './wizard-step.view';

interface WizardFormOptions extends WizardStepOptions {
  fieldNames?: readonly string[];
}

/** A step that edits some fields of the wizard's object, as the server describes them. */
export default class WizardFormView<O extends object = object> extends Form<O & WizardFormOptions, AnyModel> {
  className() {
    return 'wizard-form';
  }

  schema(): Schema {
    const { context, fieldNames = [] } = this.options;
    return this.updateSchema(getFieldsFromContext(fieldNames, context).schema);
  }

  data(): Values {
    const { context, fieldNames = [] } = this.options;
    return getFieldsFromContext(fieldNames, context).data;
  }

  /** Adds fields to those that the server describes, or changes them. */
  updateSchema(schema: Schema): Schema {
    return schema;
  }

  onSubmit(): void {
    const errors = this.commit();
    if (errors) this.onErrors(errors);
    else this.options.parentView.triggerMethod('formSubmitted');
  }

  /** The user goes elsewhere: what is written stays, valid or not. */
  keepInput(): boolean {
    this.model.set(this.getValue());
    return this.isValid();
  }

  onErrors(_errors: FormErrors): void {}

  onCancel(_event?: MouseEvent): void {}
}
