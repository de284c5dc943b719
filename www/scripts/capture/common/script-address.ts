/** A parameter without "=" has no value. */
export type Parameters = Record<string, string | boolean | null>;

declare global {
  /** The platform's base address, where the page that loads a bookmarklet names it. */
  var QIV_HTTP_WEB_PATH: string | false | undefined;
}

/** Finds a script's own address, and captures its query. */
export const scriptPattern = (name: string) => new RegExp(`scripts/${name}\\.js(\\?.*)?$`);

export const findScripts = (pattern: RegExp) => [...document.scripts].filter(({ src }) => pattern.test(src));

/** The address from which the script was loaded last. */
export const findScriptAddress = (pattern: RegExp) => findScripts(pattern).at(-1)?.src ?? '';

/** Reads percent signs as browsers have written them at any time; what can't be read stays as it is. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text.replace(/%u([\da-f]{4})|%([\da-f]{2})/gi, (_all, wide?: string, narrow?: string) =>
      String.fromCharCode(Number.parseInt((wide ?? narrow)!, 16)),
    );
  }
}

export function readParameters(pattern: RegExp, address: string): Parameters {
  const pieces = pattern.exec(address)?.[1]?.slice(1).split('&') ?? [];
  return Object.fromEntries(
    pieces.filter(Boolean).map((piece) => {
      const [name, ...value] = piece.split('=');
      return [name!, value.length > 0 ? decode(value.join('=')) : null];
    }),
  );
}

export function findBasePath(pattern: RegExp): string | false {
  return window.QIV_HTTP_WEB_PATH || findScriptAddress(pattern).replace(pattern, '') || false;
}

export const toQuery = (parameters: Parameters) =>
  new URLSearchParams(Object.entries(parameters).map(([name, value]) => [name, `${value ?? ''}`])).toString();

/** Runs a script of the platform in the page, and leaves no element behind. */
export function includeJSFile(address: string): Promise<void> {
  const script = Object.assign(document.createElement('script'), { src: address, charset: 'utf-8' });
  return new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', () => reject(new Error("The platform's script can't be loaded")));
    document.documentElement.append(script);
  }).finally(() => script.remove());
}
