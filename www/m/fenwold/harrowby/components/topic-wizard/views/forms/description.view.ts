import '@/corvex/components/upload/avatar-uploader.editor';
import WizardFormView from '@/corvex/components/wizard-generic/wizard-form.view';
import { t } from '@/lib/i18n';
import type { Schema } from '@/ui/form/schema';

const SYNOPSIS_MAX_LENGTH = 100;

/** What a topic is called, and how it looks in lists. */
export default class TopicDescriptionForm extends WizardFormView {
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
    };
  }
}
