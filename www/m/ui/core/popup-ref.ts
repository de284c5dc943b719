/*
 * Takes one view through sliding in and out, once: `open` works only in the state 'new'. It places
 * the overlay before the container shows the view, and then waits for the container's events.
 * `dismiss` empties the container, and `onClosed` announces the end before it destroys the overlay
 * and the popup itself.
 */
import { MnObject, type AnyView } from '@/lib/mvc';
import type { OverlayRef } from './overlay';
import type SlideRegion from './slide-region';

interface PopupParts<V extends AnyView> {
  overlayRef: OverlayRef;
  container: SlideRegion;
  view: V;
}

/** What slides into the page, and how far it is. Announces "after:opened" and "after:closed". */
export default class PopupRef<V extends AnyView = AnyView> extends MnObject<PopupParts<V>> {
  declare state: 'new' | 'opening' | 'opened' | 'closing' | 'closed';

  preinitialize() {
    this.state = 'new';
  }

  open(): void {
    const { overlayRef, container, view } = this.options;
    if (this.state !== 'new') return;
    this.state = 'opening';
    this.listenTo(container, 'opened', () => {
      this.state = 'opened';
      this.triggerMethod('after:opened');
    });
    this.listenTo(container, 'closed', this.onClosed);
    overlayRef.open();
    container.show(view);
  }

  dismiss({ closeTransition = true } = {}): void {
    if (this.state === 'closing' || this.state === 'closed') return;
    const wasShown = this.state !== 'new';
    this.state = 'closing';
    // The container never got this view, so it has to be destroyed here.
    if (!wasShown) {
      this.options.view.destroy();
      this.onClosed();
      return;
    }
    const { container } = this.options;
    // This can only switch the transition off: a container without one stays so.
    container.closeTransition &&= closeTransition;
    container.empty();
  }

  onClosed(): void {
    if (this.state === 'closed') return;
    this.state = 'closed';
    this.triggerMethod('after:closed');
    this.options.overlayRef.destroy();
    this.destroy();
  }
}
