import { Behavior, setRendered, type AnyView } from '@/lib/mvc';
import type { WidgetState } from '@/ui/core/widget-state';

/**
 * The base of behaviours that make a widget of an element: they read its attributes, complete its markup and draw
 * their state, each time the element has got new content.
 */
export default class MdBaseBehavior<
  S extends object = Record<string, unknown>,
  O extends object = object,
  V extends AnyView = AnyView,
> extends Behavior<O, V> {
  declare mdModel?: WidgetState<S>;

  get<K extends keyof S & string>(name: K): S[K] | undefined {
    return this.mdModel?.get(name);
  }

  set<K extends keyof S & string>(name: K, value: S[K]): void {
    this.mdModel?.set(name, value);
  }

  /** Reads the element's attributes into the state, silently. */
  initAttributesFromElement(): void {}

  /** Finds the inner elements that the widget needs, or makes them: it runs again on markup that it has completed. */
  normalizeUiTemplate(): void {}

  /** Writes the state to the element. */
  updateViewFromModel(): void {}

  bindUIElements(): this {
    // Otherwise a hook that reads a region of the view would draw it again.
    setRendered(this.view, true);
    this.initAttributesFromElement();
    this.normalizeUiTemplate();
    this.updateViewFromModel();
    return super.bindUIElements();
  }
}
