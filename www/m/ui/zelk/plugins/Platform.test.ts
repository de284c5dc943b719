/*
 * Checks what describePlatform makes of user agent strings and of the window's globals. A table
 * pairs strings with the expected browser, version and flags, and a separate test stubs globals
 * for the phone app and for touch.
 */
import { expect, it, vi } from 'vitest';
import { describePlatform } from './Platform';

const CHROME = 'AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.6478.61';
const SAFARI = 'AppleWebKit/605.1.15 (KHTML, like Gecko)';

it.each([
  [`Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${CHROME} Safari/537.36`, 'chrome', 126, 'chrome win desktop'],
  [
    `Mozilla/5.0 (X11; Linux x86_64; rv:127.0) Gecko/20100101 Firefox/127.0`,
    'firefox',
    127,
    'firefox linux desktop',
  ],
  [
    `Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) ${SAFARI} Version/17.5 Safari/605.1.15`,
    'safari',
    17,
    'safari webkit mac desktop',
  ],
  [
    `Mozilla/5.0 (Linux; Android 14) ${CHROME} Mobile Safari/537.36`,
    'chrome',
    126,
    'chrome mobile android mobile chrome',
  ],
  [
    `Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) ${SAFARI} FxiOS/127.0 Mobile/15E148 Safari/605.1.15`,
    'firefox',
    127,
    'firefox for ios webkit ios mobile firefox',
  ],
  [`SomeReader/1.0 Mobile`, '', NaN, 'desktop'],
])('knows %s', (userAgent, browser, version, flags) => {
  const platform = describePlatform(userAgent);
  // The flags are joined in the order in which they were set, so that order counts too. 'chrome
  // mobile android mobile chrome' is four flags: 'chrome mobile', 'android', 'mobile' and
  // 'chrome'.
  expect([platform.browser, platform.versionNumber, Object.keys(platform.is).join(' ')]).toEqual([
    browser,
    version,
    flags,
  ]);
});

it('knows the phone app and touch screens', () => {
  vi.stubGlobal('cordova', {});
  // Only the presence of the property is asked for, so null is enough.
  vi.stubGlobal('ontouchstart', null);
  const phone = describePlatform(`Mozilla/5.0 (Linux; Android 14; wv) ${CHROME} Mobile Safari/537.36`);
  expect(phone.is).toMatchObject({ nativeApp: true, android: true, mobile: true });
  expect(phone.has).toMatchObject({ touch: true, mouse: false });
  // This drops both stubs, so touch is stubbed again for the desktop case.
  vi.unstubAllGlobals();
  vi.stubGlobal('ontouchstart', null);
  expect(describePlatform(`Mozilla/5.0 (Windows NT 10.0) ${CHROME}`).has).toMatchObject({
    touch: true,
    mouse: true,
  });
  vi.unstubAllGlobals();
});
