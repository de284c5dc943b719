import type { ContributeHelper } from '@/corvex/components/entity/entity-wizard/contribution-form.view';
import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import type Dashboard from '@/corvex/models/dashboard.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type Form from '@/ui/form/form.view';
import type { Schema } from '@/ui/form/schema';

interface DescriptionOptions {
  /** Comes where readers can contribute to topics. */
  contributions?: ContributeHelper;
}

const SYNOPSIS_MAX_LENGTH = 100;

/** What a topic is called, how it looks in lists, and whether readers add to it. */
export default class TopicDescriptionForm extends WizardFormView<DescriptionOptions> {
  updateSchema(schema: Schema): Schema {
    const tooltip = t('korvane:topic-wizard.synopsis-tooltip');
    return {
      ...schema,
      name: {
        type: 'Text',
        title: 'korvane:topic-wizard.name',
        validators: [{ type: 'required', message: 'main:formErrorGeneric.error-required' }],
      },
      picture: {
        type: 'AvatarUploader',
        title: 'korvane:topic-wizard.photo',
        crop: true,
        cropType: 'image',
        cropPathProperty: 'imageCropPath',
        viewport: { width: 300, height: 200 },
        boundary: { width: 500, height: 300 },
      },
      summary: {
        type: 'TextArea',
        title: 'korvane:topic-wizard.synopsis',
        help: t('korvane:topic-wizard.synopsis-help', { count: SYNOPSIS_MAX_LENGTH }),
        editorAttrs: { maxlength: SYNOPSIS_MAX_LENGTH, title: tooltip, placeholder: tooltip },
      },
      ...this.options.contributions?.getFormContributeSchema(this.topic(), this.form()),
    };
  }

  template() {
    return html`${super.template()}
      <div class="form-fieldset" data-fields="name, picture, summary"></div>
      ${
        this.options.contributions &&
        html`<h3 class="can-contribute-header">${t('korvane:topic-wizard.contributions')}</h3>`
      }`;
  }

  onRender() {
    this.options.contributions?.initContributeForm(this.form(), this.topic());
  }

  /** The working copy has all that a topic has. */
  private topic(): Dashboard {
    return this.model as unknown as Dashboard;
  }

  private form(): Form {
    return this as unknown as Form;
  }
}
