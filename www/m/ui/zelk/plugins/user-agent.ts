/** What a browser tells about itself. */
export interface UserAgent {
  /**
   * Undefined, like the version and the layout, when no browser pattern fits.
   */
  name?: string;
  version?: string;
  layout?: string;
  manufacturer?: string;
  product?: string;
  description: string;
  ua: string;
  /**
   * The architecture is 32 whenever the string has no mark of a 64-bit system, so it is no proof
   * of a 32-bit one.
   */
  os: { family?: string; version?: string; architecture?: number };
}

// The first that fits: later browsers also name the ones that they descend from.
const BROWSERS: [name: string, pattern: RegExp, layout: string][] = [
  ['BlackBerry', /BlackBerry.*Version\/([\d.]+)/, 'WebKit'],
  ['Electron', /Electron\/([\d.]+)/, 'Blink'],
  ['Microsoft Edge', /Edg(?:e|A|iOS)?\/([\d.]+)/, 'Blink'],
  ['Opera', /(?:OPR|Opera)\/([\d.]+)/, 'Blink'],
  ['Samsung Internet', /SamsungBrowser\/([\d.]+)/, 'Blink'],
  ['Silk', /Silk\/([\d.]+)/, 'Blink'],
  ['Firefox for iOS', /FxiOS\/([\d.]+)/, 'WebKit'],
  ['Chrome Mobile', /CriOS\/([\d.]+)/, 'WebKit'],
  ['Firefox', /Firefox\/([\d.]+)/, 'Gecko'],
  ['Chrome Mobile', /Chrome\/([\d.]+) Mobile/, 'Blink'],
  ['Chrome', /Chrome\/([\d.]+)/, 'Blink'],
  ['Safari', /Version\/([\d.]+).*Safari/, 'WebKit'],
];

/**
 * The order matters here as well: an Android string also says Linux, and an iPhone's says "like
 * Mac OS X", so the narrower systems must come first.
 */
const SYSTEMS: [family: string, pattern: RegExp][] = [
  ['Windows Phone', /Windows Phone(?: OS)? ([\d.]+)?/],
  ['Windows', /Windows NT ([\d.]+)/],
  ['iOS', /(?:iPhone|iPad|iPod).*? OS ([\d_]+)/],
  ['Mac OS X', /Mac OS X ([\d_.]+)?/],
  ['Chrome OS', /CrOS \w+ ([\d.]+)/],
  ['Android', /Android ?([\d.]+)?/],
  ['Linux', /Linux()/],
];

/**
 * A product that isn't listed, such as Kindle, serves as its own manufacturer.
 */
const MANUFACTURERS: Record<string, string> = { iPhone: 'Apple', iPad: 'Apple', iPod: 'Apple' };

export function parseUserAgent(ua: string): UserAgent {
  // The patterns have no g flag, so test() remembers no position and the exec() calls below find
  // the same match again.
  const browser = BROWSERS.find(([, pattern]) => pattern.test(ua));
  const system = SYSTEMS.find(([, pattern]) => pattern.test(ua));
  const name = browser?.[0];
  const version = browser?.[1].exec(ua)![1];
  const product = /iPhone|iPad|iPod|BlackBerry|Kindle/.exec(ua)?.[0];
  const os = {
    family: system?.[0],
    version: system?.[1].exec(ua)![1]?.replaceAll('_', '.'),
    architecture: /x86_64|x64|Win64|WOW64|aarch64|arm64/.test(ua) ? 64 : 32,
  };
  // Parts that are unknown drop out. Firefox 127.0 on an iPhone gives "Firefox for iOS 127.0 on
  // iPhone (iOS)".
  const words = [name, version, product && `on ${product}`, os.family && `(${os.family})`];
  return {
    name,
    version,
    layout: browser?.[2],
    manufacturer: product && (MANUFACTURERS[product] ?? product),
    product,
    description: words.filter(Boolean).join(' '),
    ua,
    os,
  };
}
