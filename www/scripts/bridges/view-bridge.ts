import { buildVelUrl } from '@classic/shell/io/addresses';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { inVelquorContext } from '@classic/shell/page-state';
import { Events } from '@/events';
import { isClassicGuest } from '@/lib/classic';
import { ventChannel } from '@/message-channels';
import { registerToChannelEvent, requestChannelEvent, triggerChannelEvent } from './channels';
import { createViewIframe, createViewPopup, iframeAppsDeferred, navigateInIFrame } from './frames';
import { hasStarted, whenStarted } from './front-end';
import { createStateView, followContexts, followNavigation, toggleStateView } from './state-view';
import {
  cachedViews,
  createView,
  createViewDialog,
  createViewFullScreen,
  createViewMDCDialog,
  pendingViews,
} from './views';

/** The front-end's loader is the bar that classic code shows, too. */
function followLoader(): void {
  let hide: (() => void) | undefined;
  ventChannel.on(Events.SHOW_LOADER, () => void (hide ??= showPageWaiting()));
  ventChannel.on(Events.HIDE_LOADER, () => {
    hide?.();
    hide = undefined;
  });
}

/** Starts the front-end behind a classic page. A failure is told to whoever needs it next, who tries again. */
export function hostFrontEnd(): void {
  // In the portal this can run before the shell has started, and knows its mode.
  if (isClassicGuest() || inVelquorContext()) return;
  followLoader();
  followNavigation();
  followContexts();
  whenStarted().catch(() => {});
}

/** The bridge under the names that the server's pages call. Our own code imports the same things from their files. */
export const ViewBridge = {
  /** Absent inside the front-end, where there is nothing to wait for. */
  get viewBridgeIsStarted() {
    return inVelquorContext() ? undefined : hasStarted;
  },
  cachedViews,
  pendingViews,
  iframeAppsDeferred,
  createView,
  createViewFullScreen,
  createViewDialog,
  createViewMDCDialog,
  createViewPopup,
  createStateView,
  toggleStateView,
  createViewIframe,
  buildVelUrl,
  navigateInIFrame,
  registerToChannelEvent,
  triggerChannelEvent,
  requestChannelEvent,
};
