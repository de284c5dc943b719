/*
 * Serves the groups of the address book, each with the number of its contacts. Contacts hold the
 * ids of their groups, so the count is made from them, and a removed group has to be taken out of
 * them.
 */
import { text } from '../core/fields';
import { resource } from '../core/resource';
import { contactGroups, type ContactGroup } from '../data/contacts';
import { refuseTakenName } from '../domain/group-names';

declare module '../core/resource' {
  interface Resources {
    'addressbook-groups': ContactGroup;
  }
}

export default resource('addressbook-groups', {
  type: 'AddressBookGroup',
  rows: contactGroups,
  show: ({ id }, { table }) => ({
    contactsCount: table('addressbook-contacts').filter(({ groups }) => groups.includes(id)).length,
  }),
  write: 'editor',
  accepts: { name: text({ required: true, max: 100 }) },
  blank: () => ({ name: '' }),
  // The whole group is passed on, with the table in which its name could be taken.
  check: (group, { table }) => ({ name: refuseTakenName(table('addressbook-groups'), group) }),
  removed({ id }, call) {
    for (const contact of call.table('addressbook-contacts').filter(({ groups }) => groups.includes(id))) {
      // Puts a new array in place of the old one, without the removed id; the contact’s other
      // groups stay.
      contact.groups = contact.groups.filter((group) => group !== id);
      // Users stay in the address book as long as they have an account.
      if (call.query.flag('delete_contacts') && !contact.userId) call.remove('addressbook-contacts', contact);
    }
  },
});
