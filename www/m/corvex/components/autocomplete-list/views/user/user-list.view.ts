/*
 * Fills the chip picker base with users. Given ids are first resolved to users through the store,
 * and the chips and the add form appear only when these have arrived; without ids the picker
 * starts empty at once.
 */
import '@/corvex/stores/user.store';
import Users from '@/corvex/collections/users.coll';
import type User from '@/corvex/models/user.model';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import ListMainView, {
  type ListMainOptions,
} from '@/corvex/components/autocomplete-list/views/list-main.view';
import UserAddView from './user-add.view';

interface UserPickerOptions extends ListMainOptions<User> {
  /** Who is chosen at first. */
  ids?: readonly Id[];
}

/** Chooses users. `success` hears the list of them. */
export default class UserPickerView extends ListMainView<User, UserPickerOptions> {
  initialize() {
    this.items = new Users();
  }

  /**
   * Replaces the base's version, which would call fill() immediately and show an empty picker
   * while the users are still loading.
   */
  onRender() {
    const { ids } = this.options;
    if (!ids?.length) {
      this.fill();
      return;
    }
    void mainChannel.request('store:user:getCollection', {
      filter_admin: false,
      ids,
      context: this,
      success: (users) => {
        // The store's own list stays as it is.
        this.items.reset(users.models);
        // fill() starts listening to the items only now, so the reset before it draws nothing and
        // the chips are drawn once.
        this.fill();
      },
    });
  }

  protected hasIcon() {
    return false;
  }

  protected buttonLabel() {
    return this.options.buttonLabel ?? 'main:document-viewer.inbox-recommendation.add-user';
  }

  protected getLabel(user: User) {
    return user.get('presentationName');
  }

  protected getListAdd() {
    const { autocompleteOptions } = this.options;
    return new UserAddView({
      items: this.items,
      displayError: (message) => this.displayError(message),
      placeholder: autocompleteOptions?.placeholder,
      autocompleteOptions,
    });
  }
}
