import type { ClassicPayloads } from './events';
import { Owner } from './owner';

type Name = keyof ClassicPayloads;
type Listener = (...payload: never[]) => unknown;

/** How the server's scripts end a subscription. */
export interface Subscription {
  detach(): void;
}

interface Entry {
  listener: Listener;
  receiver: unknown;
  owner: Owner;
}

/** The classic events of the page. Our code uses `listen` and `fire`; the rest is for the server's scripts. */
class Hub {
  private readonly entries = new Map<string, Set<Entry>>();

  /** Without a signal, for as long as the page lives. */
  listen<N extends Name>(name: N, listener: (...payload: ClassicPayloads[N]) => void, signal?: AbortSignal) {
    this.add(name, { listener, receiver: undefined, owner: new Owner(signal) });
  }

  /** A listener that fails doesn't keep the event from the others. */
  fire<N extends Name>(name: N, ...payload: ClassicPayloads[N]): void {
    for (const { listener, receiver, owner } of Array.from(this.entries.get(name) ?? [])) {
      try {
        if (!owner.hasEnded) Reflect.apply(listener, receiver, payload);
      } catch (error) {
        console.error(error);
      }
    }
  }

  on(names: string | string[], listener: Listener, receiver?: unknown): Subscription {
    const owner = new Owner();
    for (const name of [names].flat()) this.add(name, { listener, receiver, owner: new Owner(owner.signal) });
    return { detach: () => owner.end() };
  }

  once(name: string, listener: Listener, receiver?: unknown): Subscription {
    const subscription = this.on(name, (...payload) => {
      subscription.detach();
      Reflect.apply(listener, receiver, payload);
    });
    return subscription;
  }

  /** Ends one listener of an event, or all of them. */
  detach(name: string, listener?: Listener): void {
    for (const entry of this.entries.get(name) ?? []) {
      if (!listener || entry.listener === listener) entry.owner.end();
    }
  }

  private add(name: string, entry: Entry): void {
    const entries = this.entries.get(name) ?? new Set();
    this.entries.set(name, entries.add(entry));
    entry.owner.onEnd(() => entries.delete(entry));
  }
}

export const hub = new Hub();
