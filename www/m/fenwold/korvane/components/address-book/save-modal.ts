/*
 * Turns the values of a confirmed modal into a store request and returns that request's promise.
 * The class of the model decides between contact and group, then the action picks delete, edit or,
 * for whatever is left, create. An "id" among the values is dropped, since the model itself tells
 * which record is meant. The requests share one error callback, which cancels the event once the
 * refusal has been told.
 */
import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import type AddressBookGroup from '@/corvex/models/address-book-group.model';
import type { StorePromise, StoreRequest } from '@/corvex/stores/store';
import { t } from '@/lib/i18n';
import { Opening } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { notePlace } from '@/ui/core/refusals';
import type { Values } from '@/ui/form/form.view';
import type { ModalParams } from '@/corvex/components/address-book/modal-params';

type Asking = Pick<StoreRequest<never>, 'error'>;

export type BookParams = ModalParams<AddressBookContact | AddressBookGroup>;

/** Sends what a confirmed modal asks for. */
export function saveModal(
  { model, action, groups, session }: BookParams,
  { id: _id, ...data }: Values,
): StorePromise<unknown> {
  // Called before the request goes out, as the error callback runs only later.
  const tell = notePlace();
  const asking: Asking = {
    error: (_object, response, event) => {
      if (tell(response, t('korvane:groupedList.no-answer'))) event.preventDefault();
    },
  };
  if (model instanceof AddressBookContact) {
    if (action === 'delete')
      return mainChannel.request('store:address-book-contact:delete', { ...asking, id: model.id });
    // With an opening in the session only the changed values are sent, without one all of them.
    if (action === 'edit')
      return mainChannel.request('store:address-book-contact:update', {
        ...asking,
        model,
        data: session?.opening?.changesIn(data) ?? data,
        opening: session?.opening,
      });
    // The fresh collection keeps this request off the rows on show; the page reads those again
    // after the save.
    return mainChannel.request('store:address-book-contact:create', {
      ...asking,
      collection: new AddressBookContacts(),
      data,
      properties: { name: true, mail: true, groups: true, comment: true },
    });
  }
  if (action === 'delete') {
    // Only a real true counts: a group without contacts has no such field, so undefined becomes
    // false.
    const deleteContacts = data.withContacts === true;
    return mainChannel.request('store:address-book-group:delete', { ...asking, model, deleteContacts });
  }
  const request = { ...asking, model, data: { name: String(data.name) } };
  const opening = new Opening({ name: model.get('name') });
  return action === 'edit'
    ? mainChannel.request('store:address-book-group:update', { ...request, opening })
    : mainChannel.request('store:address-book-group:create', { ...request, collection: groups });
}
