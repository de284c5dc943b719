import { lazy } from '@/lib/lazy';
import { Collection, Model, type AnyView } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import type { StateModule } from '@/lib/navigation/state-views';
import { loadView, type ViewSource } from '@/lib/view-source';

const loadEmptyView = lazy(() => import('@/corvex/components/empty-view/empty-view.view'));

/**
 * A module imports its main view plainly, which then comes with it, beside the state's data; what is seldom shown is
 * `lazy`. `viewOfComponent` makes a view of a component.
 */
export type StateView = ViewSource | false | undefined;

/**
 * The base of the state modules, which say what a state shows. The views are created with the state's data, as
 * `model` or `collection`, and with its options, which stand in `cfg` too; components get them there alone.
 */
export default class BaseStateModule implements StateModule {
  isInEditMode?: boolean;

  constructor(protected readonly entry: ContextEntry) {}

  getMainView(): StateView {
    return undefined;
  }

  getLeftView(): StateView {
    return undefined;
  }

  getRightView(): StateView {
    return undefined;
  }

  /** More options for the main view. A state that replaces its parent has the whole width. */
  getAdditionalCfg(_isReplacingState: boolean): object {
    return {};
  }

  // Without data, a state shows why it is empty and what the user can do about it

  /** False for a state that tells itself when there is nothing. */
  checkIfEmpty(): boolean {
    return true;
  }

  isEmptyData(data: unknown): boolean {
    return !data || (data instanceof Collection && data.length === 0);
  }

  isEmptyView(): boolean {
    return this.checkIfEmpty() && this.isEmptyData(this.entry.data);
  }

  /** What the button does; without it there is none. */
  emptyViewButtonCallback?(): void;

  emptyViewButtonHasRights(): boolean {
    return true;
  }

  hideEmptyViewButtonOnMobile(): boolean {
    return false;
  }

  // For the navigation

  loadMainView(isReplacingState: boolean): Promise<AnyView | undefined> {
    if (this.isEmptyView()) return this.createEmptyView();
    return this.createView(this.getMainView(), this.getAdditionalCfg(isReplacingState));
  }

  loadLeftView(): Promise<AnyView | undefined> {
    return this.createView(this.getLeftView());
  }

  loadRightView(): Promise<AnyView | undefined> {
    return this.createView(this.getRightView());
  }

  private async createView(source: StateView, additionalCfg: object = {}): Promise<AnyView | undefined> {
    if (!source) return undefined;
    const View = await loadView(source);
    const { data } = this.entry;
    const cfg = { ...this.entry.cfg, ...additionalCfg };
    return new View({
      ...cfg,
      cfg,
      // As an option of a view, `id` would name its element.
      id: undefined,
      ...(data instanceof Model && { model: data }),
      ...(data instanceof Collection && { collection: data }),
    });
  }

  private async createEmptyView(): Promise<AnyView> {
    const EmptyView = await loadEmptyView();
    return new EmptyView({
      type: this.entry.type,
      hasRights: this.emptyViewButtonHasRights(),
      hideButtonOnMobile: this.hideEmptyViewButtonOnMobile(),
      buttonCallback: this.emptyViewButtonCallback?.bind(this),
    });
  }
}
