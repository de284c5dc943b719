/*
 * Adds methods for owning things to the framework's classes and wraps their `destroy`, so that
 * what an instance owns ends right after it. `own` keeps the things in a map for each owner, under
 * a name or under the thing itself. Timers and DOM listeners get there through `ownStoppable`, as
 * functions that undo them. Once `destroy` has marked the owner as ended, `own` ends whatever it
 * is given at once.
 */
import { Application, Behavior, CollectionView, MnObject, Region, View } from 'backbone.marionette';
import type { Base, Ending } from 'backbone.marionette';

/* Whatever a view, a behaviour or a controller makes ends with it. `Base` in framework.d.ts tells how to use these. */

const belongings = new WeakMap<Base, Map<unknown, Ending>>();
/** Behaviours don't know whether they were destroyed. */
const ended = new WeakSet<Base>();

/**
 * The order counts where a thing fits twice: a function with a `cancel`, such as a debounced one,
 * is cancelled and not called.
 */
function end(thing: Ending): void {
  if ('destroy' in thing) thing.destroy();
  else if ('cancel' in thing) thing.cancel();
  else if ('disconnect' in thing) thing.disconnect();
  else if ('abort' in thing) thing.abort();
  else thing();
}

function own<T extends Ending | undefined>(this: Base, thing: T, name?: string): T {
  if (ended.has(this)) {
    if (thing) end(thing);
    return thing;
  }
  let things = belongings.get(this);
  if (!things) belongings.set(this, (things = new Map()));
  const key = name ?? thing;
  const former = things.get(key);
  if (thing) things.set(key, thing);
  else things.delete(key);
  // The new thing is already in place, so the release of the former one finds another under its
  // name and leaves it there. Owning the same thing again under its name ends nothing.
  if (former && former !== thing) end(former);
  return thing;
}

/** Owns what may also be stopped earlier, and is then let go. */
function ownStoppable(owner: Base, stop: () => void, name?: string): () => void {
  const release = () => {
    const things = belongings.get(owner);
    if (things?.get(name ?? release) === release) things.delete(name ?? release);
    stop();
  };
  return owner.own(release, name);
}

const lifetime: Pick<Base, 'own' | 'listenToDom' | 'runLater' | 'runEvery' | 'whileAlive'> & ThisType<Base> =
  {
    own,

    listenToDom(target: EventTarget, type: string, listener: (event: never) => void, options?: object) {
      const hear = (event: Event) => listener.call(this, event as never);
      target.addEventListener(type, hear, options);
      return ownStoppable(this, () => target.removeEventListener(type, hear, options));
    },

    runLater(run, delay, name) {
      const timer = setTimeout(() => {
        // Let go before it runs, so that a fired timer doesn't stay with its owner, even if `run`
        // throws.
        stop();
        run();
      }, delay);
      const stop = ownStoppable(this, () => clearTimeout(timer), name);
      return stop;
    },

    runEvery(run, interval, name) {
      const timer = setInterval(run, interval);
      return ownStoppable(this, () => clearInterval(timer), name);
    },

    // When the owner ends first, the returned promise stays pending for good, and code after an
    // `await` of it doesn't run.
    whileAlive(promise) {
      return new Promise((resolve, reject) => {
        promise.then(
          (value) => ended.has(this) || resolve(value),
          (reason: unknown) => ended.has(this) || reject(reason),
        );
      });
    },
  };

for (const type of [MnObject, Application, Region, Behavior, View, CollectionView]) {
  const prototype = type.prototype as Base;
  const { destroy } = prototype;
  Object.assign(prototype, lifetime, {
    destroy(this: Base, options?: object) {
      destroy.call(this, options);
      ended.add(this);
      // Taken after the framework's own `destroy`, so what was added during that ends, too. The
      // map is dropped before the things end: a second `destroy` finds nothing to end again.
      const things = [...(belongings.get(this)?.values() ?? [])];
      belongings.delete(this);
      things.reverse().forEach(end);
      return this;
    },
  });
}
