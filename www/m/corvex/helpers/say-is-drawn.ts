import { Events } from '@/events';
import { createCustomEvent } from '@/lib/helpers/helpers';
import type { AnyView } from '@/lib/mvc';

/** Tells whoever waits for a view, such as a page to be printed, that it is drawn. */
export function sayIsDrawn(view: AnyView): void {
  if (view.isDestroyed()) return;
  view.el.dispatchEvent(createCustomEvent(Events.VIEW_RENDERED, { viewId: view.cid }, true));
}
