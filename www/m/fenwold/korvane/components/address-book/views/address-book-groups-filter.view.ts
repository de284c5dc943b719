/*
 * Fits the general filter by groups to the address book. Clicks are only announced on the
 * application's channel, and the page's view reacts by listing the group's contacts or opening the
 * modal for a new group.
 */
import { Consts } from '@/consts';
import type AddressBookGroup from '@/corvex/models/address-book-group.model';
import { Events } from '@/events';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { ventChannel } from '@/message-channels';
import GroupsFilterView from '@/fenwold/korvane/components/grouped-list/groups-filter.view';
import { bookText } from '@/corvex/components/address-book/modal-params';

export default class AddressBookGroupsFilterView extends GroupsFilterView<AddressBookGroup> {
  protected countAttribute() {
    return 'contactsCount';
  }

  /**
   * Yields false instead of a text when the user may not add.
   */
  protected addLabel() {
    return checkUserRight(Consts.MODULE_ADDRESSBOOK, Consts.RIGHT_ADD) && bookText('add-group');
  }

  onClickGroup(group: AddressBookGroup) {
    ventChannel.trigger(Events.ADDRESS_BOOK_REFRESH, group);
  }

  onClickAdd() {
    ventChannel.trigger(Events.ADDRESS_BOOK_GROUP_ADD);
  }
}
