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

export { loadScript, loadStyle } from '@/lib/load-file';
