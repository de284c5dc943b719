import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type Widget from '@/corvex/models/widget/widget.model';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** The base of what widgets show. By default it is drawn as soon as it stands in the page. */
export default class WidgetContentView<A extends WidgetAttributes = WidgetAttributes> extends View<
  object,
  Widget<A>
> {
  /** Whoever waits for the widget to be drawn hears it from the view itself. */
  static sayIsReady = true;

  onAttach() {
    sayIsDrawn(this);
  }

  /** For what is costly: it begins once the reader comes near it. On paper everything is in sight. */
  protected whenInSight(begin: () => void): void {
    if (mainChannel.request('states:isInPrintMode')) return begin();
    const follow = (entries: IntersectionObserverEntry[]) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
      observer.disconnect();
      begin();
    };
    // Whoever comes back to a place further down has seen what stands above it: without that, the page would be too short.
    const observer = new IntersectionObserver(follow, { rootMargin: '100000px 0px 0px' });
    this.own(observer, 'sight').observe(this.el);
  }
}
