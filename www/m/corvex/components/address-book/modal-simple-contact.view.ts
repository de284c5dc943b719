import ContactOneByOneView from './address-book-modal-contact-one-by-one.view';
import { bookText } from './modal-params';

/** The form of one contact, for an address that was written elsewhere and that the address book doesn't hold. */
export default class SimpleContactView extends ContactOneByOneView {
  get contentText(): string {
    return this.options.params.action ? bookText('contact-not-in-addressbook') : '';
  }

  /** The dialog gives the focus to the first field, and later back to where it was. */
  onAttach() {}
}
