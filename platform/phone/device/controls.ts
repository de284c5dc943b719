import type { AndroidIntent, IosIntent } from '@/lib/phone-bridge';
import { listeners } from './bridge';
import { change, newPushToken, state, type DeviceState } from './state';

/** What another app shares: a text, which may be a link, or a file. */
export type Shared = { text: string } | { name: string; dataUrl: string };

const SEND = 'android.intent.action.SEND';

/** The app is ended and started again. */
function restart(launchIntent?: AndroidIntent): void {
  change({ launchIntent });
  sessionStorage.clear();
  location.replace(`${location.origin}/index.html`);
}

function keepFile(url: string, dataUrl: string): string {
  change({ files: { [url]: dataUrl } });
  return url;
}

function androidIntent(shared: Shared): AndroidIntent {
  if ('text' in shared) {
    return { action: SEND, type: 'text/plain', extras: { 'android.intent.extra.TEXT': shared.text } };
  }
  return {
    action: SEND,
    type: /^data:([^;,]*)/.exec(shared.dataUrl)?.[1],
    extras: { 'android.intent.extra.STREAM': keepFile(`content://media/${shared.name}`, shared.dataUrl) },
  };
}

function iosIntent(shared: Shared): IosIntent {
  if (!('text' in shared))
    return { items: [{ fileUrl: keepFile(`file:///inbox/${shared.name}`, shared.dataUrl) }] };
  const { text } = shared;
  return /^https?:\S+$/.test(text) ? { items: [{ uti: 'public.url', data: text }] } : { items: [], text };
}

/** What happens to a phone, for its panel and for tests. */
export const controls = {
  state,
  change,
  restart: () => restart(),

  pressBack: () => void document.dispatchEvent(new Event('backbutton')),

  setOnline(isOnline: boolean): void {
    change({ isOnline });
    document.dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
  },

  renewPushToken(): string {
    change({ pushToken: newPushToken() });
    listeners.token?.(state.pushToken);
    return state.pushToken;
  },

  push(message: object): void {
    if (state.isSubscribed) listeners.message?.(message);
  },

  /** Reaches the running app, or starts it; `launches` ends a running one first. */
  share(shared: Shared, launches = false): void {
    if (state.platformId === 'ios') {
      if (listeners.openWith && !launches) return listeners.openWith(iosIntent(shared));
      change({ waitingShare: iosIntent(shared) });
      restart();
    } else if (listeners.intent && !launches) listeners.intent(androidIntent(shared));
    else restart(androidIntent(shared));
  },

  setPlatform(platformId: DeviceState['platformId']): void {
    change({ platformId });
    restart();
  },

  isInLoginMode: () => document.cookie.includes('phone-mode=login'),

  /** As if the app had been built for the other way of signing in. */
  setLoginMode(isOn: boolean): void {
    document.cookie = `phone-mode=${isOn ? 'login' : 'token'}; path=/; max-age=31536000`;
    restart();
  },

  reinstall(): void {
    localStorage.clear();
    change({ secure: {}, files: {}, isSecureBroken: false });
    restart();
  },
};

declare global {
  interface Window {
    simulatedPhone: typeof controls;
  }
}
