import { Events } from '@/events';
import type { Id, ViewOptions } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { contactsUpload } from '@/ui/Upload/contacts';
import Upload, { type UploadOptions } from '@/ui/Upload/Upload.view';

/** What the server read in a file of contacts. */
export interface ContactsCheck {
  /** They don't come from a file that could be chosen again. */
  isTyped?: boolean;
  contacts: { name: string; mail: string; comment?: string; groups?: { id: Id }[] }[];
  /** What is wrong, by the contact's place in the list. */
  validations: Record<string, { violations?: { propertyPath?: string; message: string }[] }>;
}

interface UploadBatchOptions extends Partial<UploadOptions> {
  /** The group of the address book that receives the contacts. */
  group?: { id?: Id };
}

/** Sends a file of contacts to be checked; nothing is saved yet. */
export default class UploadBatchView extends Upload {
  constructor({ group, ...options }: UploadBatchOptions & ViewOptions = {}) {
    super({ ...contactsUpload(group), ...options });
  }

  onUploadSuccess(answer: ContactsCheck) {
    ventChannel.trigger(Events.ADDRESS_BOOK_IMPORT_VALIDATION, answer);
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** A file of contacts was checked, and waits for the user's word. */
    [Events.ADDRESS_BOOK_IMPORT_VALIDATION](check: ContactsCheck): void;
  }
}
