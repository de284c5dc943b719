import '@/corvex/components/upload/avatar-uploader.editor';
import { t } from '@/lib/i18n';
import type { Schema } from '@/ui/form/schema';

const SUMMARY_MAX_LENGTH = 100;

/** The picture and the summary on the card of a group or a topic. The summary's title and hint are keys. */
export function getCardFields(title: string, hint: string): Schema {
  return {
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
      title,
      help: t('korvane:topic-wizard.synopsis-help', { count: SUMMARY_MAX_LENGTH }),
      editorAttrs: { maxlength: SUMMARY_MAX_LENGTH, title: t(hint), placeholder: t(hint) },
    },
  };
}
