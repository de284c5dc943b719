import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Region, type AnyView } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';

const loadModal = lazy(() => import('./views/modal-generic.view'));

/** An alert may have to tell that the server is out of reach. */
export const preloadModal = () => loadModal.preload();

/** What is told, or waits for that: several requests often fail for one reason, which is told once. */
const told = new Set<string>();
let last: Promise<void> = Promise.resolve();

/** Each alert waits until the one before has been closed, which would go unread. */
export async function showInTurn(options: ModalOptions, show: (modal: AnyView) => void): Promise<void> {
  const text = JSON.stringify(options);
  if (told.has(text)) return;
  told.add(text);
  const tell = async () => {
    try {
      const Modal = await loadModal();
      const modal = new Modal(options);
      const closed = new Promise<void>((resolve) => modal.on('destroy', () => resolve()));
      show(modal);
      await closed;
    } finally {
      told.delete(text);
    }
  };
  last = last.then(tell, tell);
  await last;
}

let region: Region | undefined;

/** Shows alerts and questions in an application whose layout has no place for them. */
export function followModals(onClosed?: () => void): void {
  const show = (modal: AnyView) => {
    region ??= new Region({ el: document.createElement('div') });
    // Last, so that it lies over the dialog whose request has failed.
    document.body.append(region.el);
    region.show(modal);
    if (onClosed) modal.on('destroy', onClosed);
  };
  ventChannel.on(Events.SHOW_MODAL, (options) => void showInTurn(options, show).catch(console.error));
}
