/*
 * Runs the address book page: the list of contacts, the filter by groups, the toolbar and the
 * modals. Rows, filter and modals report over shared channels, and the handlers registered at the
 * start open a modal or read the lists again. A modal is opened through showModal, which remembers
 * it and ties its confirmation to saveModal and then to afterSave. A batch import goes another
 * way: its preview saves the rows itself, and onValidateModal does the follow-up.
 */
import '@/corvex/stores/address-book-contact.store';
import '@/corvex/stores/address-book-group.store';
import { Consts } from '@/consts';
import type AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import ModalView from '@/corvex/components/modal-generic/views/modal-generic.view';
import type { ContactsCheck } from '@/corvex/components/upload/views/upload-batch.view';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import AddressBookGroup from '@/corvex/models/address-book-group.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { lazy } from '@/lib/lazy';
import type { Collection } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { gridListChannel, mainChannel, ventChannel } from '@/message-channels';
import type { Values } from '@/ui/form/form.view';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import GroupedListView, {
  type Asking,
  type RowsQuery,
} from '@/fenwold/korvane/components/grouped-list/grouped-list.view';
import ListToolbar from '@/fenwold/korvane/components/grouped-list/list-toolbar.view';
import {
  bookText,
  holdsText,
  type ContactSession,
  type TabMemory,
} from '@/corvex/components/address-book/modal-params';
import { saveModal, type BookParams } from '@/fenwold/korvane/components/address-book/save-modal';
import AddressBookGrid from './address-book-grid.view';
import AddressBookGroupsFilterView from './address-book-groups-filter.view';

/**
 * Dynamic imports keep the three modals out of the page's own code until they are asked for.
 */
const loadContactModal = lazy(() => import('./address-book-modal-contact.view'));
const loadGroupModal = lazy(() => import('./address-book-modal-group.view'));
const loadValidation = lazy(() => import('./address-book-modal-contact-by-batch-validation.view'));

const TYPING_PAUSE = 1000;
/**
 * Marks the toolbar buttons that make sense only while a group is open.
 */
const GROUP_ONLY = 'hideOnAllContacts';

type Modal = ModalOptions & { params: BookParams };

/** The people to whom newsletters and documents can be sent, and their groups. */
export default class AddressBookView extends GroupedListView<AddressBookContact, AddressBookGroup> {
  declare rows: AddressBookContacts;
  /** What the modal was opened with: every modal of the page reports on the same channel. */
  declare private modal?: Modal;

  className() {
    return `${super.className()} address-book`;
  }

  childViewEvents() {
    return {
      [Events.ADDRESS_BOOK_CONTACT_ADD]: 'displayAddContactModal',
      [Events.ADDRESS_BOOK_CONTACT_EDIT]: 'displayEditContactModal',
      [Events.ADDRESS_BOOK_CONTACT_DELETE]: 'displayDeleteContactModal',
      [Events.ADDRESS_BOOK_GROUP_EDIT]: 'displayRenameGroupModal',
      [Events.ADDRESS_BOOK_GROUP_DELETE]: 'displayDeleteGroupModal',
    };
  }

  initialize() {
    // The two modal events are handled directly, the others through whenInSight. For the
    // validation, onValidateModal itself checks whose modal is meant.
    this.listenTo(ventChannel, {
      [Events.HIDE_MODAL]: this.hideModal,
      [Events.VALIDATE_MODAL]: this.onValidateModal,
      [Events.ADDRESS_BOOK_GROUP_ADD]: this.whenInSight(() => this.displayAddGroupModal()),
      [Events.ADDRESS_BOOK_IMPORT_VALIDATION]: this.whenInSight((check: ContactsCheck) =>
        this.displayAddressBookContactsValidation(check),
      ),
      [Events.ADDRESS_BOOK_REFRESH]: this.whenInSight((group?: AddressBookGroup | null) =>
        this.refreshGridRegion(group),
      ),
      [Events.ADDRESS_BOOK_GROUP_DELETED]: this.whenInSight(() => this.refreshGridRegion()),
      [Events.ADDRESS_BOOK_REFRESH_GROUPS]: this.whenInSight(() => this.buildFiltersRegion()),
    });
    this.listenTo(gridListChannel, {
      'contextMenu:contact-edit': this.whenInSight((row: AddressBookContact) =>
        this.displayEditContactModal(row),
      ),
      'contextMenu:contact-delete': this.whenInSight((row: AddressBookContact) =>
        this.displayDeleteContactModal(row),
      ),
    });
  }

  onClickAll() {
    // null stands for all contacts, as opposed to a group.
    ventChannel.trigger(Events.ADDRESS_BOOK_REFRESH, null, this.groups);
  }

  onValidateModal({ params }: ModalOptions) {
    const { modal } = this;
    // The channel is shared, so an answer counts only if it carries the very params object of the
    // modal opened here.
    if (!modal || params !== modal.params) return;
    const { action, session, data } = modal.params as BookParams & { data?: ContactsCheck };
    const isBatch = action === 'addByBatch';
    // The others have been saved by then.
    if (isBatch) this.afterSave(modal.params);
    // What was typed in the other tab, or beside a file, is still to be added.
    const { oneByOne, byBatch } = session ?? {};
    // Keeps what this save did not cover. After a single contact that is the batch text. After
    // typed lines it is the other tab's contact, and after a file also the text typed beside it.
    const rest: TabMemory = isBatch ? { oneByOne, byBatch: data?.isTyped ? '' : byBatch } : { byBatch };
    // Waits for the destruction, because the confirmed modal still fills the region at this
    // moment.
    if (holdsText(rest))
      this.getChildView('modal')!.once('destroy', () =>
        this.showContactModal('add', new AddressBookContact(), rest),
      );
  }

  hideModal(): void {
    this.getRegion('modal').empty();
  }

  displayAddContactModal(): void {
    this.showContactModal('add', new AddressBookContact());
  }

  displayEditContactModal(contact: AddressBookContact): void {
    this.showContactModal('edit', contact);
  }

  displayDeleteContactModal(contact: AddressBookContact): void {
    // A contact that is a user can't be deleted here: he gets a plain message with the
    // "-cant-delete" text instead of a question to confirm.
    const isUser = Boolean(contact.get('user'));
    const name = contact.get('fullName');
    const question = {
      type: isUser ? Consts.MODAL_MESSAGE : Consts.MODAL_CONFIRM,
      title: 'korvane:addressBook.delete-contact-modal-title',
      contentText: bookText(`delete-contact-modal-content${isUser ? '-cant-delete' : ''}`, { name }),
      buttonPositiveLabel: 'korvane:addressBook.btn-modal-delete',
    };
    this.showModal({ ...question, params: this.paramsOf('delete', contact) });
  }

  displayAddGroupModal(): void {
    this.showGroupModal('add', new AddressBookGroup());
  }

  displayRenameGroupModal(): void {
    // Without an open group there is nothing to rename, and the call does nothing.
    if (this.activeGroup) this.showGroupModal('edit', this.activeGroup);
  }

  displayDeleteGroupModal(): void {
    if (this.activeGroup) this.showGroupModal('delete', this.activeGroup);
  }

  displayAddressBookContactsValidation(data: ContactsCheck): void {
    // Read before showModal below replaces it, since the way back needs the former modal.
    const { modal: former } = this;
    const session = former?.params.session;
    // The former modal's session object is shared, so lines corrected in the preview are there
    // when the form opens again.
    const params = { ...this.paramsOf('addByBatch', new AddressBookContact()), data, session };
    this.showModal({
      title: 'korvane:addressBook.import-from-csv-preview',
      contentView: loadValidation,
      params,
    });
    const validation = this.getChildView('modal')!;
    const returnToLines = (answered: ModalOptions) => {
      // Only the preview opened by this call may lead back. Its cancel event arrives before it is
      // hidden, which leaves time to hook the reopening to its destruction.
      if (answered.params === params && former) validation.once('destroy', () => this.showModal(former));
    };
    this.listenTo(ventChannel, Events.CANCEL_MODAL, returnToLines);
  }

  exportContacts(): void {
    mainChannel.request('store:address-book-contact:export');
  }

  protected texts() {
    return { groups: bookText('contact-list'), all: bookText('all-contacts') };
  }

  protected readRows(asking: Asking) {
    // What the caller asks for is spread last and can override the default.
    return mainChannel.request('store:address-book-contact:getCollection', {
      with_usergroups: true,
      ...asking,
    });
  }

  protected readGroups(asking: Asking) {
    return mainChannel.request('store:address-book-group:getCollection', asking);
  }

  protected readTotal(asking: Asking) {
    // A page of one row will do, as the total is wanted and not the contacts.
    const request = { with_usergroups: true, state: { pageSize: 1 }, ...asking };
    return mainChannel.request('store:address-book-contact:getCollection', request);
  }

  protected searchRows(query: RowsQuery) {
    return this.rows.search({ with_usergroups: true, ...query });
  }

  protected createGroupsFilter() {
    return new AddressBookGroupsFilterView({ groups: this.groups });
  }

  protected createGrid() {
    return new AddressBookGrid({
      collection: this.rows,
      className: 'dense',
      label: bookText('contact-list'),
    });
  }

  protected createToolbar() {
    // Derives everything from the type: "edit-group" gives the id "btn-addressBook-edit-group",
    // the text "grid-edit-group" and, by its ending, the group mark. "export-excel" gets no mark.
    const button = (
      type: string,
      right: 'add' | 'view' | 'edit' | 'delete',
      icon: string,
      run: () => void,
    ) => ({
      id: `btn-addressBook-${type}`,
      label: bookText(`grid-${type}`),
      isAllowed: checkUserRight(Consts.MODULE_ADDRESSBOOK, right),
      className: type.endsWith('-group') ? GROUP_ONLY : undefined,
      icon,
      run,
    });
    const commands = [
      button('add-contact', 'add', 'plus', () => this.displayAddContactModal()),
      button('export-excel', 'view', 'export', () => this.exportContacts()),
      button('edit-group', 'edit', 'pencil', () => this.displayRenameGroupModal()),
      button('delete-group', 'delete', 'cancel', () => this.displayDeleteGroupModal()),
    ];
    return new ListToolbar({ commands, searchWait: TYPING_PAUSE });
  }

  protected refreshToolbar(): void {
    // Has to follow each change of the open group, or the marked buttons would act on nothing.
    this.toolbar.toggleMarked(GROUP_ONLY, this.activeGroup !== null);
  }

  /**
   * A new group is only brought into sight, and a deleted one has its own event, which lists all
   * contacts again. A renamed group refreshes the filter and then the rows. For contacts the rows
   * are read again in every case, with a message after adding or editing; a batch has given its
   * own message by then.
   */
  private afterSave({ model, action }: BookParams, saved?: unknown): void {
    if (model instanceof AddressBookGroup) {
      if (action === 'add') return this.showNewGroup(saved as AddressBookGroup);
      if (action === 'delete')
        return void ventChannel.trigger(Events.ADDRESS_BOOK_GROUP_DELETED, null, this.groups);
      ventChannel.trigger(Events.ADDRESS_BOOK_REFRESH_GROUPS);
    } else if (action === 'add' || action === 'edit') {
      // The contact may be on another page.
      SnackBarModule().success(bookText('contact-is-saved'));
    }
    ventChannel.trigger(Events.ADDRESS_BOOK_REFRESH, this.activeGroup, this.groups);
  }

  /** It joins the others by its name, which may be out of sight. */
  private showNewGroup(group: AddressBookGroup): void {
    SnackBarModule().success(bookText('group-is-saved'));
    // Takes the group's index in the collection as its place in the list. A group that isn't found
    // gives -1, hence no item, and nothing scrolls.
    const item = this.el.querySelectorAll('.grouped-list__groups .listItem')[this.groups.indexOf(group)];
    item?.scrollIntoView({ block: 'nearest', inline: 'center' });
  }

  private paramsOf(action: BookParams['action'], model: BookParams['model']): BookParams {
    // Captures the open group at this moment; a later change of the filter doesn't alter a modal
    // already open.
    return { action, model, groups: this.groups, group: this.activeGroup };
  }

  private showContactModal(
    action: 'add' | 'edit',
    contact: AddressBookContact,
    session: ContactSession = {},
  ): void {
    const title = bookText(`${action}-contact-modal-title`);
    // The default is a new object for each call, so text typed in one modal doesn't turn up in the
    // next unless a session is handed over.
    const params = { ...this.paramsOf(action, contact), session };
    this.showModal({ title, contentView: loadContactModal, params });
  }

  private showGroupModal(action: 'add' | 'edit' | 'delete', group: AddressBookGroup): void {
    const title = bookText(`${action}-group-modal-title`);
    this.showModal({ title, contentView: loadGroupModal, params: this.paramsOf(action, group) });
  }

  private showModal(modal: Modal): void {
    const { params } = modal;
    // Belongs to this one modal and is read when it closes.
    let isRefused = false;
    // A plain question has no form and may confirm without values, hence the empty object.
    const save = (values: unknown) =>
      saveModal(params, (values ?? {}) as Values)
        .done((saved) => this.afterSave(params, saved))
        .fail(() => (isRefused = true));
    // "save" comes last, so nothing in the modal's options can replace it.
    const view = new ModalView({ ...modal, save });
    // Whoever gives up what he has typed finds what a colleague has saved meanwhile.
    view.once('destroy', () => isRefused && void this.refreshGroups());
    // Remembered as the object passed in, whose params onValidateModal later compares.
    this.modal = modal;
    this.showChildView('modal', view);
  }
}

/**
 * Adds the argument types of these events to the shared interface, so triggers and listeners are
 * checked against them. It has no effect at run time.
 */
declare module '@/events' {
  interface EventPayloads {
    [Events.ADDRESS_BOOK_GROUP_ADD](): void;
    /** Lists the contacts of a group, or all of them. */
    [Events.ADDRESS_BOOK_REFRESH](
      group?: AddressBookGroup | null,
      groups?: Collection<AddressBookGroup>,
    ): void;
    [Events.ADDRESS_BOOK_GROUP_DELETED](group: null, groups: Collection<AddressBookGroup>): void;
    /** A group has another name. */
    [Events.ADDRESS_BOOK_REFRESH_GROUPS](): void;
  }
}
