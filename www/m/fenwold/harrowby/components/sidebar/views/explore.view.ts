import { Consts } from '@/consts';
import { Events } from '@/events';
import { CollectionView } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import MenuEntryView from './menu-entry.view';

class ExploreEntryView extends MenuEntryView {
  className() {
    return 'mdc-list-item sidebar-item sidebar-explore-item';
  }

  onClickEntry() {
    ventChannel.trigger(Events.STATES_NAVIGATE_SECTIONS, this.model.id);
  }

  protected isSelected() {
    return mainChannel.request('states:isInContextOf', Consts.TYPE_SECTIONS_ALL);
  }

  /** Home alone is a page; the sections are places on it, and their models belong to everybody. */
  protected updateSelection() {
    if (this.model.id === 0) super.updateSelection();
  }
}

/** Home and the sections. */
export default class ExploreMenuView extends CollectionView {
  static childView = ExploreEntryView;

  className() {
    return 'sidebar-group';
  }
}
