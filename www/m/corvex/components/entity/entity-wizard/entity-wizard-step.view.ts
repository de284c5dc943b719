import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import type { FieldSpec } from '@/corvex/stores/fields';

/** The base of the steps in which an entity is edited: forms for some of its fields. */
export default class EntityWizardStep extends WizardFormView {
  static stepKey = '';
  /** As the stepper shows it. */
  static stepTitle = '';
  static stepFields: readonly string[] = [];

  /** What the step adds to the fields that are saved. */
  getSerializationProperties(): FieldSpec {
    return {};
  }
}
