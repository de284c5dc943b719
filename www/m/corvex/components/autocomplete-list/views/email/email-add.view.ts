/*
 * Turns what is typed into recipients for the picker. `find` offers matching contacts and groups,
 * whose `add` leads to `choose`, while `create` reads the text itself as one or more addresses.
 * Both ways end in `take`, which adds to the shared `items` and closes the form, or in `refuse`,
 * which says why and offers the choice again. The message shown last is kept in `refusal`, so that
 * the next result can dismiss it.
 */
import '@/corvex/stores/contact.store';
import { QUIETLY } from '@/lib/quietly';
import { foldText } from '@/lib/helpers/helpers-string';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import { isEmail } from '@/ui/form/validators';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import ListAdd, { type Choice } from '@/corvex/components/autocomplete-list/views/list-add.view';
import { readAddresses, RECIPIENT_TYPES, type Recipient } from './recipients';

export interface EmailPickerSettings {
  /** Only those who have an address. */
  onlyWithEmail?: boolean;
  /** No other addresses than those of the address book. */
  onlyFromAddressbook?: boolean;
  /** Only contacts who use the platform. */
  usersOnly?: boolean;
  /**
   * An explicit false hides the import button; left out, the button is shown unless the picker is
   * readonly.
   */
  displayContactImport?: boolean;
  /**
   * Left out, it counts as true: the picker notes new addresses unless this is false.
   */
  askForUnknownContactRegistering?: boolean;
  showAddFormDirectly?: boolean;
  placeholder?: string;
}

interface EmailListAddOptions {
  settings: EmailPickerSettings;
  /** A new address was written. */
  onNewAddress(address: string): void;
}

/** The same address may be written twice. */
let written = 0;

/** Finds recipients in the address book, and takes other addresses. */
export default class EmailListAdd extends ListAdd<EmailListAddOptions> {
  /** What is said of the last address, until the next one. */
  declare private refusal?: { dismiss(): void };

  protected async find(query: string) {
    const { onlyWithEmail, usersOnly } = this.options.settings;
    const [contacts, groups] = await Promise.all([
      mainChannel.request('store:contact:getCollection', {
        query,
        useCache: false,
        autocompleteOptions: { usersOnly, onlyWithEmail },
        ...QUIETLY,
      }),
      mainChannel.request('store:contactlist:getCollection', QUIETLY),
    ]);
    // The groups are asked for without the query, so their names are matched here.
    const text = foldText(query);
    const fitting = groups.filter((group) => foldText(group.get('name')).includes(text));
    // The spaces put in front make the text match at the start of a word: "ann" names "bo ann" but
    // not "joanna".
    const isNamed = ({ label }: Choice) => ` ${foldText(label)}`.includes(` ${text}`);
    const found = [
      ...contacts.map((contact) => {
        const name = contact.get('name') || contact.get('fullName');
        const mail = contact.get('fullMail');
        // The label is what `choose` checks as an address. Without one the name stands in, which
        // `onlyWithEmail` then refuses unless it reads as an address itself.
        const recipient = { type: RECIPIENT_TYPES.contact, recordId: contact.id!, label: mail || name };
        return this.choice(recipient, mail ? `${name} (${mail})` : name, name);
      }),
      ...fitting.map((group) => {
        const label = group.get('name');
        const count = group.get('contactsCount') ?? 0;
        const recipient = { type: RECIPIENT_TYPES.group, recordId: group.id!, label, count };
        return this.choice(recipient, `${label} (${count})`, label);
      }),
    ];
    // Enter takes the first one: it mustn't be somebody whose address happens to hold the name of another.
    return found.toSorted((one, other) => Number(isNamed(other)) - Number(isNamed(one)));
  }

  /**
   * Other text stays where it is without a message, so the picker's `holdsText` still finds it and
   * the field's validation can report it.
   */
  addTyped(): void {
    const isAddress = readAddresses(this.text()).length > 0;
    if (isAddress && !this.options.settings.onlyFromAddressbook) this.create(this.text());
  }

  /**
   * True even with `onlyFromAddressbook`, because `create` then tells the user why nothing is
   * added.
   */
  protected canCreate() {
    return true;
  }

  /** No address can come of it. */
  protected isName(text: string) {
    return readAddresses(text).length === 0;
  }

  protected create(text: string) {
    const addresses = readAddresses(text);
    if (this.options.settings.onlyFromAddressbook) this.refuse('user-only');
    else if (!addresses.length) this.refuse('invalid');
    else {
      const type = RECIPIENT_TYPES.contact;
      // All new addresses have record id 0, so ids built as in `choice` would all be
      // "AddressbookContact0"; the counter keeps them apart.
      this.take(...addresses.map((label) => ({ type, recordId: 0, label, id: `new-${++written}` })));
      // Nobody wants to be asked about each of many.
      if (addresses.length === 1) this.options.onNewAddress(addresses[0]!);
    }
  }

  private choice(recipient: Recipient, label: string, name: string) {
    // Gives ids such as "AddressbookContact12", the same form in which the picker builds them for
    // the recipients it is given.
    const id = recipient.type + recipient.recordId;
    return { id, label, name, add: () => this.choose(recipient, id) };
  }

  private choose(recipient: Recipient, id: string): void {
    const needsAddress = this.options.settings.onlyWithEmail && recipient.type === RECIPIENT_TYPES.contact;
    if (needsAddress && !isEmail(recipient.label)) this.refuse('invalid');
    else this.take({ ...recipient, id });
    // The warning must come after `take`, which dismisses whatever `refusal` holds. An empty group
    // is added all the same.
    if (recipient.type !== RECIPIENT_TYPES.group || Number(recipient.count) > 0) return;
    const warning = t('korvane:addressBook.empty-group', { name: recipient.label });
    this.refusal = SnackBarModule().warning(warning);
  }

  private refuse(reason: 'invalid' | 'user-only'): void {
    this.refusal?.dismiss();
    this.refusal = SnackBarModule().error(t(`korvane:addressBook.form-validation-email-${reason}`));
    this.offerChoice();
  }

  private take(...recipients: (Recipient & { id: string })[]): void {
    this.refusal?.dismiss();
    this.options.items.add(recipients);
    this.close();
  }
}
