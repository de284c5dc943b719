import { onTestFinished } from 'vitest';

type Complain = (error: Error) => void;
/** The simulated page, as the test runner offers it. */
declare const jsdom: {
  virtualConsole: {
    on(event: 'jsdomError', listener: Complain): void;
    listeners(event: 'jsdomError'): Complain[];
    removeAllListeners(event: 'jsdomError'): void;
  };
};

/** A simulated page can't load itself again, but complains when it should: hears of that until the test ends. */
export function watchReloads(onReload: () => void): void {
  const { virtualConsole } = jsdom;
  const listen = (listeners: Complain[]) => {
    virtualConsole.removeAllListeners('jsdomError');
    for (const listener of listeners) virtualConsole.on('jsdomError', listener);
  };
  const others = virtualConsole.listeners('jsdomError');
  onTestFinished(() => listen(others));
  listen([
    (error) => {
      if (error.message.includes('navigation')) onReload();
      else for (const listener of others) listener(error);
    },
  ]);
}
