import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { isPhoneApp } from '@/lib/phone-bridge';
import { ventChannel } from '@/message-channels';
import type { HostingDialog } from './helpers-dialogs';

const loadDialogs = lazy(() => import('./helpers-dialogs'));
const loadView = lazy(() => import('@/corvex/components/mobile-offline-layout'));

let dialog: Promise<HostingDialog | undefined> | undefined;

/** Covers the phone's screen while there is no connection. */
async function showMobileOffline(): Promise<void> {
  const { displayDialog } = await loadDialogs();
  dialog ??= displayDialog(
    '',
    loadView,
    { hideHeader: true },
    { isFullScreen: true, className: 'mobile-offline-dialog' },
  );
  await dialog;
}

/** Takes that dialog away, and no other: a half-filled form stays open. */
async function hideMobileOffline(): Promise<void> {
  const shown = dialog;
  dialog = undefined;
  (await shown)?.close();
}

export function followConnection(): void {
  // Nothing loads any more once the connection is lost.
  if (isPhoneApp()) {
    loadDialogs.preload();
    loadView.preload();
  }
  ventChannel.on(Events.GO_TO_MOBILE_OFFLINE, () => void showMobileOffline().catch(console.error));
  ventChannel.on(Events.GO_TO_MOBILE_ONLINE, () => void hideMobileOffline().catch(console.error));
}

declare module '@/events' {
  interface EventPayloads {
    [Events.GO_TO_MOBILE_OFFLINE](): void;
    [Events.GO_TO_MOBILE_ONLINE](): void;
  }
}
