import App from '@/app';
import { Consts } from '@/consts';
import { many, RelationalModel, type Actions, type Collection, type Id } from '@/lib/mvc';
import type AddressBookContact from './address-book-contact.model';

export interface AddressBookGroupAttributes {
  id: Id;
  name: string;
  /** As the server counted them; the list may hold fewer. */
  contactsCount?: number;
  contacts: Collection<AddressBookContact>;
  /** Whether the address book shows this group now. */
  selected?: boolean;
}

export default class AddressBookGroup extends RelationalModel<AddressBookGroupAttributes> {
  static type = Consts.TYPE_ADDRESS_BOOK_GROUP;
  static path = '/addressbook-groups';

  static relations() {
    return { contacts: many('AddressBookContact') };
  }

  actions(): Actions {
    const path = this.path();
    return {
      deleteWithContacts: { path, query: { delete_contacts: true } },
      rename: { path, method: 'update' },
    };
  }
}

App.setModels({ AddressBookGroup });
