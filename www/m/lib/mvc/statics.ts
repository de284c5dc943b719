/** Statics that the framework reads from the prototype: classes and plain values. */
const HOISTED = [
  'idAttribute',
  'model',
  'comparator',
  'cidPrefix',
  'regionClass',
  'childView',
  'emptyView',
  'childViewEventPrefix',
  'sortWithCollection',
  'monitorViewEvents',
  'replaceElement',
  'channelName',
] as const;

type Constructor = abstract new (...args: never[]) => object;
const done = new WeakSet<Constructor>();

/**
 * Puts the statics of a class where the framework looks for them. Constructors of our base classes call it with
 * `new.target` before they construct, so a class needs nothing but the static itself.
 */
export function hoistStatics(target: Constructor): void {
  if (done.has(target)) return;
  done.add(target);
  for (const name of HOISTED) {
    const value = (target as unknown as Record<string, unknown>)[name];
    if (value !== undefined) {
      Object.defineProperty(target.prototype, name, { value, writable: true, configurable: true });
    }
  }
}
