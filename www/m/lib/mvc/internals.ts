/** What widgets that complete existing markup need of the framework's private members. */
import type { AnyView } from 'backbone.marionette';

type AnyKindOfView = Pick<AnyView, 'isRendered'>;

/** While a view doesn't count as drawn, reading one of its regions draws it. */
export function setRendered(view: AnyKindOfView, isRendered: boolean): void {
  Object.assign(view, { _isRendered: isRendered });
}

/** Lets views that stand in no region of a view hear when it enters or leaves the page. */
export function adoptChildren(view: AnyKindOfView, children: () => readonly AnyView[]): void {
  const family = view as unknown as { _getImmediateChildren(): AnyView[] };
  const others = family._getImmediateChildren;
  family._getImmediateChildren = () => [...others.call(view), ...children()];
}
