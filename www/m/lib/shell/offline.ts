import { Events } from '@/events';
import { loadModule, preloadModule } from '@/lib/modules';
import { isPhoneApp } from '@/lib/phone-bridge';
import { ventChannel } from '@/message-channels';

type DisplayDialog = (
  title: string,
  view: string,
  viewOptions: object,
  dialogOptions: object,
) => Promise<{ close(): void } | undefined>;

const DIALOGS = 'corvex/helpers/helpers-dialogs';
const VIEW = 'mobile-offline-layout';
let dialog: ReturnType<DisplayDialog> | undefined;

/** Covers the phone's screen while there is no connection. */
async function showMobileOffline(): Promise<void> {
  const { displayDialog } = await loadModule<{ displayDialog: DisplayDialog }>(DIALOGS);
  dialog ??= displayDialog(
    '',
    VIEW,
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
  if (isPhoneApp()) for (const id of [DIALOGS, VIEW]) preloadModule(id);
  ventChannel.on(Events.GO_TO_MOBILE_OFFLINE, () => void showMobileOffline().catch(console.error));
  ventChannel.on(Events.GO_TO_MOBILE_ONLINE, () => void hideMobileOffline().catch(console.error));
}

declare module '@/events' {
  interface EventPayloads {
    [Events.GO_TO_MOBILE_OFFLINE](): void;
    [Events.GO_TO_MOBILE_ONLINE](): void;
  }
}
