import { ClassicEvents } from './events';
import { hub } from './hub';
import { Owner } from './owner';

export const CURRENT_CONTEXT = 'current-context';
export const NO_CONTEXT = 'no-context';

const PANE = '.context[context_id]';
/** An id that begins with a digit or a minus, outside of quotes. */
const ODD_ID = /"[^"]*"|'[^']*'|#(-?\d[\w-]*)/g;

const readable = (selector: string) =>
  selector.replace(ODD_ID, (found, id?: string) => (id ? `[id="${id}"]` : found));

/** The id of the context that shows. */
export const shownView = () =>
  document.querySelector(`${PANE}.active_context`)?.getAttribute('context_id') ?? NO_CONTEXT;

/** The elements of a context's panes and those outside of any pane. Ids repeat from one context to the next. */
export function all<E extends Element = HTMLElement>(selector: string, context = CURRENT_CONTEXT): E[] {
  const found = [...document.querySelectorAll<E>(readable(selector))];
  if (context === NO_CONTEXT) return found;
  const isWanted = (pane: Element) =>
    context === CURRENT_CONTEXT
      ? pane.classList.contains('active_context')
      : pane.getAttribute('context_id') === String(context);
  if (context !== CURRENT_CONTEXT && ![...document.querySelectorAll(PANE)].some(isWanted)) return [];
  return found.filter((element) => {
    const pane = element.closest(PANE);
    return !pane || isWanted(pane);
  });
}

export const one = <E extends Element = HTMLElement>(selector: string, context?: string): E | null =>
  all<E>(selector, context)[0] ?? null;

/** For ids that come from data, whatever characters they hold. */
export const byId = <E extends Element = HTMLElement>(id: string | number): E | null =>
  one<E>(`[id="${String(id).replace(/["\\]/g, '\\$&')}"]`);

/** An element, or its selector. */
export type NodeOrSelector = HTMLElement | string;

export const toNode = (given: NodeOrSelector | null | undefined) =>
  typeof given === 'string' ? one(given) : (given ?? null);

/** Whether a point of the page lies in an element's box. */
export function pointInNode([x, y]: [number, number], node: Element): boolean {
  const { left, top, right, bottom } = node.getBoundingClientRect();
  const [pointX, pointY] = [x - window.scrollX, y - window.scrollY];
  return pointX >= left && pointX <= right && pointY >= top && pointY <= bottom;
}

const waiting = new Set<{ target: NodeOrSelector; run(element: HTMLElement): void; signal?: AbortSignal }>();
const observer = new MutationObserver(lookSoon);
let look: ReturnType<typeof setTimeout> | undefined;

/** Not at once: an answer's script runs before its markup has taken the place of older elements of the same names. */
function lookSoon(): void {
  look ??= setTimeout(() => {
    look = undefined;
    for (const wait of Array.from(waiting)) {
      try {
        if (wait.signal?.aborted) waiting.delete(wait);
        else {
          const element = toNode(wait.target);
          if (element?.isConnected && waiting.delete(wait)) wait.run(element);
        }
      } catch (error) {
        waiting.delete(wait);
        console.error(error);
      }
    }
    if (waiting.size === 0) observer.disconnect();
  });
}
hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, lookSoon);

/** Runs once, when an element is in the page. */
export function whenPresent(
  target: NodeOrSelector,
  run: (element: HTMLElement) => void,
  signal?: AbortSignal,
) {
  waiting.add({ target, run, signal });
  observer.observe(document.documentElement, { childList: true, subtree: true });
  lookSoon();
}

/** Whether it stands in no context but the one that shows. */
export const isActive = (element: Element) => !element.closest('.inactive_context');

/** The server's scripts look for their elements in the context that shows: those of another one wait until it comes forward. */
export function untilActive(element: Element, signal?: AbortSignal): Promise<void> | undefined {
  if (isActive(element)) return undefined;
  const wait = new Owner(signal);
  return new Promise((resolve) => {
    const look = () => {
      if (!isActive(element)) return;
      wait.end();
      resolve();
    };
    hub.listen(ClassicEvents.ON_CONTEXT_CHANGED, look, wait.signal);
  });
}
