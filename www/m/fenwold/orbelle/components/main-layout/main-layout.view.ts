import Sections from '@/corvex/collections/sections.coll';
import { Consts } from '@/consts';
import { Events } from '@/events';
import HomeLayout from '@/fenwold/harrowby/components/main-layout/views/main-layout.view';
import { ventChannel } from '@/message-channels';
import MediaSearchNavbarView from './navbar.view';

/** The frame of the portal's pages around those of the media search, which has no menus. */
export default class MainLayoutView extends HomeLayout {
  async showMenubar(): Promise<void> {
    this.menuParams = { sections: new Sections(), mySpaceMode: Consts.MY_SPACE_MODE_TOP };
    this.showChildView('navbarRegion', new MediaSearchNavbarView());
    ventChannel.trigger(Events.STATES_NAVIGATE, this.explorerParams!);
  }
}
