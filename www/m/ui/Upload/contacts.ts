import type { Id } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';
import type { UploadOptions } from './Upload.view';

/** Where a file of contacts goes to be checked, before anything is saved. */
export const contactsUpload = (group?: { id?: Id }): UploadOptions => ({
  url: getQivRestUrl('/addressbook-contacts/import'),
  fieldName: 'import_file',
  accept: '.csv',
  data: { import_mode: 'simulation', ...(group?.id != null && { default_group_id: String(group.id) }) },
});
