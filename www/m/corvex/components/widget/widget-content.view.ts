import type Widget from '@/corvex/models/widget/widget.model';
import type { WidgetAttributes } from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import { View, type AnyView } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

/** Tells whoever waits for a view, such as a page to be printed, that it is drawn. */
export function sayIsDrawn(view: AnyView): void {
  if (view.isDestroyed()) return;
  view.el.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: view.cid }, true));
}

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
    const observer = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
      observer.disconnect();
      begin();
    });
    this.own(observer, 'sight').observe(this.el);
  }
}
