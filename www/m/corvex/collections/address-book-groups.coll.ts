/*
 * Binds the group model to its path; importing the module registers the collection with App.
 */
import App from '@/app';
import AddressBookGroup from '@/corvex/models/address-book-group.model';
import { Collection } from '@/lib/mvc';

export default class AddressBookGroups extends Collection<AddressBookGroup> {
  static model = AddressBookGroup;
  static path = '/addressbook-groups';
}

App.setCollections({ AddressBookGroups });
