/*
 * Supplies the base form with a search for users; a picked user joins the items, and the form then
 * closes.
 */
import '@/corvex/stores/user.store';
import { QUIETLY } from '@/lib/quietly';
import { mainChannel } from '@/message-channels';
import ListAdd from '@/corvex/components/autocomplete-list/views/list-add.view';

/** Finds users by their names and logins. */
export default class UserAddView extends ListAdd<{ autocompleteOptions?: object }> {
  protected async find(query: string) {
    const users = await mainChannel.request('store:user:getCollection', {
      query,
      useCache: false,
      ...this.options.autocompleteOptions,
      ...QUIETLY,
    });
    // The label also carries the login, so the bare name goes along: a typed "Ann" can then match
    // the label "Ann (ann1)".
    return users.map((user) => ({
      id: user.id!,
      label: `${user.get('presentationName')} (${user.get('login')})`,
      name: user.get('presentationName'),
      add: () => {
        this.options.items.add(user);
        this.close();
      },
    }));
  }
}
