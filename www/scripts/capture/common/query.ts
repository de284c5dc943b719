type Handler = () => void;

const handlers = new WeakMap<object, Map<string, Set<Handler>>>();

/** All that the platform's scripts ask of a query library: events on plain objects. */
export function $(target: object) {
  if (!handlers.has(target)) handlers.set(target, new Map());
  const byName = handlers.get(target)!;
  return {
    bind(name: string, handler: Handler): void {
      byName.set(name, (byName.get(name) ?? new Set<Handler>()).add(handler));
    },
    trigger(name: string): void {
      byName.get(name)?.forEach((handler) => handler.call(target));
    },
  };
}
