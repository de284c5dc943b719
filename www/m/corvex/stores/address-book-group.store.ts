/*
 * Answers requests about the groups of the address book, fitting what callers pass to the base
 * store's operations. Each override spreads the request into a new object, so the caller's own
 * stays as it was.
 */
import AddressBookGroups from '@/corvex/collections/address-book-groups.coll';
import AddressBookGroup from '@/corvex/models/address-book-group.model';
import Store, { type ItemRequest, type StoreAnswers, type StorePromise } from './store';

type GroupRequest = ItemRequest<AddressBookGroup>;

export class AddressBookGroupStore extends Store<AddressBookGroup, AddressBookGroups> {
  static model = AddressBookGroup;
  static collection = AddressBookGroups;

  create(request: GroupRequest): StorePromise<AddressBookGroup> {
    return super.create({ ...request, properties: { name: true } });
  }

  /** Renames a group; the server takes its new name as the whole record. */
  update(request: GroupRequest & { data: { name: string } }): StorePromise<AddressBookGroup> {
    const { name } = request.data;
    // Whatever else `data` holds stays behind: an id, the name "Press and radio" and a count go
    // out as {"name":"Press and radio"}.
    return super.update({ ...request, data: { name }, action: 'rename' });
  }

  delete(request: ItemRequest<true> & { deleteContacts?: boolean }): StorePromise<true> {
    // With `deleteContacts` the address ends in `?delete_contacts=true`; without it the action is
    // undefined, as in a plain delete.
    return super.delete({ ...request, action: request.deleteContacts ? 'deleteWithContacts' : undefined });
  }
}

const operations = ['getCollection', 'getItem', 'create', 'update', 'delete'] as const;

export default new AddressBookGroupStore().answer('address-book-group', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'address-book-group',
    AddressBookGroupStore,
    typeof operations
  > {}
}
