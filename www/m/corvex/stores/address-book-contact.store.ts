/*
 * Answers requests about the contacts of the address book. Lists and single records are left to
 * the base store, and this class adds an import from a file and an export to one. An import fills
 * the list that the caller already holds, while an export hands nothing back.
 */
import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import { downloadFileBasic } from '@/lib/helpers/helpers-files';
import Store, { type StoreAnswers, type StorePromise, type StoreRequest } from './store';

interface ImportRequest extends StoreRequest<AddressBookContacts> {
  /** The list that the new contacts join. */
  collection: AddressBookContacts;
  /** `import_mode` and `import_file`, with one contact in each line. */
  data: FormData;
}

export class AddressBookContactStore extends Store<AddressBookContact, AddressBookContacts> {
  static model = AddressBookContact;
  static collection = AddressBookContacts;

  /** Sends a file of contacts. */
  bulkAdd(request: ImportRequest): StorePromise<AddressBookContacts> {
    const { collection, data } = request;
    // The rows are added to the caller's own list, which is also what the promise gives. Contacts
    // that were in it stay.
    const read = (answer: unknown) => {
      collection.add(answer as object[], { parse: true });
      return collection;
    };
    return this.send(request, { about: collection, method: 'POST', action: 'import', data, read });
  }

  /** Downloads all contacts. */
  export(): void {
    // The new contact only lends its address. The promise is dropped, so callers can't tell when
    // the download ends.
    void downloadFileBasic('contacts.csv', new AddressBookContact().url({ export: true }));
  }
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete', 'bulkAdd', 'export'] as const;

export default new AddressBookContactStore().answer('address-book-contact', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'address-book-contact',
    AddressBookContactStore,
    typeof operations
  > {}
}
