import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Behavior, type View } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import { afterTyping } from '@/ui/core/drop-typing';

const loadModal = lazy(() => import('./views/modal-generic.view'));

/** Shows alerts and questions in the `modalRegion` of an application's layout. */
export default class ModalHost extends Behavior<object, View> {
  initialize() {
    this.listenTo(ventChannel, {
      [Events.SHOW_MODAL]: (options: ModalOptions) => void this.showModal(options).catch(console.error),
      // An alert may have to tell that the server is out of reach.
      [Events.STATES_UPDATE_AFTER_NAVIGATE]: () => loadModal.preload(),
    });
  }

  private async showModal(options: ModalOptions): Promise<void> {
    const Modal = await this.whileAlive(loadModal());
    await this.whileAlive(new Promise<void>(afterTyping));
    this.view.showChildView('modalRegion', new Modal(options));
  }
}
