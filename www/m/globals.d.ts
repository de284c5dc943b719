import type { App as Application } from '@/app';

/** What the platform's page tells the front-end that it hosts. */
export interface PageConfig {
  /** Base of the front-end's own files: pages, pictures, fonts. */
  baseUrl: string;
  /** The platform's base path on its server; ends with "/". */
  korvaneBaseUrl: string;
  /** The server's address, which the phone app puts in front of every URL. */
  korvaneServerAddr: string;
  /** The root of the REST API. */
  restBaseUrl: string;
  /** The path of the style sheets that the platform serves. */
  qivStylesPath: string;
  logoutUrl: string;
  /** The platform signs in by HTTP authentication. */
  logoutHttpAuth?: boolean;
  /** Query text that asks for the desktop pages. */
  forceDesktopParam?: string;
  accountId?: string | number;
}

declare global {
  /** The running application: "korvane", "harrowby" and so on. */
  var APP_NAME: string;
  var config: PageConfig;
  /** The environment's name; "dev" turns the caching of style sheets off. */
  var env: string;
  /** The query item that makes the address of a file change with every deployed version. */
  var useCacheVersion: () => string;
  interface Window {
    App: typeof Application;
  }
}
