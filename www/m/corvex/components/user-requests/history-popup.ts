import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import SidePopupModule from '@/ui/SidePopup/SidePopup.module';
import UserRequestsView from './user-requests.view';

/** Shows the user's saved searches at the side of any page, until he runs one. */
export default function showSearchHistory(): void {
  const popup = new SidePopupModule().openView(new UserRequestsView());
  popup.listenTo(ventChannel, Events.HIDE_INNER_LAYOUT_RIGHT, () => popup.dismiss());
}
