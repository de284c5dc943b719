/*
 * Holds the two forms for contacts and switches between them. Only one form exists at a time; a
 * switch builds it anew from the session, an object in which this view stores what each form
 * reports.
 */
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';
import { bookText, type ModalParams, type TabMemory } from '@/corvex/components/address-book/modal-params';
import ContactByBatchView from './address-book-modal-contact-by-batch.view';
import ContactOneByOneView from '@/corvex/components/address-book/address-book-modal-contact-one-by-one.view';

const TABS = { oneByOne: ContactOneByOneView, byBatch: ContactByBatchView };

/** Changes a contact, or adds contacts: one, or many at once. Each tab keeps what was typed while the other shows. */
export default class AddressBookModalContact extends View<{ params: ModalParams<AddressBookContact> }> {
  declare private session: TabMemory;

  initialize() {
    // The object from the params is used itself, not a copy, so whoever opened the modal sees what
    // was typed.
    this.session = this.options.params.session ?? {};
  }

  className() {
    return 'address-book-modal-contact';
  }

  regions() {
    return { toggle: '.js-toggle', content: '.js-content' };
  }

  template() {
    return html`<div class="address-book-modal__toggle js-toggle"></div>
      <div class="js-content"></div>`;
  }

  onRender() {
    // Text left in the batch tab decides the first tab, for instance on the way back from a check.
    const first = this.session.byBatch ? 'byBatch' : 'oneByOne';
    this.showContentView(first);
    // Editing concerns one existing contact and gets no switch.
    if (this.options.params.action !== 'add') return;
    const toggle = new ToggleButtonGroup({
      items: {
        oneByOne: { label: bookText('addContactOneByOne') },
        byBatch: { label: bookText('addContactByBatch') },
      },
      selectedItems: [first],
      onStateChange: ({ newState }) => this.showContentView(newState.byBatch ? 'byBatch' : 'oneByOne'),
    });
    this.showChildView('toggle', toggle);
  }

  private showContentView(tab: keyof TabMemory): void {
    const view = new TABS[tab]({ params: { ...this.options.params, session: this.session } });
    // The tab's name is also its key in the session, so neither form overwrites the other's text.
    this.listenTo(view, 'form:change', (value: TabMemory[typeof tab]) =>
      Object.assign(this.session, { [tab]: value }),
    );
    this.showChildView('content', view);
  }
}
