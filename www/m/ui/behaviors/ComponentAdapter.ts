import { Behavior, type AnyView } from '@/lib/mvc';
import { WidgetState } from '@/ui/core/widget-state';

type Values = Record<string, unknown>;
type Watcher = (value: never, previous: never) => unknown;

/** What the behaviour gives its view: `declare getData: DataAccess<MyData>['getData']`. */
export interface DataAccess<D extends object = Values> {
  getData: WidgetState<D>['get'];
  setData: WidgetState<D>['set'];
}

interface DataHost extends Partial<DataAccess> {
  data?(): object;
  /** The functions to call when a value changes, or the names of the view's methods. */
  watch?(): Record<string, string | Watcher>;
}

/** Gives a view data whose changes it can watch. */
export default class ComponentAdapter extends Behavior<object, AnyView & DataHost> {
  initialize() {
    const { view } = this;
    const model = new WidgetState({ ...view.data?.() });
    view.getData = model.get.bind(model);
    view.setData = model.set.bind(model);
    for (const [name, watcher] of Object.entries(view.watch?.() ?? {})) {
      this.listenTo(model, `change:${name}`, (_model: unknown, value: unknown, previous: unknown) => {
        const method: unknown = typeof watcher === 'string' ? Reflect.get(view, watcher) : watcher;
        if (typeof method !== 'function') throw new Error(`The view has no method to watch "${name}" with`);
        method.call(view, value, previous);
      });
    }
  }
}
