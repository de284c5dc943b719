import { lazy, type Lazy } from './lazy';
import type { AnyView } from './mvc';

// A page without components does without their framework.
const loadFramework = lazy(() => import('./vue'));

interface Instance {
  $props: object;
}

interface Mounted<I extends Instance> {
  instance: I;
  update(props: Partial<I['$props']>): void;
}

/** Loads a component into an element of a view, with whose content it ends. Nothing when that has gone meanwhile. */
export async function loadComponentInto<I extends Instance>(
  host: AnyView,
  element: Element | null,
  load: Lazy<new () => I>,
  props: I['$props'],
): Promise<Mounted<I> | undefined> {
  if (!element) return undefined;
  const [component, { createComponent }] = await Promise.all([load(), loadFramework()]);
  if (host.isDestroyed() || !host.el.contains(element)) return undefined;
  let instance: I | undefined;
  const ref = (exposed: I) => (instance = exposed);
  const handle = createComponent<object>(component, { ...props, ref });
  handle.mount(element);
  host.once('before:render before:destroy', () => handle.destroy());
  return { instance: instance!, update: (changes) => handle.update(changes) };
}

/** Answers how to open a component that is a dialog by itself. It is made once, and configured anew each time. */
export function keepDialog<I extends Instance>(load: Lazy<new () => I>): () => Promise<I> {
  let made: Promise<I> | undefined;
  const make = async () => {
    const [component, { createComponent }] = await Promise.all([load(), loadFramework()]);
    let instance: I | undefined;
    // A dialog draws itself over the page, wherever its component stands.
    createComponent<object>(component, { ref: (exposed: I) => (instance = exposed) }).mount(
      document.createElement('div'),
    );
    return instance!;
  };
  return () => {
    made ??= make();
    made.catch(() => (made = undefined));
    return made;
  };
}
