import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import { loadModule } from '@/lib/modules';
import type { AnyView } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type { ContextEntry } from './context';
import type { RouteNode } from './route-path';

/** What a state module gives to the navigation; `BaseStateModule` is their base. */
export interface StateModule {
  isInEditMode?: boolean;
  loadMainView(isReplacingState: boolean): Promise<AnyView | undefined>;
  loadLeftView(): Promise<AnyView | undefined>;
  loadRightView(): Promise<AnyView | undefined>;
}

export type StateModuleClass = new (entry: ContextEntry) => StateModule;

export interface ShowOptions {
  /** Builds also what is on the page already. */
  force?: boolean;
  /** A component page shows the states already. */
  componentContext?: boolean;
}

/** A state without anything to show, which sends the user home. */
export class NothingToShowError extends Error {}

interface BuiltViews {
  entry: ContextEntry;
  isInParent: boolean;
  main: AnyView;
  left: AnyView | undefined;
  right: AnyView | undefined;
}

/** Builds the views of the states and hands them to the layout. */
export class StateViews {
  /** The main views that the last navigation built. */
  currentStateViews: Partial<Record<TypeName, AnyView>> = {};
  currentModule: StateModule | undefined;
  private onPage: readonly RouteNode[] = [];

  /** Whether the page shows a state, and none inside it. */
  isShown(node: RouteNode): boolean {
    return this.onPage.at(-1) === node;
  }

  /** For a new layout, which shows no state yet. */
  forgetPage(): void {
    this.onPage = [];
  }

  /**
   * Shows the last state, with those that hold it as far as they aren't on the page. The views load together, yet
   * come to the page in the order of the path, since a parent has to be there to take its child.
   */
  async show(
    context: readonly ContextEntry[],
    { force, componentContext }: ShowOptions,
    isWanted: () => boolean,
  ): Promise<void> {
    this.currentStateViews = {};
    const current = context.at(-1)!;
    if (current.type === Consts.TYPE_SECTION)
      throw new NothingToShowError('A section shows on the home page');
    const nodes = current.path.getVisibleNodes();
    if (componentContext) {
      this.onPage = nodes;
      return;
    }
    const kept = force ? 0 : this.countKept(nodes);
    const entries = nodes.map((node) => context.findLast((entry) => entry.node === node));
    // A parent that is neither on the page nor in the context can't be shown again: its child takes its place.
    const top = entries.findLastIndex((entry, index) => index >= kept && !entry) + 1;
    const first = Math.max(kept, top);
    const building = entries
      .slice(first)
      .map((entry, index) => this.createStateViews(entry!, first + index > top));
    const built = await Promise.allSettled(building);
    const failure = built.find((result) => result.status === 'rejected');
    const views = built.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
    if (failure || !isWanted()) {
      for (const { main, left, right } of views) for (const view of [main, left, right]) view?.destroy();
      if (failure) throw failure.reason;
      return;
    }
    for (const [index, view] of views.entries()) {
      this.display(view);
      this.onPage = nodes.slice(top, first + index + 1);
    }
  }

  /** How many of the states that hold the last one are on the page already. */
  private countKept(nodes: readonly RouteNode[]): number {
    const missing = nodes.findIndex((node, index) => this.onPage[index] !== node);
    return missing < 0 ? nodes.length - 1 : Math.min(missing, nodes.length - 1);
  }

  private async createStateViews(entry: ContextEntry, isInParent: boolean): Promise<BuiltViews> {
    if (!entry.module) throw new NothingToShowError(`"${entry.type}" has no views`);
    const Module = await loadModule<StateModuleClass>(entry.module);
    const module = new Module(entry);
    ventChannel.trigger(Events.STATES_UPDATE_BEFORE_NAVIGATE, entry);
    this.currentModule = module;
    const [main, left, right] = await Promise.all([
      module.loadMainView(!isInParent),
      module.loadLeftView(),
      module.loadRightView(),
    ]);
    if (!main) throw new NothingToShowError(`"${entry.type}" gave no main view`);
    return { entry, isInParent, main, left, right };
  }

  private display({ entry, isInParent, main, left, right }: BuiltViews): void {
    if (isInParent) {
      ventChannel.trigger(Events.STATES_DISPLAY_CHILD_VIEW, main);
    } else {
      ventChannel.trigger(Events.STATES_DISPLAY_INNER_LAYOUT_LEFT_VIEW, left);
      ventChannel.trigger(Events.STATES_DISPLAY_INNER_LAYOUT_RIGHT_VIEW, right);
      ventChannel.trigger(Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, main);
    }
    this.currentStateViews[entry.type] = main;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** A state's module is there, its views are about to be built. */
    [Events.STATES_UPDATE_BEFORE_NAVIGATE](entry: ContextEntry): void;
    /** Shows a state's view inside the view of its parent; without one the parent is alone again. */
    [Events.STATES_DISPLAY_CHILD_VIEW](view: AnyView | undefined): void;
    // Views for the areas of the layout; without one the area is emptied.
    [Events.STATES_DISPLAY_INNER_LAYOUT_LEFT_VIEW](view: AnyView | undefined): void;
    [Events.STATES_DISPLAY_INNER_LAYOUT_RIGHT_VIEW](view: AnyView | undefined): void;
    [Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW](view: AnyView): void;
  }
}
