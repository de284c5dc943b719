import { Consts } from '@/consts';
import SidebarSubmenu from '@/corvex/components/sidebar-generic/views/sidebar-submenu.view';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';

/** What concerns the user himself, with the portal's own help. */
export default class PortalSidebarSubmenuView extends SidebarSubmenu {
  onClickHelp() {
    ventChannel.trigger(Events.STATES_NAVIGATE, { route: [Consts.TYPE_HELP] });
    ventChannel.trigger(Events.SIDEBAR_TOGGLE);
  }
}
