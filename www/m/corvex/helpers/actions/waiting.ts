import { Events } from '@/events';
import type { AnyCollection } from '@/lib/mvc';

/** How long a page to print waits for what is still drawing. */
const MAX_WAIT = 45_000;

interface WaitRequest {
  $element: JQuery;
  eventName: string;
  /** How many views are to announce themselves. */
  eventCount: number;
  /** The field of the event's detail that names the view: one that draws again doesn't count again. */
  idKey?: string;
  /** Milliseconds after which the wait ends anyway. */
  maxWait?: number;
}

/** Hears an event on an element, and keeps it there, until `onEvent` has heard enough or the time is over. */
function listen(
  element: Element,
  eventName: string,
  maxWait: number | undefined,
  onEvent: (detail: Record<string, unknown> | null) => boolean,
): Promise<void> {
  return new Promise((resolve) => {
    let timer: number | undefined;
    const stop = () => {
      window.clearTimeout(timer);
      element.removeEventListener(eventName, hear);
      resolve();
    };
    const hear = (event: Event) => {
      event.stopPropagation();
      if (onEvent((event as CustomEvent<Record<string, unknown> | null>).detail)) stop();
    };
    element.addEventListener(eventName, hear);
    if (maxWait !== undefined) timer = window.setTimeout(stop, maxWait);
  });
}

/** Waits until several views inside an element have announced that they are drawn. */
export async function waitForMultipleDomEvents(request: WaitRequest): Promise<void> {
  const { $element, eventName, eventCount, idKey, maxWait } = request;
  const heard = new Set<unknown>();
  if (eventCount <= 0) return;
  await listen($element[0]!, eventName, maxWait, (detail) => {
    heard.add(idKey ? detail?.[idKey] : heard.size);
    return heard.size >= eventCount;
  });
}

/** Waits until every widget of a dashboard has announced that it is drawn. */
export async function waitForWidgetsToBeLoaded(widgets: AnyCollection, $dashboard: JQuery): Promise<void> {
  const missing = new Set([...widgets].map(({ id }) => String(id)));
  if (missing.size === 0) return;
  await listen($dashboard[0]!, Events.WIDGET_RENDERED, MAX_WAIT, (detail) => {
    missing.delete(String(detail?.id));
    return missing.size === 0;
  });
}
