import { isPhoneApp } from '@/lib/phone-bridge';
import { settings } from '@classic/shell/settings';

/** The address of one of the platform's pages or files. */
export function platformUrl(url: string): string {
  const root = settings.QIV_WEB_HTTP_PATH;
  if (!root || /^https?:\/\//.test(url)) return url;
  // Only its beginning tells: the root "/" is found somewhere in most addresses.
  const path = url.startsWith(root) ? url : root + (root.endsWith('/') ? url.replace(/^\//, '') : url);
  const isPage = /^[^?&]*\.php(?:[?&]|$)/i.test(path);
  return isPhoneApp() && isPage ? config.korvaneServerAddr + path : path;
}

const APPLICATIONS: Record<string, string> = { pennet: '?qlt', contrib: '?ctr' };

/** The page of an application of the front-end; that of the portal, unless another one is named. */
export function buildVelUrl(application = '', route = '', serverId: string | number = ''): string {
  const page =
    application === 'cairnel'
      ? `${settings.QIV_WEB_HTTP_PATH}crn/${serverId}/m/?crn`
      : `${settings.velquor_path}${APPLICATIONS[application] ?? ''}`;
  return route ? `${page}#${route}` : page;
}
