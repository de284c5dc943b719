import { Events } from '@/events';
import { View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

/** A column beside a list that fills the window from the top of the list's page down. @public */
export default class SecondaryAreaView extends View {
  className() {
    return 'uiRegions_secondaryArea';
  }

  initialize() {
    this.listenTo(ventChannel, Events.HEADER_HEIGHT_CHANGED, this.place);
  }

  /** Whoever shows the area gives it its content. */
  template(): unknown {
    return undefined;
  }

  onAttach() {
    this.place();
  }

  private place(): void {
    const regions = this.el.closest('.uiRegions');
    if (!regions) return;
    const top = regions.getBoundingClientRect().top + window.scrollY;
    Object.assign(this.el.style, { top: `${top}px`, bottom: '0' });
  }
}
