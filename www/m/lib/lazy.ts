import { ventChannel } from '@/message-channels';
import { Events } from '@/events';

/** A module's value: its default export, or all its exports when it has none. */
export type ValueOf<Module> = Module extends { default: infer Value } ? Value : Module;

export interface Lazy<Value> {
  /** Rejects with a `ModuleLoadError` when the user has been told that the code can't be had. */
  (): Promise<Value>;
  /** Asks for code that is about to be needed. A failure is left to whoever then loads it. */
  preload(): void;
}

/** The user has been told by `MODULE_LOAD_FAILED`. */
export class ModuleLoadError extends Error {}

const RETRY_AFTER = 500;

/**
 * Code that is loaded when it is first needed: `const loadDialog = lazy(() => import('./dialog.view'))`. A second
 * try helps after a lost connection; when it fails too, the files have usually been replaced by a new version.
 */
export function lazy<Module extends object>(load: () => Promise<Module>): Lazy<ValueOf<Module>> {
  let loading: Promise<ValueOf<Module>> | undefined;

  async function loadTwice(): Promise<ValueOf<Module>> {
    try {
      const module = await load().catch(() => pause(RETRY_AFTER).then(load));
      return ('default' in module ? module.default : module) as ValueOf<Module>;
    } catch (error) {
      loading = undefined;
      ventChannel.trigger(Events.MODULE_LOAD_FAILED);
      throw new ModuleLoadError("A part of the application can't be loaded", { cause: error });
    }
  }

  return Object.assign(() => (loading ??= loadTwice()), { preload: () => void load().catch(() => {}) });
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

declare module '@/events' {
  interface EventPayloads {
    /** A part of the application can't be loaded any more, usually since a new version was deployed. */
    [Events.MODULE_LOAD_FAILED](): void;
  }
}
