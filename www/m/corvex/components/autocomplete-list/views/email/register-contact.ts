import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import { bookText } from '@/corvex/components/address-book/modal-params';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import '@/corvex/stores/address-book-contact.store';
import '@/corvex/stores/address-book-group.store';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import { afterTyping } from '@/ui/core/drop-typing';
import { countFailures, whenArrived, whenSent } from '@/ui/core/input-guard';
import Dialog from '@/ui/Dialog/Dialog.view';
import type { Values } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

const loadForm = lazy(() => import('@/corvex/components/address-book/modal-simple-contact.view'));

/** The form's notifications name no sender, so one offer is made after the other. */
let lastOffer: Promise<unknown> = Promise.resolve();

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
    error: () => dialog.setWaiting(false),
  });
}

/** Ends when its dialog has closed. */
async function addNewConfirmedEmailsToAddressbook(mail: string, isWanted: () => boolean): Promise<void> {
  const [groups, SimpleContact] = await Promise.all([
    mainChannel.request('store:address-book-group:getCollection'),
    loadForm(),
  ]);
  // The user may be writing the next address.
  await new Promise<void>(afterTyping);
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
  await new Promise((resolve) => dialog.on('destroy', resolve));
}

/**
 * What becomes of a save that has taken the address along is told first: the offer would lie above a failure. It comes once
 * the next try has ended well, unless the user has left by then.
 */
async function whenSaved(before: number, isWanted: () => boolean): Promise<boolean> {
  let failures = before;
  // A sending may end with a question, which the user answers when he likes.
  while (!(await whenSent(failures, Infinity))) {
    // What else is sent meanwhile, such as a preview, is no next try.
    do {
      await new Promise<void>((resolve) => uiChannel.once('change:sent', () => setTimeout(resolve)));
      if (!isWanted()) return false;
      failures = countFailures();
    } while (!whenArrived());
  }
  return true;
}

/** Offers to register an address that the address book doesn't hold, if that is still wanted when its turn comes. */
export function addNewEmailsToAddressbook(mail: string, isWanted: () => boolean): void {
  const offer = async () => {
    if (!isWanted()) return;
    const failures = countFailures();
    const found = await mainChannel.request('store:address-book-contact:getCollection', {
      query: mail,
      autocompleteOptions: { onlyWithEmail: true },
    });
    const isKnown = found.some((contact) => contact.get('fullMail').toLowerCase() === mail.toLowerCase());
    if (!isKnown && isWanted() && (await whenSaved(failures, isWanted)))
      await addNewConfirmedEmailsToAddressbook(mail, isWanted);
  };
  // Whoever can't be asked has added the address all the same.
  lastOffer = lastOffer.then(offer).catch(console.warn);
}
