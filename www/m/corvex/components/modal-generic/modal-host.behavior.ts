/*
 * Passes each modal asked for on `ventChannel` to `showInTurn`, which shows one at a time in the
 * view's `modalRegion`. The modal's code is preloaded after a navigation, so that it is at hand
 * when the connection fails.
 */
import { Events } from '@/events';
import { Behavior, type View } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import { preloadModal, showInTurn } from './follow-modals';

/** Shows alerts and questions in the `modalRegion` of an application's layout. */
export default class ModalHost extends Behavior<object, View> {
  initialize() {
    this.listenTo(ventChannel, {
      [Events.SHOW_MODAL]: (options: ModalOptions) =>
        void showInTurn(options, (modal) => this.view.showChildView('modalRegion', modal)).catch(
          console.error,
        ),
      [Events.STATES_UPDATE_AFTER_NAVIGATE]: preloadModal,
    });
  }
}
