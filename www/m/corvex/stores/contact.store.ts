import contacts, { type AddressBookContactStore } from './address-book-contact.store';
import groups, { type AddressBookGroupStore } from './address-book-group.store';
import type { StoreAnswers } from './store';

const lookup = ['getCollection'] as const;

/** What the choice of recipients looks up in the address book: people, and whole groups. */
export default {
  contacts: contacts.answer('contact', lookup),
  groups: groups.answer('contactlist', lookup),
};

declare module '@/message-channels' {
  interface MainRequests
    extends
      StoreAnswers<'contact', AddressBookContactStore, typeof lookup>,
      StoreAnswers<'contactlist', AddressBookGroupStore, typeof lookup> {}
}
