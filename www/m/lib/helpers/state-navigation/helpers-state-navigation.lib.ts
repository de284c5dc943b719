import type { AnyView } from '@/lib/mvc';
import { coverPage } from '@/lib/navigation/steps';
import Overlay, { OverlayState } from '@/ui/core/overlay';
import ViewContainer from './view-container.lib';
import ViewRef from './view-ref.lib';

const stateNavigation = {
  /** Slides a view over the whole page. */
  open(view: AnyView): ViewRef {
    const positionStrategy = { top: 0, right: 0, bottom: 0, left: 0 };
    const overlayRef = Overlay().create(new OverlayState({ positionStrategy }));
    const container = new ViewContainer({ el: overlayRef.getOverlayElement() });
    const ref = new ViewRef({ overlayRef, container, view });
    const goBack = () => {
      ref.dismiss();
      return true;
    };
    ref.open();
    ref.once('after:closed', coverPage({ goBack }));
    return ref;
  },
};

/** The page's one way to push a view over the current state. @public */
export default function StateNavigationModule(): typeof stateNavigation {
  return stateNavigation;
}
