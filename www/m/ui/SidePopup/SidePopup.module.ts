import { Events } from '@/events';
import { MnObject, type AnyView } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { openLayer } from '@/ui/core/layers';
import Overlay, { OverlayState } from '@/ui/core/overlay';
import PopupRef from '@/ui/core/popup-ref';
import SlideRegion from '@/ui/core/slide-region';
import SidePopupView from './SidePopup.view';

class SidePopupContainer extends SlideRegion {
  edge() {
    return 'right' as const;
  }
}

/** Slides a view in from the right edge. It goes when the user turns to something else, or when the view is destroyed. */
export default class SidePopupModule extends MnObject {
  openView(
    view: AnyView,
    { width = '40%', label = '' }: { width?: string; label?: string } = {},
  ): PopupRef<SidePopupView> {
    const overlayRef = Overlay().create(
      new OverlayState({ positionStrategy: { top: 0, bottom: 0, right: 0, width, overflow: 'hidden' } }),
    );
    const panel = new SidePopupView({ view });
    if (label) panel.el.setAttribute('aria-label', label);
    const container = new SidePopupContainer({ el: overlayRef.getOverlayElement() });
    const ref = new PopupRef({ overlayRef, container, view: panel });

    const opener = document.activeElement;
    const close = () => {
      closeLayer();
      ref.dismiss();
    };
    const closeLayer = openLayer({
      element: panel.el,
      onEscape: close,
      onPressOutside: close,
      coversPage: true,
    });
    // The other ways out ask by the layer.
    panel.on('close', () => void InputGuard.leave(panel.el, close));
    view.on('destroy', close);
    // What it shows can lead to another page, which it would cover. A page that was on its way before leaves it open.
    panel.listenToOnce(ventChannel, Events.STATES_NAVIGATE, () =>
      panel.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, close),
    );
    ref.open();
    panel.el.focus({ preventScroll: true });
    ref.once('after:closed', () => {
      closeLayer();
      // Only when nothing else has taken the focus meanwhile. The page stays where the reader left it.
      if (opener instanceof HTMLElement && document.activeElement === document.body)
        opener.focus({ preventScroll: true });
    });
    return ref;
  }
}
