/*
 * Offers to save a newly written address in the address book. The address is looked up first; if
 * it is unknown, a dialog with a contact form opens, and its confirm event leads to `register`,
 * which creates the contact. The caller's `isWanted` is asked after each wait, since the user may
 * have moved on meanwhile. The promise ends when the dialog is gone, so a caller that awaits it
 * asks about one address at a time.
 */
import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import { bookText } from '@/corvex/components/address-book/modal-params';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import '@/corvex/stores/address-book-contact.store';
import '@/corvex/stores/address-book-group.store';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { mainChannel, ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import type { Values } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

const loadForm = lazy(() => import('@/corvex/components/address-book/modal-simple-contact.view'));

/** The dialog stays until the server has taken the contact, so that a refusal loses nothing. */
function register({ id: _id, ...data }: Values, dialog: Dialog): void {
  dialog.setWaiting(true);
  void mainChannel.request('store:address-book-contact:create', {
    collection: new AddressBookContacts(),
    model: new AddressBookContact(),
    data,
    success: () => {
      SnackBarModule().success(bookText('contact-is-saved'));
      dialog.close();
    },
    // Just the waiting ends here; the dialog stays open with what was entered, ready for another
    // try.
    error: () => dialog.setWaiting(false),
  });
}

/** Ends when its dialog has closed. */
async function addNewConfirmedEmailsToAddressbook(mail: string, isWanted: () => boolean): Promise<void> {
  const [groups, SimpleContact] = await Promise.all([
    mainChannel.request('store:address-book-group:getCollection'),
    loadForm(),
  ]);
  // Loading the groups and the form takes time, in which the user may have returned to the field.
  if (!isWanted()) return;
  const model = new AddressBookContact({ mail });
  const form = new SimpleContact({
    params: { action: 'add', groups, model, readonly: { mail: true }, useDontAskAgainCheckbox: true },
  });
  const dialog = new Dialog({
    title: bookText('add-contact-modal-title'),
    childView: form,
    confirmButton: false,
    cancelButton: false,
    maxWidth: 480,
  });
  dialog.listenTo(ventChannel, {
    [Events.BUTTON_CONFIRM_MODAL]: (values?: Values) => values && register(values, dialog),
    [Events.HIDE_MODAL]: () => dialog.close(),
  });
  // Closing without saving also ends the wait, so the caller isn't told whether the contact was
  // registered.
  await new Promise((resolve) => dialog.on('destroy', resolve));
}

/** Offers to register an address that the address book doesn't hold, if that is still wanted when all is known. */
export async function addNewEmailsToAddressbook(mail: string, isWanted: () => boolean): Promise<void> {
  const found = await mainChannel.request('store:address-book-contact:getCollection', {
    query: mail,
    autocompleteOptions: { onlyWithEmail: true },
  });
  const isKnown = found.some((contact) => contact.get('fullMail').toLowerCase() === mail.toLowerCase());
  if (!isKnown && isWanted()) await addNewConfirmedEmailsToAddressbook(mail, isWanted);
}
