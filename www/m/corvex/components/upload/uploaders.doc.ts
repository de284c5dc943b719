/*
 * Describes a page of examples with forms whose editors send files or offer choices from the
 * platform. The imports without names run the modules of the editors, which register themselves
 * under the names that the schemas use as their type. Each example pairs a schema with starting
 * values.
 */
import '@/corvex/components/treeview/treeview-select.editor';
import './attachment-uploader.editor';
import './avatar-uploader.editor';
import type { WidgetDoc } from '@/ui/core/widget-doc';
import '@/ui/form/editors/autocomplete-owners.editor';
import '@/ui/form/editors/file-uploader.editor';
import Form, { type Schema, type Values } from '@/ui/form/form.view';

const example = (title: string, schema: Schema, data: Values = {}) => ({
  title,
  // The form is built only when the example is shown, and anew at each call.
  view: () => new Form({ schema, data }),
});

/**
 * The check at the end compares the object with WidgetDoc but keeps its own narrower type.
 */
export default {
  name: 'Editors that ask the platform',
  set: 'Forms',
  text: 'They send files, or choose among what the platform holds.',
  examples: [
    example(
      'Pictures and files',
      {
        avatar: {
          type: 'AvatarUploader',
          title: 'AvatarUploader',
          cropType: 'avatar',
          viewport: { width: 200, height: 200 },
          boundary: { width: 300, height: 300 },
          avatarSize: '100px',
        },
        logo: { type: 'FileUploader', title: 'FileUploader' },
        file: { type: 'AttachmentUploader', title: 'AttachmentUploader', multiple: true },
      },
      { avatar: 'avatar-AB-3' },
    ),
    example(
      'People and sections',
      {
        owners: { type: 'AutocompleteOwners', title: 'AutocompleteOwners' },
        sections: { type: 'TreeviewSelect', title: 'TreeviewSelect', multiple: true },
      },
      { owners: ['1'], sections: ['2'] },
    ),
  ],
} satisfies WidgetDoc;
