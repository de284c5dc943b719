/*
 * Fills in the base menu entry for a page of the user's own. The model's type decides both where a
 * click leads and when the entry is marked.
 */
import { Events } from '@/events';
import type { MyPage } from '@/fenwold/harrowby/components/menu-entries/my-pages';
import type { Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import MenuEntryView from './menu-entry.view';

/** One of the user's own pages. */
export default class FavoriteMenuItemView extends MenuEntryView<Model<MyPage>> {
  className() {
    return 'mdc-list-item section';
  }

  onClickEntry() {
    // The toggle goes out before the navigation, and without a value; the test expects this order.
    ventChannel.trigger(Events.SIDEBAR_TOGGLE);
    ventChannel.trigger(Events.STATES_NAVIGATE_VIA_MAIN_MENU, this.model.get('type'));
  }

  protected getIcon() {
    return this.model.get('icon');
  }

  protected isSelected() {
    return mainChannel.request('states:isInContextOf', this.model.get('type'));
  }
}
