/*
 * Builds the wizard's form for a topic's name, card and contribution settings. The card fields and
 * the contribution fields come from shared helpers, and the template sets out the first group
 * under its own fieldset.
 */
import {
  getFormContributeSchema,
  initContributeForm,
} from '@/corvex/components/contribute-settings/contribute-settings';
import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import { arePagesOpenToContributions } from '@/corvex/helpers/helpers-contribute';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { Schema } from '@/ui/form/schema';
import { getCardFields } from '@/fenwold/harrowby/components/explorer/forms/card-fields';

/** What a topic is called, how it looks in lists, and whether readers add to it. */
export default class TopicDescriptionForm extends WizardFormView {
  updateSchema(schema: Schema): Schema {
    // Later entries win: a field from the helpers replaces one of the same name from the base
    // schema.
    return {
      ...schema,
      name: {
        type: 'Text',
        title: 'korvane:topic-wizard.name',
        validators: [{ type: 'required', message: 'main:formErrorGeneric.error-required' }],
      },
      ...getCardFields('korvane:topic-wizard.synopsis', 'korvane:topic-wizard.synopsis-tooltip'),
      ...getFormContributeSchema(this.model, this),
    };
  }

  template() {
    // The names in data-fields must match keys of the schema. The heading is always in the markup,
    // and is hidden when pages aren't open to contributions.
    return html`${super.template()}
      <div class="form-fieldset" data-fields="name, picture, summary"></div>
      <h3 class="can-contribute-header" ${!arePagesOpenToContributions() && html`hidden`}>
        ${t('korvane:topic-wizard.contributions')}
      </h3>`;
  }

  onRender() {
    // It gets the same model as the schema's contribution fields did.
    initContributeForm(this, this.model);
  }
}
