/** The element whose content a signal's owner stands for. */
const places = new WeakMap<AbortSignal, Element>();

/** What subscriptions, timers, observers and reads belong to: they take its `signal`, and end with it. */
export class Owner {
  private readonly controller = new AbortController();
  readonly signal = this.controller.signal;

  /** With a signal, it ends with that owner at the latest. */
  constructor(parent?: AbortSignal) {
    const place = placeOf(parent);
    if (place) places.set(this.signal, place);
    if (parent?.aborted) this.end();
    parent?.addEventListener('abort', () => this.end(), { signal: this.signal });
  }

  get hasEnded(): boolean {
    return this.signal.aborted;
  }

  end(): void {
    this.controller.abort();
  }

  /** Runs a clean-up at the end, or at once when that has come. */
  onEnd(cleanUp: () => void): void {
    if (this.hasEnded) cleanUp();
    else this.signal.addEventListener('abort', () => cleanUp(), { once: true });
  }

  /** A timer that ends with the owner; the answer stops it earlier. */
  later(delay: number, run: () => void): () => void {
    const wait = new Owner(this.signal);
    const timer = setTimeout(() => {
      wait.end();
      run();
    }, delay);
    wait.onEnd(() => clearTimeout(timer));
    return () => wait.end();
  }
}

export const placeOf = (signal?: AbortSignal) => signal && places.get(signal);

const MARK = 'data-owned';
const owners = new WeakMap<Element, Owner>();

/** The owner of what an element shows. It ends when the pane, dialog or fragment around it is replaced or closed. */
export function ownerOf(element: Element): Owner {
  const owner = owners.get(element);
  return owner && !owner.hasEnded ? owner : renewOwner(element);
}

/** Ends what was shown or on its way in an element, and answers the owner of what comes next. */
export function renewOwner(element: Element): Owner {
  owners.get(element)?.end();
  const owner = new Owner();
  owners.set(element, owner);
  places.set(owner.signal, element);
  element.toggleAttribute(MARK, true);
  return owner;
}

/** Ends the owners of all that an element holds, before that leaves the page. */
export function endOwnersIn(element: Element): void {
  for (const owned of element.querySelectorAll(`[${MARK}]`)) owners.get(owned)?.end();
}

/** Takes an element out of the page with all that lives in it. */
export function removeNode(element: Element | null | undefined): void {
  if (!element) return;
  owners.get(element)?.end();
  endOwnersIn(element);
  element.remove();
}
