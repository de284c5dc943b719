/*
 * Turns a user agent string, together with what the window and navigator offer, into one
 * description of browser, system and abilities. The parsed names become flags, the flags help to
 * decide between mobile and desktop, and that choice settles the browser's short name and whether
 * a mouse is assumed. The page's own browser is described once, when the module loads.
 */
import { isPhoneApp } from '@/lib/phone-bridge';
import { parseUserAgent } from './user-agent';

const SYSTEM_FLAGS: Record<string, string> = {
  Android: 'android',
  'Chrome OS': 'cros',
  iOS: 'ios',
  Linux: 'linux',
  'Mac OS X': 'mac',
  Windows: 'win',
  'Windows Phone': 'winphone',
};

const PHONE_BROWSERS: Record<string, string> = {
  'Microsoft Edge': 'edge',
  'Chrome Mobile': 'chrome',
  'Firefox for iOS': 'firefox',
};

const PHONE_FLAGS = ['android', 'ios', 'nativeApp', 'blackberry', 'silk', 'winphone'];

function canStore(): boolean {
  try {
    // Merely reading this property can throw when the browser blocks storage.
    return Boolean(window.localStorage);
  } catch {
    return false;
  }
}

/** The browser and the device that the page runs on. Flags are there only when they are true. */
export function describePlatform(userAgent: string) {
  const { name = '', layout, product, ua, ...rest } = parseUserAgent(userAgent);
  const touch = 'ontouchstart' in window || navigator.maxTouchPoints > 0;
  let browser = name.toLowerCase();

  const is: Record<string, true> = {};
  const flags = {
    [browser]: Boolean(browser),
    nativeApp: isPhoneApp(),
    electron: name === 'Electron',
    webkit: layout === 'WebKit',
    blackberry: product === 'BlackBerry',
    [SYSTEM_FLAGS[rest.os.family ?? ''] ?? '']: Boolean(rest.os.family),
  };
  for (const [flag, isSet] of Object.entries(flags)) if (flag && isSet) is[flag] = true;

  const mobile = PHONE_FLAGS.some((flag) => is[flag]) || ua.includes('mobile');
  is[mobile ? 'mobile' : 'desktop'] = true;
  // 'Chrome Mobile' is flagged as 'chrome mobile' above; here `browser` becomes 'chrome' and gets
  // a second flag, while the first one stays.
  if (mobile && PHONE_BROWSERS[name]) {
    browser = PHONE_BROWSERS[name];
    is[browser] = true;
  }

  return {
    ...rest,
    name,
    layout,
    product,
    browser,
    versionNumber: Number.parseInt(rest.version ?? '', 10),
    is,
    // A desktop browser with a touch screen has both.
    has: { touch, mouse: !mobile || !touch, webStorage: canStore() },
    within: { iframe: window.self !== window.top },
  };
}

const Platform = describePlatform(navigator.userAgent);

export default Platform;
