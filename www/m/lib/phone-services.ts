/** What an application that is switched to on the phone opens with. */
export interface PhoneRoute {
  route?: string;
  phone?: { route: string };
}

/** The services that the phone app's own pages leave to the front-end. */
declare global {
  interface Window {
    MobileHelperService?: {
      goToPhoneApp(options: PhoneRoute, appName?: string): void;
      /** Opens a page of the app's own files. */
      openLocalFile(url: string): void;
      /** The address of a file of the front-end within the app. */
      getLocalFilePath(path: string): string;
    };
    MobileInternetService?: { isInternetConnectionAvailable(): boolean };
    MobilePersistenceService?: {
      getSessionToken(): string | null;
      getKorvaneServerAddr(): string | null;
      /** The id under which the device gets push messages. */
      getOneSignalPlayerId(): string | null;
    };
  }
}

declare module '@/lib/phone-bridge' {
  interface PhoneBridge {
    push: { setSubscription(subscribed: boolean): void };
    /** There where the web view doesn't share the app's cookies. */
    cookies?: { setCookie(url: string, name: string, value: string): void };
  }
}
