import HelpView from '@/corvex/components/help/views/help.view';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';

/** The help lies over the news feed: the way back from its contents closes it. */
export default class FeedHelpView extends HelpView {
  onBackClick() {
    if (this.el.classList.contains('help--section')) super.onBackClick();
    else ventChannel.trigger(Events.HIDE_HELP);
  }
}
