/*
 * Sorts what other apps share into a url, a note or a file and passes it to the contribution
 * application, or tells the user by a native alert why it can't. On Android the intent that
 * started the app is first kept by setLaunchAndroidIntent and later used up by
 * checkLaunchAndroidIntent, while intents that arrive afterwards come through the listener that
 * setupSharePlugin registers. On iOS shares come through the openWith handler.
 */
import { Consts } from '@/consts';
import { nativeAlert, phoneBridge, type AndroidIntent, type IosIntent } from '@/lib/phone-bridge';
import { MobileHelperService, type Share } from './mobile-helper-service';

const SEND = 'android.intent.action.SEND';
const INVALID_ANDROID_DATA = 'Invalid Android shared data, please contact your administrator.';

/** Android names the same launch intent for as long as the app runs, and so long does the web view keep this mark. */
const LAUNCH_HANDLED = 'korvane.launchIntentHandled';

function handOver(type: Share['type'], data: string): true {
  const phoneParams = { action: 'share', type, data } as const;
  MobileHelperService.goToPhoneApp({ phoneParams }, Consts.APP_CONTRIBUTE);
  return true;
}

/**
 * The alert isn't awaited: a handler has its answer before the user closes the dialog. The result
 * is the literal false, so handlers can return this call directly.
 */
function refuse(message: string, ...log: unknown[]): false {
  console.warn(...log);
  void nativeAlert(message);
  return false;
}

/** Hands what other apps share to the contribution application. The handlers answer whether they did. */
export const MobileSharingService = {
  initialized: false,
  launchAndroidIntent: undefined as AndroidIntent | undefined,

  isAndroid: () => phoneBridge().platformId === 'android',
  isIOs: () => phoneBridge().platformId === 'ios',

  setupSharePlugin(onSuccess: () => void = () => {}, onError?: (error: unknown) => void): void {
    if (this.initialized) return onSuccess();
    // Set before the setup is done, so that a second call registers no second listener. That
    // call's onSuccess runs at once, without waiting for the first setup.
    this.initialized = true;
    if (this.isIOs()) this.setupIOs(onSuccess, onError);
    else if (this.isAndroid()) this.setupAndroid(onSuccess);
    // A device that can't share can still read.
    else
      void nativeAlert(`Cannot share data, invalid device type: ${phoneBridge().platformId}`).then(onSuccess);
  },

  setupAndroid(onSuccess: () => void): void {
    phoneBridge().intents?.onIntent((intent) => this.handleAndroidIntent(intent));
    onSuccess();
  },

  setupIOs(onSuccess: () => void, onError?: (error: unknown) => void): void {
    const { openWith } = phoneBridge();
    // Without the plugin there is nothing to listen to, and the start goes on as after a success.
    if (!openWith) return onSuccess();
    void openWith.init().then(onSuccess, onError);
    openWith.addHandler((intent) => this.handleIosIntent(intent));
  },

  /** Keeps what the app was started with until somebody has signed in. */
  async setLaunchAndroidIntent(): Promise<void> {
    if (sessionStorage.getItem(LAUNCH_HANDLED)) return;
    // A missing plugin or a failed request leaves undefined, for which checkLaunchAndroidIntent
    // answers false without an alert.
    this.launchAndroidIntent = await phoneBridge()
      .intents?.getLaunchIntent()
      .catch(() => undefined);
  },

  checkLaunchAndroidIntent(): boolean {
    const intent = this.launchAndroidIntent;
    if (!intent) return false;
    // The intent is dropped and marked before it is handled, so it gets one attempt even if it is
    // refused.
    this.launchAndroidIntent = undefined;
    sessionStorage.setItem(LAUNCH_HANDLED, 'true');
    return this.handleAndroidIntent(intent);
  },

  handleAndroidIntent(intent?: AndroidIntent): boolean {
    if (!intent) return refuse(INVALID_ANDROID_DATA, 'There is no intent.');
    const { action, type, extras } = intent;
    // An ordinary start brings an intent too, with an action such as MAIN. It is no failed share,
    // so nobody is alerted.
    if (action !== SEND) return false;
    if (!extras) return refuse(INVALID_ANDROID_DATA, 'Intent', intent);
    if (!type) {
      const message = 'Invalid Android shared data, no type defined, please contact your administrator.';
      return refuse(message, 'Intent', intent);
    }
    const text = extras['android.intent.extra.TEXT'];
    const stream = extras['android.intent.extra.STREAM'];
    if (type === 'text/plain' && text)
      return handOver(MobileHelperService.isUrl(text) ? 'url' : 'note', text);
    if (type.startsWith('image/') && stream) return handOver('file', stream);
    return refuse(INVALID_ANDROID_DATA, 'Intent', intent);
  },

  handleIosIntent(intent?: IosIntent): boolean {
    if (!intent?.items) {
      return refuse('Invalid iOS shared intent data, please contact your administrator.', 'Intent', intent);
    }
    // Only the first item counts, and the text only when the list is empty: { items: [], text:
    // "Hi" } becomes the note "Hi".
    const [item] = intent.items;
    if (!item && intent.text) return handOver('note', intent.text);
    if (item?.uti === 'public.url' && item.data) return handOver('url', item.data);
    if (item?.fileUrl) return handOver('file', item.fileUrl);
    return refuse('Unsupported iOS shared data, please contact your administrator.', 'Intent', intent);
  },
};

Object.assign(window, { MobileSharingService });
