import type { Lazy } from './lazy';
import { loadModule } from './modules';
import type { ViewClass } from './mvc';

/** A view to show: its class, or a `lazy` one. A module's id is for callers that have nothing but a text. */
export type ViewSource = ViewClass | Lazy<ViewClass> | string;

export async function loadView(source: ViewSource): Promise<ViewClass> {
  if (typeof source === 'string') return loadModule<ViewClass>(source);
  return 'preload' in source ? source() : source;
}
