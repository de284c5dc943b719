import { escapeHtml } from '@/lib/html';
import { hub } from './hub';
import { applyConfig, define, loadUnits } from './loader';
import { one, untilActive } from './nodes';

type UnitNames = string | string[];

/** The event hub and the loader of units, as the server's scripts get them from `QivClassic` and `Qiv.getY()`. */
export const sandbox = {
  on: hub.on.bind(hub),
  once: hub.once.bind(hub),
  fire: hub.fire.bind(hub),
  detach: hub.detach.bind(hub),
  applyConfig,
  define,
  escapeHtml,

  /** Loads units, then calls the function that follows their names. */
  async use(...given: (UnitNames | (() => void))[]): Promise<void> {
    const names = given.filter((item) => typeof item !== 'function').flat();
    const callback = given.find((item) => typeof item === 'function');
    const view = one('.active_context');
    await loadUnits(names);
    // What comes next looks for its elements in the view that shows.
    if (view) await untilActive(view);
    callback?.();
  },
};
