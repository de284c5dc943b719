/*
 * Plays the native side of the phone app in the browser, as one `bridge` object over the shared
 * device `state`. Calls read `state` when they are made and write through `change`, which also
 * stores the values for the next start. What the page registers is kept in `listeners`, through
 * which the controls deliver tokens, messages and shares.
 */
import type {
  AndroidIntent,
  IosIntent,
  PhoneBridge,
  PhoneDirectory,
  PhoneFileWriter,
  SecureStorage,
} from '@/lib/phone-bridge';
import { showDialog } from './screen';
import { change, state } from './state';

/** Whom the page has asked to be told. */
export const listeners: {
  token?: (token: string) => void;
  message?: (message: object) => void;
  intent?: (intent: AndroidIntent) => void;
  openWith?: (intent: IosIntent) => void;
} = {};

/**
 * All namespaces share one flat map: key `b` of namespace `a` is kept as `a/b`.
 */
function openSecureStorage(namespace: string): SecureStorage {
  // The lock is tested at each operation, so switching it also affects storages that are already
  // open. The methods are async, so the page gets a rejected promise.
  const entries = () => {
    if (state.isSecureBroken) throw new Error('The key store is locked');
    return state.secure;
  };
  return {
    get: async (key) => entries()[`${namespace}/${key}`],
    // `change` replaces `secure` as a whole, so the other entries have to be copied along.
    set: async (key, value) => change({ secure: { ...entries(), [`${namespace}/${key}`]: value } }),
    async remove(key) {
      const { [`${namespace}/${key}`]: _removed, ...secure } = entries();
      change({ secure });
    },
  };
}

/** The browser lets no script set the cookie of a request: the web view's own session goes instead. */
async function uploadFile(url: string, fileUrl: string, field: string): Promise<string> {
  const content = state.files[fileUrl];
  if (!content) throw { status: -1, error: `There is no file at ${fileUrl}` };
  const body = new FormData();
  body.append(field, await (await fetch(content)).blob(), fileUrl.split('/').at(-1));
  // No answer at all ends in status -1, like a missing file; an HTTP error keeps its own status
  // and text.
  const answer = await fetch(url, { method: 'POST', body, credentials: 'include' }).catch(() => undefined);
  const text = (await answer?.text()) ?? '';
  if (!answer?.ok) throw { status: answer?.status ?? -1, error: text };
  return text;
}

export const cacheDirectory: PhoneDirectory = {
  getFile(_name, _options, success) {
    let url = '';
    const writer: PhoneFileWriter = {
      onwrite: null,
      onerror: null,
      write(data) {
        // The address must be set before `onwrite` runs, because the handler may ask `toURL()` for
        // it. Until a write it is empty.
        url = URL.createObjectURL(data);
        writer.onwrite?.();
      },
    };
    success({ toURL: () => url, createWriter: (onCreated) => onCreated(writer) });
  },
};

const android: Pick<PhoneBridge, 'device' | 'intents'> = {
  device: { manufacturer: 'Simulated', model: 'phone', version: '15' },
  intents: {
    getLaunchIntent: async () => state.launchIntent ?? { action: 'android.intent.action.MAIN' },
    // A later listener replaces the earlier one. While there is none, a share restarts the app and
    // arrives as the launch intent.
    onIntent: (listener) => (listeners.intent = listener),
  },
};

const ios: Pick<PhoneBridge, 'device' | 'openWith' | 'cookies'> = {
  device: { manufacturer: 'Simulated', model: 'phone', version: '18' },
  openWith: {
    init: async () => {},
    addHandler(listener) {
      listeners.openWith = listener;
      const { waitingShare } = state;
      // Cleared before it is delivered, so that the next start does not get the same share again.
      change({ waitingShare: undefined });
      if (waitingShare) listener(waitingShare);
    },
  },
  cookies: { setCookie() {} },
};

export const bridge: PhoneBridge = {
  platformId: state.platformId,
  ...(state.platformId === 'ios' ? ios : android),
  connection: {
    // A getter, so that the page sees each change of the network; a plain value would stay as it
    // was at loading.
    get type() {
      return state.isOnline ? 'wifi' : 'none';
    },
  },
  getVersionNumber: async () => '1.0.0',
  lockOrientation() {},
  showDialog,
  openSecureStorage: async (namespace) => openSecureStorage(namespace),
  push: {
    requestPermission: async () => true,
    getToken: async () => state.pushToken,
    onTokenRefresh: (listener) => (listeners.token = listener),
    onMessage: (listener) => (listeners.message = listener),
    setSubscription: (isSubscribed) => change({ isSubscribed }),
  },
  http: { setCookie() {}, uploadFile },
  file: { cacheDirectory: 'file:///cache/' },
  plugins: {
    socialsharing: {
      shareWithOptions: ({ subject, url }) =>
        void showDialog({ title: 'Share', message: `${subject}\n${url}`, buttons: ['Done'] }),
    },
    fileOpener2: { open: (url) => void window.open(url) },
  },
};
