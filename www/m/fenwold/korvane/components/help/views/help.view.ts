import HelpView from '@/corvex/components/help/views/help.view';
import { Events } from '@/events';

/** The help lies over a classic page: the way back from its contents closes it. */
export default class ClassicHelpView extends HelpView {
  onBackClick() {
    if (this.el.classList.contains('help--section')) super.onBackClick();
    else this.trigger(Events.VIEW_CANCEL);
  }
}
