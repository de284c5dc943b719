import App from '@/app';
import type { Pinia, Store, StoreDefinition } from 'pinia';

/** The shared state modules by their names. Each declares its store here, beside its code. */
// oxlint-disable-next-line typescript/no-empty-object-type -- filled by declarations elsewhere
export interface StateModules {}

type Name = keyof StateModules;
type Module<N extends Name> = StateModules[N] extends StoreDefinition ? ReturnType<StateModules[N]> : never;
type ActionsOf<N extends Name> =
  StateModules[N] extends StoreDefinition<string, infer _State, infer _Getters, infer Actions>
    ? Actions
    : never;
type Action<N extends Name, A extends keyof ActionsOf<N>> = Extract<
  ActionsOf<N>[A],
  (...args: never[]) => unknown
>;

type Members<N extends Name> = { [M in keyof Module<N> & string as `${N}/${M}`]: Module<N>[M] };
type Joined<T> = (T extends unknown ? (part: T) => void : never) extends (all: infer A) => void ? A : never;
type AllMembers = Joined<{ [N in Name]: Members<N> }[Name]>;

/** An action that has succeeded. */
export interface ActionDone {
  /** The module's name, a slash and the action's name. */
  type: string;
  payload: unknown;
}

/**
 * All shared state by name, for callers that don't import a module: classic pages, and whoever wants to know of an
 * action wherever it was started.
 */
export class StateContainer {
  private readonly modules = new Map<string, () => Store>();
  private isFollowing = false;
  private readonly listeners = new Set<(action: ActionDone) => void>();

  /** What the modules hold and work out, as "module/name". */
  readonly getters = new Proxy({} as AllMembers & object, {
    get: (_target, path) => {
      const [module, name] = this.find(String(path));
      return module?.[name];
    },
  });

  hasModule(name: string): boolean {
    return this.modules.has(name);
  }

  /**
   * Adds a module, which begins when it is first used: its code may come before the server's configuration. It brings
   * the component kit along, which the first page does without.
   */
  registerModule(useModule: StoreDefinition, pinia: Pinia): void {
    this.follow(pinia);
    this.modules.set(useModule.$id, () => useModule(pinia));
  }

  private follow(pinia: Pinia): void {
    if (this.isFollowing) return;
    this.isFollowing = true;
    pinia.use(({ store }) => {
      store.$onAction(({ name, args, after }) => {
        after(() => {
          for (const listener of this.listeners) {
            listener({ type: `${store.$id}/${name}`, payload: args[0] });
          }
        });
      });
    });
  }

  /** Runs the action "module/name". */
  async dispatch<N extends Name, A extends keyof ActionsOf<N> & string>(
    path: `${N}/${A}`,
    ...payload: Parameters<Action<N, A>>
  ): Promise<Awaited<ReturnType<Action<N, A>>>> {
    const [module, name] = this.find(path);
    const action = module?.[name] as ((...args: unknown[]) => never) | undefined;
    if (!action) throw new Error(`There is no action "${path}"`);
    return action(...payload);
  }

  /** Hears of every action that has succeeded. Answers how to stop. */
  subscribeAction(listener: (action: ActionDone) => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  private find(path: string): [Record<string, unknown> | undefined, string] {
    const end = path.lastIndexOf('/');
    const module = this.modules.get(path.slice(0, end))?.();
    return [module as Record<string, unknown> | undefined, path.slice(end + 1)];
  }
}

const container = new StateContainer();
App.$store = container;

export default container;
