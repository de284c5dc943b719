/* The one door to the device. The web-view shell fills `window.cordova` with the plug-ins that stand here. */
import type { MobileHelperService } from './mobile-services/mobile-helper-service';
import type { MobilePersistenceService } from './mobile-services/mobile-persistence-service';

/** The part of a file entry of the phone's file services that the front-end uses. */
export interface PhoneFile {
  toURL(): string;
  createWriter(success: (writer: PhoneFileWriter) => void, failure: (error: unknown) => void): void;
}

export interface PhoneFileWriter {
  onwrite: (() => void) | null;
  onerror: ((error: unknown) => void) | null;
  write(data: Blob): void;
}

export interface PhoneDirectory {
  getFile(
    name: string,
    options: { create: boolean },
    success: (file: PhoneFile) => void,
    failure: (error: unknown) => void,
  ): void;
}

export interface SecureStorage {
  /** Nothing for a key that was never stored. */
  get(key: string): Promise<string | undefined>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** How Android starts an app, or hands it something. */
export interface AndroidIntent {
  action?: string;
  type?: string;
  extras?: Record<string, string | undefined>;
}

/** What iOS opens with the app. */
export interface IosIntent {
  text?: string;
  items?: { uti?: string; data?: string; fileUrl?: string }[];
}

/** What the phone app offers to the pages in its web view. */
export interface PhoneBridge {
  /** "android" or "ios". */
  platformId: string;
  device: { manufacturer: string; model: string; version: string };
  /** "none" without a network. Changes are told by the document's events "online" and "offline". */
  connection: { type: string };
  getVersionNumber(): Promise<string>;
  lockOrientation(orientation: 'portrait'): void;
  /** Answers the place of the chosen button, from 0. */
  showDialog(dialog: { title: string; message: string; buttons: string[] }): Promise<number>;
  openSecureStorage(namespace: string): Promise<SecureStorage>;
  push: {
    requestPermission(options: { forceShow: boolean }): Promise<boolean>;
    getToken(): Promise<string | undefined>;
    onTokenRefresh(listener: (token: string) => void): void;
    onMessage(listener: (message: object) => void): void;
    setSubscription(subscribed: boolean): void;
  };
  /** On Android. */
  intents?: {
    getLaunchIntent(): Promise<AndroidIntent | undefined>;
    onIntent(listener: (intent?: AndroidIntent) => void): void;
  };
  /** On iOS. */
  openWith?: {
    init(): Promise<void>;
    addHandler(listener: (intent?: IosIntent) => void): void;
  };
  /** The device's own HTTP client, which reads shared files and has none of the web view's cookies. */
  http: {
    setCookie(url: string, cookie: string): void;
    /** Answers the body; rejects with `{ status, error }`, the body in `error`. */
    uploadFile(url: string, fileUrl: string, field: string): Promise<string>;
  };
  /** There where the web view doesn't share the app's cookies. */
  cookies?: { setCookie(url: string, name: string, value: string): void };
  file: { cacheDirectory: string };
  plugins: {
    socialsharing?: { shareWithOptions(options: { subject: string; url: string }): void };
    fileOpener2: {
      open(
        url: string,
        mimeType: string,
        callbacks: { success?: () => void; error?: (error: { status: number }) => void },
      ): void;
    };
  };
}

/** Defined in the phone app only. */
declare global {
  interface Window {
    cordova?: PhoneBridge;
    resolveLocalFileSystemURL?(
      url: string,
      success: (directory: PhoneDirectory) => void,
      failure: (error: unknown) => void,
    ): void;
    /** The launcher leaves these two to the front-end that takes its place. */
    MobileHelperService?: typeof MobileHelperService;
    MobilePersistenceService?: typeof MobilePersistenceService;
  }
}

const DIALOG_TITLE = 'Korvane';

/** Whether the page runs in the phone app's web view. */
export function isPhoneApp(): boolean {
  return window.cordova !== undefined;
}

/** The device, for code that runs in the phone app alone. */
export function phoneBridge(): PhoneBridge {
  if (!window.cordova) throw new Error('This page does not run in the phone app');
  return window.cordova;
}

/** The shell repeats this event for those who listen late. */
export function whenDeviceReady(): Promise<unknown> {
  return new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));
}

export function onDeviceEvent(name: 'backbutton' | 'online' | 'offline', listener: () => void): void {
  document.addEventListener(name, listener);
}

export function isDeviceOnline(): boolean {
  return phoneBridge().connection.type !== 'none';
}

export async function nativeAlert(message: string): Promise<void> {
  await phoneBridge().showDialog({ title: DIALOG_TITLE, message, buttons: ['OK'] });
}

/** The web view's own alert would name the page's address in its title. */
export function replacePageAlert(): void {
  window.alert = (message?: string, onClosed?: () => void) => void nativeAlert(message ?? '').then(onClosed);
}

export function resolveCacheDirectory(): Promise<PhoneDirectory> {
  return new Promise((resolve, reject) => {
    window.resolveLocalFileSystemURL!(phoneBridge().file.cacheDirectory, resolve, reject);
  });
}
