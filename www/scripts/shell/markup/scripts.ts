/* The page's content policy lets a script run only from the platform's own addresses, or with the page's nonce. */

/** Runs a script of the platform's own pages; what it declares becomes global. A failure is logged. */
export function runScript(text: string): HTMLScriptElement {
  const script = document.createElement('script');
  script.nonce = document.querySelector<HTMLScriptElement>('script[nonce]')?.nonce ?? '';
  script.textContent = text;
  const log = (event: ErrorEvent) => {
    event.preventDefault();
    console.error(
      `error script : ${event.error instanceof Error ? event.error.name : '(direct)'}`,
      event.message,
    );
  };
  window.addEventListener('error', log);
  document.head.append(script);
  window.removeEventListener('error', log);
  script.remove();
  return script;
}

/** The function that an inline handler, a script link or a script text in the platform's data stands for. */
export function compileHandler(text: string): (this: Element, event?: Event) => unknown {
  let compiled: unknown;
  return function (event) {
    compiled ??= Reflect.get(
      runScript(
        `document.currentScript.handler = function (event) { with (this.form ?? {}) with (this) {\n${text}\n} };`,
      ),
      'handler',
    );
    return typeof compiled === 'function' ? Reflect.apply(compiled, this, [event]) : undefined;
  };
}

const files = new Map<string, Promise<void>>();

/** Each file is fetched once, and whoever needs it meanwhile waits for it. One that failed may be asked for again. */
function loadOnce(address: string, create: () => HTMLElement): Promise<void> {
  let loading = files.get(address);
  if (!loading) {
    const element = create();
    loading = new Promise((resolve, reject) => {
      element.addEventListener('load', () => resolve());
      element.addEventListener('error', () => {
        files.delete(address);
        element.remove();
        reject(new Error(`problem loading script ${address}`));
      });
    });
    files.set(address, loading);
    document.head.append(element);
  }
  return loading;
}

/** Files are fetched side by side and run in the order asked for. They get no nonce: the policy judges their address. */
export const loadScript = (src: string) =>
  loadOnce(src, () => Object.assign(document.createElement('script'), { src, async: false }));

export const loadStyle = (href: string) =>
  loadOnce(href, () => Object.assign(document.createElement('link'), { href, rel: 'stylesheet' }));
