import type { AnyView } from '@/lib/mvc';

/**
 * Tells what happened to a widget twice: first as an event of its element, which the page's other parts hear, then
 * under the same name on the view, with that event.
 */
export function emit(view: AnyView, type: string, detail: object = {}, bubbles = false): void {
  const event = new CustomEvent(type, { detail: Object.assign(detail, { view }), bubbles });
  view.el.dispatchEvent(event);
  view.triggerMethod(type, event);
}
