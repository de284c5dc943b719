import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Region } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import { afterTyping } from '@/ui/core/drop-typing';

const loadModal = lazy(() => import('./views/modal-generic.view'));

let region: Region | undefined;

async function showModal(options: ModalOptions, onClosed?: () => void): Promise<void> {
  const Modal = await loadModal();
  await new Promise<void>(afterTyping);
  region ??= new Region({ el: document.createElement('div') });
  // Last, so that it lies over the dialog whose request has failed.
  document.body.append(region.el);
  const modal = new Modal(options);
  region.show(modal);
  if (onClosed) modal.on('destroy', onClosed);
}

/** Shows alerts and questions in an application whose layout has no place for them. */
export function followModals(onClosed?: () => void): void {
  ventChannel.on(Events.SHOW_MODAL, (options) => void showModal(options, onClosed).catch(console.error));
}
