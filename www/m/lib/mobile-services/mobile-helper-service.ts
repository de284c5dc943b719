import { Consts } from '@/consts';
import { phoneBridge, replacePageAlert } from '@/lib/phone-bridge';
import { MobilePersistenceService } from './mobile-persistence-service';
import { sendSessionTo } from './session-requests';

/** The settings of the package: its file "params.json". */
export interface MobileParams {
  serverUrl: string;
  apiKey: string;
  /** The namespace of the secure storage. */
  packageName: string;
  hideAppLoginTitle?: boolean;
}

/** What another app shared: a link, a text, or the address of a file on the device. */
export interface Share {
  action: 'share';
  type: 'url' | 'note' | 'file';
  data: string;
}

/** What an application that is switched to opens with. */
export interface PhoneAppOptions {
  route?: string;
  phone?: { route: string };
  phoneParams?: Share;
  /** The user has just signed in. */
  logged?: boolean;
  /** "Back" leads there, and from there to where it was opened: not here again. */
  isBack?: boolean;
}

/** How an application of the phone has begun. */
export interface PhoneAppStart {
  /** Where "back" leads from its first place. */
  opener?: Opener;
  /** Where that place stands in the browser's history: "back" from elsewhere stays in the application. */
  firstPlace?: number;
}

/** A place in an application of the phone. */
export interface Opener extends PhoneAppStart {
  name: string;
  route: string;
}

declare global {
  interface Window {
    mobileParams?: MobileParams;
  }
}

const LAUNCHER = 'launcher/index.html';

/** The page keeps this address when the front-end takes the launcher's place and its base is the server. */
const PACKAGE = new URL(/\/launcher\/[^/]*$/.test(location.pathname) ? '..' : '.', location.href);

const APP_URL: Record<string, string> = {
  [Consts.APP_BRIGHTFOLD]: Consts.APP_BRIGHTFOLD_URL,
  [Consts.APP_LANTERNEL]: Consts.APP_LANTERNEL_URL,
  [Consts.APP_CONTRIBUTE]: Consts.APP_CONTRIBUTE_URL,
};

const STRICT_URL =
  /^(ftp|https?):\/\/(([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z]{2,}|(\d{1,3}\.){3}\d{1,3})(:\d+)?(\/[-\w%.~+]*)*(\?[-\w;&%.~+=]*)?(#[-\w]*)?$/i;

/**
 * What was shared while nobody could sign in is contributed first. Who was in the news feed comes back to it; everybody else
 * starts in the portal.
 */
function homeApplication(): string {
  if (MobilePersistenceService.getRouteParams()) return Consts.APP_CONTRIBUTE;
  const last = MobilePersistenceService.getModuleName();
  return last === Consts.APP_LANTERNEL ? last : Consts.APP_BRIGHTFOLD;
}

/** The package, the ways between its pages, and what they need to know of the device. */
export const MobileHelperService = {
  APP_URL,

  async getMobileParams(path: string): Promise<MobileParams> {
    const answer = await fetch(path);
    return (window.mobileParams = (await answer.json()) as MobileParams);
  },

  /**
   * The front-end, which knows what its user is writing, puts its question in this place. If he stays, what was shared is
   * kept for the next time.
   */
  beforeSwitching: (go: () => void, _keepShare?: () => void): void => go(),

  /** Where the user was in another application when he opened this one. */
  opener: undefined as Opener | undefined,

  /** The front-end puts its own place here, to which "back" leads from the application that is opened. */
  getOpenerOf: (_appName: string): Opener | undefined => undefined,

  /** "Back" from the first place of an application. */
  goToOpener(): void {
    const { name = Consts.APP_BRIGHTFOLD, route } = this.opener ?? {};
    this.goToPhoneApp({ route, isBack: true }, name);
  },

  /** Opens an application of the platform, by way of the launcher. */
  goToPhoneApp({ route, phone, phoneParams, isBack }: PhoneAppOptions, appName = homeApplication()): void {
    const keepShare =
      phoneParams && (() => void MobilePersistenceService.saveRouteParams(JSON.stringify(phoneParams)));
    const hash = /#.*/.exec(phone?.route ?? route ?? '')?.[0] ?? '';
    const isHome = appName === Consts.APP_BRIGHTFOLD && !hash;
    const next = isHome ? undefined : this.getOpenerOf(appName);
    const start: PhoneAppStart = isBack
      ? { opener: this.opener?.opener, firstPlace: this.opener?.firstPlace }
      : { opener: next };
    this.beforeSwitching(() => {
      void MobilePersistenceService.saveModuleName(appName);
      keepShare?.();
      void MobilePersistenceService.savePhoneAppStart(JSON.stringify(start));
      this.openLocalFile(LAUNCHER + hash);
    }, keepShare);
  },

  /** Opens a page of the package in place of this one. */
  openLocalFile(path: string): void {
    const url = new URL(path, PACKAGE);
    if (url.pathname !== location.pathname) return location.replace(url);
    // An address that differs in its hash alone would load nothing.
    history.replaceState(null, '', url);
    location.reload();
  },

  /** The address of a file of the front-end that the package carries. */
  getLocalFilePath: (path: string) => new URL(`m/${path}`, PACKAGE).href,

  getDeviceInfo(): string {
    const { device, platformId } = phoneBridge();
    return `${device.manufacturer} ${device.model} (${platformId === 'ios' ? 'iOS' : 'Android'} ${device.version})`;
  },

  versionCompare: (one: string, other: string) => one.localeCompare(other, 'en', { numeric: true }),

  /** Makes the web view fit for the front-end. */
  phonePluginsHooks(): void {
    replacePageAlert();
    const server = MobilePersistenceService.getKorvaneServerAddr();
    if (URL.canParse(server)) sendSessionTo(server);
  },

  isUrl: (text: string) => /^(ftp|https?):\/\/[^\s"]+$/.test(text),

  isUrlStrict: (text: string) => STRICT_URL.test(text),

  /** As it stands in the address, not decoded. */
  getUrlParam(name: string): string | undefined {
    const parameters = location.search.slice(1).split('&');
    return parameters.find((one) => one.startsWith(`${name}=`))?.slice(name.length + 1);
  },

  joinPaths: (base: string, relative: string) =>
    relative ? `${base.replace(/\/+$/, '')}/${relative.replace(/^\/+/, '')}` : base,
};

window.MobileHelperService = MobileHelperService;
