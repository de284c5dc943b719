import App from '@/app';
import { Consts } from '@/consts';
import { t } from '@/lib/i18n';
import { many, RelationalModel, restUrl, type Collection, type Id } from '@/lib/mvc';
import AddressBookGroup from './address-book-group.model';

/** The account of a contact who uses the platform. */
export interface ContactUser {
  name: string;
  login: string;
  email: string;
  /** The group that he belongs to on the platform, not one of the address book. */
  group?: { name: string };
}

export interface AddressBookContactAttributes {
  id: Id;
  name: string;
  mail: string;
  comment: string;
  groups: Collection<AddressBookGroup>;
  user?: ContactUser | null;
  /** The next four are how lists show a contact: what his account says comes first. */
  fullName: string;
  fullMail: string;
  groupName: string;
  userStatus: string;
}

/** A field that an account answers for, and that only others can change. */
const ownField = (field: 'name' | 'mail', read: (user: ContactUser) => string) => ({
  transient: true,
  get(contact: AddressBookContact) {
    const user = contact.get('user');
    return (user && read(user)) || (contact.get(field) ?? '');
  },
  set: (value: string, contact: AddressBookContact) => (contact.get('user') ? {} : { [field]: value }),
});

/** Somebody to whom newsletters and documents can be sent. */
export default class AddressBookContact extends RelationalModel<AddressBookContactAttributes> {
  static type = Consts.TYPE_ADDRESS_BOOK_CONTACT;
  static path = '/addressbook-contacts';

  static relations() {
    return { groups: many(AddressBookGroup) };
  }

  static computed() {
    return {
      fullName: ownField('name', ({ name, login }) => `${name} (${login})`.trim()),
      fullMail: ownField('mail', ({ email }) => email),
      groupName: {
        transient: true,
        get: (contact: AddressBookContact) =>
          contact
            .get('groups')
            .map((group) => group.get('name'))
            .toSorted()
            .join(', '),
      },
      userStatus: {
        transient: true,
        get: (contact: AddressBookContact) =>
          contact.get('user')?.group?.name ?? t('korvane:addressBook.external-user'),
      },
    };
  }

  url(options: { export?: boolean } = {}) {
    return restUrl(`${this.path()}${options.export ? '/export' : ''}`);
  }
}

App.setModels({ AddressBookContact });
