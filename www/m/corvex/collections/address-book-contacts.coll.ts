import App from '@/app';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import { PageableCollection, type Actions, type Id } from '@/lib/mvc';

export interface AddressBookContactsOptions {
  query: string;
  /** The members of this group only. */
  group_id: Id;
  /** Tells to which group of the platform a contact with an account belongs. */
  with_usergroups: boolean;
  autocompleteOptions: { usersOnly?: boolean; onlyWithEmail?: boolean };
}

export default class AddressBookContacts extends PageableCollection<
  AddressBookContact,
  AddressBookContactsOptions
> {
  static model = AddressBookContact;
  static path = '/addressbook-contacts';

  firstState() {
    return { pageSize: this.mode === 'client' ? 100 : 12, sortKey: 'fullName' };
  }

  query() {
    const { group_id, with_usergroups, query, autocompleteOptions = {} } = this.options;
    return {
      with_groups: true,
      filter_group: group_id || undefined,
      with_usergroups: with_usergroups || undefined,
      q: query,
      users_only: autocompleteOptions.usersOnly || undefined,
      only_with_email: autocompleteOptions.onlyWithEmail,
    };
  }

  actions(): Actions {
    return { import: `${AddressBookContacts.path}/import` };
  }

  /** Shows a page of what these options ask for, and nothing of what was asked for before. */
  search({
    page = 1,
    ...options
  }: Partial<AddressBookContactsOptions> & { page?: number }): JQuery.Promise<unknown> {
    this.options = options;
    return this.getPage(page);
  }
}

App.setCollections({ AddressBookContacts });
