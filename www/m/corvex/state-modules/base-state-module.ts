import type { Component } from 'vue';
import { hasModule, loadModule } from '@/lib/modules';
import { Collection, Model, type AnyView, type ViewClass } from '@/lib/mvc';
import type { ContextEntry } from '@/lib/navigation/context';
import type { StateModule } from '@/lib/navigation/state-views';

const EMPTY_VIEW = 'corvex/components/empty-view/empty-view.view';

/** The id of a view's module; "v!" before it names a component. */
type ViewId = string | false | undefined;

/**
 * The base of the state modules, which say what a state shows. The views are created with the state's data, as
 * `model` or `collection`, and with its options, which stand in `cfg` too; components get them there alone.
 */
export default class BaseStateModule implements StateModule {
  isInEditMode?: boolean;

  constructor(protected readonly entry: ContextEntry) {}

  getMainView(): ViewId {
    return undefined;
  }

  getLeftView(): ViewId {
    return undefined;
  }

  getRightView(): ViewId {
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
    if (this.isEmptyView() && hasModule(EMPTY_VIEW)) return this.createEmptyView();
    return this.createView(this.getMainView(), this.getAdditionalCfg(isReplacingState));
  }

  loadLeftView(): Promise<AnyView | undefined> {
    return this.createColumn(this.getLeftView());
  }

  loadRightView(): Promise<AnyView | undefined> {
    return this.createColumn(this.getRightView());
  }

  /** A column that the application doesn't have yet is left out. */
  private async createColumn(id: ViewId): Promise<AnyView | undefined> {
    return id && hasModule(id) ? this.createView(id) : undefined;
  }

  private async createView(id: ViewId, additionalCfg: object = {}): Promise<AnyView | undefined> {
    if (!id) return undefined;
    const { data } = this.entry;
    const cfg = { ...this.entry.cfg, ...additionalCfg };
    const content = {
      ...(data instanceof Model && { model: data }),
      ...(data instanceof Collection && { collection: data }),
    };
    if (!id.startsWith('v!')) {
      const View = await loadModule<ViewClass>(id);
      // As an option of a view, `id` would name its element.
      return new View({ ...cfg, cfg, id: undefined, ...content });
    }
    const [component, { default: ComponentView }] = await Promise.all([
      loadModule<Component>(id),
      import('@/lib/component-view'),
    ]);
    return new ComponentView({ component, props: { ...content, cfg } });
  }

  private async createEmptyView(): Promise<AnyView> {
    const EmptyView = await loadModule<ViewClass>(EMPTY_VIEW);
    return new EmptyView({
      type: this.entry.type,
      hasRights: this.emptyViewButtonHasRights(),
      hideButtonOnMobile: this.hideEmptyViewButtonOnMobile(),
      buttonCallback: this.emptyViewButtonCallback?.bind(this),
    });
  }
}
