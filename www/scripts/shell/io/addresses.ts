import { isPhoneApp } from '@/lib/phone-bridge';
import { settings } from '../settings';

/** The address of one of the platform's pages or files. */
export function platformUrl(url: string): string {
  const root = settings.QIV_WEB_HTTP_PATH;
  if (!root || /^https?:\/\//.test(url)) return url;
  // Only its beginning tells: the root "/" is found somewhere in most addresses.
  const path = url.startsWith(root) ? url : root + (root.endsWith('/') ? url.replace(/^\//, '') : url);
  const isPage = /^[^?&]*\.php(?:[?&]|$)/i.test(path);
  return isPhoneApp() && isPage ? config.korvaneServerAddr + path : path;
}
