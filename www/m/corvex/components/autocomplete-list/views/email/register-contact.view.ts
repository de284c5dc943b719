/*
 * Offers, in a dialog, to save a mail address that no contact holds yet. offerRegistration() looks
 * the address up first and stops at an exact match; otherwise it loads the groups and opens the
 * dialog around the form. On submit the form sends a new contact to the store, closes the dialog
 * on success and shows the server's violations at its fields on failure.
 */
import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import type AddressBookGroups from '@/corvex/collections/address-book-groups.coll';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import '@/corvex/stores/address-book-contact.store';
import '@/corvex/stores/address-book-group.store';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';
import Dialog, { type DialogContent } from '@/ui/Dialog/Dialog.view';
import Form, { type Schema } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

interface RegisterContactOptions {
  mail: string;
  groups: AddressBookGroups;
  onDontAskAgain(isTicked: boolean): void;
}

/** Puts an address into the address book. */
class RegisterContactForm extends Form<RegisterContactOptions> implements DialogContent {
  declare parentDialog?: Dialog;

  schema(): Schema {
    const { groups, mail } = this.options;
    return {
      mail: {
        title: 'korvane:addressBook.contact-mail',
        help: 'korvane:addressBook.contact-not-in-addressbook',
        editorAttrs: { readonly: true },
        defaultValue: mail,
      },
      name: {
        title: 'korvane:addressBook.contact-name',
        validators: ['required'],
        editorAttrs: { 'data-autofocus': true },
      },
      groups: {
        type: 'Checkboxes',
        title: 'korvane:addressBook.contact-groups',
        options: groups.map((group) => ({ value: group.id!, label: group.get('name') })),
      },
      dontAskAgain: { type: 'Checkbox', title: 'korvane:addressBook.dont-ask-again' },
    };
  }

  onRender() {
    // It counts however the dialog ends.
    this.on('dontAskAgain:change', () => this.options.onDontAskAgain(Boolean(this.getValue('dontAskAgain'))));
  }

  onSubmit() {
    // Nothing is sent while validate() returns something truthy, for instance when the required
    // name is empty.
    if (this.validate()) return false;
    // The tick is reported through its own callback and is no part of a contact, so it is taken
    // out before the rest is sent.
    const { dontAskAgain: _choice, ...data } = this.getValue();
    void mainChannel.request('store:address-book-contact:create', {
      collection: new AddressBookContacts(),
      model: new AddressBookContact(),
      data,
      success: () => {
        SnackBarModule().success(t('korvane:addressBook.contact-is-saved'));
        this.parentDialog?.close();
      },
      error: (_contact, { responseJSON }, event) => {
        // Only violations can be shown at the fields, and only while the form still exists. In
        // other cases the event isn't prevented and keeps its default handling.
        if (!responseJSON?.violations?.length || this.isDestroyed()) return;
        event.preventDefault();
        this.setApiErrors(responseJSON.violations);
      },
    });
    return undefined;
  }
}

/** Offers to register an address that the address book doesn't hold. */
export async function offerRegistration(
  mail: string,
  onDontAskAgain: (isTicked: boolean) => void,
): Promise<void> {
  const found = await mainChannel.request('store:address-book-contact:getCollection', {
    query: mail,
    autocompleteOptions: { onlyWithEmail: true },
  });
  // The search may also return contacts that merely resemble the query, so the full address is
  // compared. The comparison is strict: a difference in case already counts as another address.
  if (found.some((contact) => contact.get('fullMail') === mail)) return;
  const groups = await mainChannel.request('store:address-book-group:getCollection');
  new Dialog({
    title: t('korvane:addressBook.add-contact-modal-title'),
    confirmLabel: t('korvane:addressBook.btn-modal-add'),
    childView: new RegisterContactForm({ mail, groups, onDontAskAgain }),
    maxWidth: 480,
  });
}
