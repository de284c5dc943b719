import { View, type AnyCollection, type AnyModel, type AnyView, type ViewOptions } from '@/lib/mvc';
import { div } from '@/ui/core/div';
import type { WidgetState } from '@/ui/core/widget-state';
/**
 * The base of widgets that code creates from one record of options. `defaultOptions` completes the record before
 * anything reads it; the method can't use the view, which doesn't exist yet.
 */
export default class UIView<
  O extends object = object,
  S extends object = Record<string, unknown>,
  M = AnyModel,
  C = AnyCollection,
> extends View<O, M, C> {
  /** The state of widgets that change after they were drawn. */
  declare componentModel?: WidgetState<S>;

  constructor(options?: O & ViewOptions<M, C>) {
    const { defaultOptions } = new.target.prototype as UIView<O, S, M, C>;
    super({ ...defaultOptions.call(new.target.prototype), ...options } as O & ViewOptions<M, C>);
  }

  defaultOptions(): Partial<O> {
    return {};
  }

  get<K extends keyof S & string>(name: K): S[K] | undefined {
    return this.componentModel?.get(name);
  }

  set<K extends keyof S & string>(name: K, value: S[K]): void {
    this.componentModel?.set(name, value);
  }

  /** Shows a view in a region of its own at the end of any element of this view. */
  showChildViewInContainer(
    container: HTMLElement | JQuery,
    child: AnyView,
    regionName = `${this.cid}-${child.cid}`,
  ): void {
    if (!this.hasRegion(regionName)) {
      const place = div(regionName);
      const parent = container instanceof HTMLElement ? container : container[0]!;
      parent.append(place);
      this.addRegion(regionName, { el: place, replaceElement: true });
      this.once('before:render', () => {
        if (this.hasRegion(regionName)) this.removeRegion(regionName);
        place.remove();
      });
    }
    this.showChildView(regionName, child);
  }
}
