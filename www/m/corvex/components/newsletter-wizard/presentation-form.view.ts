import type { WizardStepOptions } from '@/corvex/components/wizard-generic/wizard-step.view';
import type { AnyModel } from '@/lib/mvc';
import { getFieldsFromContext } from '@/ui/form/context';
import Form, { type Schema, type Values } from '@/ui/form/form.view';

type PresentationFormOptions = Partial<Pick<WizardStepOptions, 'context' | 'parentView'>>;

/** The base of the forms that edit some of the presentation of a working copy. */
export default abstract class PresentationForm extends Form<PresentationFormOptions, AnyModel> {
  abstract fieldNames(): readonly string[];

  schema(): Schema {
    return getFieldsFromContext(this.fieldNames(), this.options.context).schema;
  }

  data(): Values {
    return getFieldsFromContext(this.fieldNames(), this.options.context).data;
  }

  onSubmit(): void {
    if (!this.commit()) this.options.parentView?.triggerMethod('formSubmitted');
  }

  /** The user goes elsewhere: what is written stays, valid or not. */
  keepInput(): boolean {
    this.model.set(this.getValue());
    return this.isValid();
  }
}
