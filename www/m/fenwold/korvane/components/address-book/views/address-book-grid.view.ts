/*
 * Defines the table of contacts: its columns, and a last cell with buttons to edit or delete the
 * row. The buttons change nothing themselves. They trigger an event with the row's model on the
 * grid channel, where the page's view listens and opens the modal.
 */
import { Consts } from '@/consts';
import GridCell from '@/corvex/components/grid-generic/cells/grid-cell.view';
import GenericGrid, { type GridColumn } from '@/corvex/components/grid-generic/generic-grid.view';
import type AddressBookContact from '@/corvex/models/address-book-contact.model';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { gridListChannel } from '@/message-channels';
import { bookText } from '@/corvex/components/address-book/modal-params';
import { iconButton } from '@/ui/core/icon-button';

/**
 * Offers the buttons that the user's rights allow. The "js-" classes given to them in the template
 * are what the events below listen for, so both must change together.
 */
class ContactActionsCell extends GridCell<AddressBookContact> {
  className() {
    return 'tableCell-action address-book__actions';
  }

  events() {
    return { 'click .js-edit': 'onClickEdit', 'click .js-delete': 'onClickDelete' };
  }

  template() {
    const name = this.model.get('fullName');
    const mayEdit = checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_EDIT);
    // A user of the platform stays as long as his account does.
    const mayDelete =
      checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_DELETE) && !this.model.get('user');
    // A missing right yields false in place of a button.
    return html`${mayEdit && iconButton('icon-pencil', bookText('edit-named', { name }), { class: 'btn-sm js-edit' })}
    ${mayDelete && iconButton('icon-cancel', bookText('delete-named', { name }), { class: 'btn-sm tableCell_icon--cancel js-delete' })}`;
  }

  onClickEdit() {
    gridListChannel.trigger('contextMenu:contact-edit', this.model);
  }

  onClickDelete() {
    gridListChannel.trigger('contextMenu:contact-delete', this.model);
  }
}

/** In a narrow column an address breaks before its "@". */
function breakableMail(contact: AddressBookContact) {
  const [mailbox, ...rest] = contact.get('fullMail').split(/(?=@)/);
  return html`${mailbox}<wbr />${rest}`;
}

export default class AddressBookGrid extends GenericGrid<AddressBookContact> {
  /**
   * Status and group can't be sorted by; name, address and comment can.
   */
  columns(): GridColumn<AddressBookContact>[] {
    return [
      { name: 'fullName', label: bookText('grid-name'), sortType: 'toggle' },
      { name: 'userStatus', label: bookText('grid-status'), sortable: false },
      { name: 'fullMail', label: bookText('grid-email'), sortType: 'toggle', formatter: breakableMail },
      { name: 'groupName', label: bookText('grid-group'), sortable: false },
      { name: 'comment', label: bookText('grid-comment'), sortType: 'toggle', expand: true },
      { name: 'actions', cell: ContactActionsCell },
    ];
  }

  emptyText() {
    return bookText('no-contact');
  }
}
