const listeners = new EventTarget();

/** Events by name between the components of a classic page and its scripts. They carry nothing. */
export const EventBus = {
  $on: (name: string, listener: () => void) => listeners.addEventListener(name, listener),
  $off: (name: string, listener: () => void) => listeners.removeEventListener(name, listener),
  $emit: (name: string) => void listeners.dispatchEvent(new Event(name)),
};
