import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import type { Schema } from '@/ui/form/schema';
import { getCardFields } from '../../../explorer/forms/card-fields';

/** What a topic is called, and how it looks in lists. */
export default class TopicDescriptionForm extends WizardFormView {
  updateSchema(schema: Schema): Schema {
    return {
      ...schema,
      name: {
        type: 'Text',
        title: 'korvane:topic-wizard.name',
        validators: [{ type: 'required', message: 'main:formErrorGeneric.error-required' }],
      },
      ...getCardFields('korvane:topic-wizard.synopsis', 'korvane:topic-wizard.synopsis-tooltip'),
    };
  }
}
