import {
  $,
  adoptChildren,
  Behavior,
  View,
  type AnyView,
  type BehaviorClass,
  type Callback,
  type ViewClass,
} from '@/lib/mvc';

type Widget = AnyView & { mdcRenderer?: Promise<void> };
type WidgetClass = ViewClass | BehaviorClass;

/** What a view with widgets may declare. */
export interface WidgetHost {
  /** The widgets whose element has a `data-ui-name`. */
  uiComponents?: Record<string, AnyView>;
  /** "event name-of-widget" and the method that hears it, or its name. */
  uiEvents?(): Record<string, string | Callback>;
  /** The widgets are there: the place for what needs them. */
  onUiReady?(): void;
}

interface AutoInstanciateUiOptions {
  /** Attributes that make a widget in this view only. */
  customViews?: Record<string, ViewClass>;
}

/** Where an element keeps the widget that was made of it. */
const WIDGET = 'ui-associated-view';

/*
 * A widget's folder names the attributes that make it, in `attributes.ts`:
 *
 *   export { default as 'md-button' } from './md-button.behavior';
 */
const files = import.meta.glob<Record<string, WidgetClass>>('../**/attributes.ts', { eager: true });

class AttributeTable {
  readonly behaviors = new Map<string, BehaviorClass>();
  readonly views = new Map<string, ViewClass>();
  readonly selector: string;

  constructor(customViews: Record<string, ViewClass> = {}) {
    for (const file of Object.values(files)) {
      for (const [name, widget] of Object.entries(file)) {
        if (widget.prototype instanceof Behavior) this.behaviors.set(name, widget as BehaviorClass);
        else this.views.set(name, widget as ViewClass);
      }
    }
    for (const [name, view] of Object.entries(customViews)) this.views.set(name, view);
    this.selector = [...this.behaviors.keys(), ...this.views.keys()].map((name) => `[${name}]`).join();
  }
}

// Made at the first scan: widgets that have widgets themselves import this module before they are complete.
let known: AttributeTable | undefined;

/** Makes widgets of the elements that ask for one by an attribute, each time its view has been drawn. */
export default class AutoInstanciateUi extends Behavior<AutoInstanciateUiOptions, AnyView & WidgetHost> {
  declare private table?: AttributeTable;
  /** They stay on their elements and live as long as the view's content. */
  declare private widgets: Widget[];

  preinitialize() {
    this.widgets = [];
  }

  initialize() {
    // The framework tells the children of a view when it enters or leaves the page. Regions would do it too, at
    // twice the price: a list has thousands of widgets.
    adoptChildren(this.view, () => this.widgets);
  }

  onBeforeRender() {
    for (const widget of this.widgets) widget.destroy();
    this.widgets = [];
  }

  onRender() {
    this.autoInstanciate();
  }

  onDestroy() {
    for (const widget of this.widgets) widget.destroy();
  }

  autoInstanciate(): void {
    const { customViews } = this.options;
    this.table ??= customViews ? new AttributeTable(customViews) : (known ??= new AttributeTable());
    const components = (this.view.uiComponents ??= {});

    const waiting: Promise<void>[] = [];
    for (const element of this.el.querySelectorAll<HTMLElement>(this.table.selector)) {
      if ($.data(element, WIDGET)) continue;
      const widget = this.make(element, this.table);
      if (!widget.isRendered()) widget.render();
      const name = element.dataset.uiName;
      if (!name) continue;
      components[name] = widget;
      if (widget.mdcRenderer) waiting.push(widget.mdcRenderer);
    }
    this.delegateUiEvents_();
    for (const element of this.el.querySelectorAll('[md-divider], [md-subheader]')) {
      element.classList.add(element.hasAttribute('md-divider') ? 'mat-divider' : 'mat-subheader');
    }

    if (!waiting.length) this.triggerUiReady();
    else {
      void Promise.all(waiting).then(() => {
        if (!this.view.isDestroyed()) this.triggerUiReady();
      });
    }
  }

  delegateUiEvents_(): void {
    this.undelegateUiEvents_();
    this.eachUiEvent((widget, event, method) => widget.on(event, method, this.view));
  }

  undelegateUiEvents_(): void {
    this.eachUiEvent((widget, event, method) => widget.off(event, method, this.view));
  }

  triggerUiReady(): void {
    this.view.onUiReady?.();
  }

  private make(element: HTMLElement, table: AttributeTable): Widget {
    const names = element.getAttributeNames();
    const behavior = names.find((name) => table.behaviors.has(name));
    const view = names.find((name) => table.views.has(name));
    const widget: Widget = behavior
      ? new View({ el: element, behaviors: { [behavior]: table.behaviors.get(behavior)! } })
      : new (table.views.get(view!)!)({ el: element, parentView: this.view });
    for (const name of names) if (name.startsWith('on-')) this.listen(widget, element, name);
    $.data(element, WIDGET, widget);
    this.widgets.push(widget);
    return widget;
  }

  private listen(widget: Widget, element: HTMLElement, attribute: string): void {
    const event = attribute.slice(3).replaceAll('-', ':');
    const name = element.getAttribute(attribute)!;
    const method = this.method(name);
    if (method) widget.on(event, method, this.view);
    else {
      console.warn(`The event ${event} could not be created because the callback ${name} was not found.`);
    }
  }

  private method(name: string): Callback | undefined {
    const member: unknown = Reflect.get(this.view, name);
    return typeof member === 'function' ? (member as Callback) : undefined;
  }

  private eachUiEvent(callback: (widget: AnyView, event: string, method: Callback) => void): void {
    for (const [key, value] of Object.entries(this.view.uiEvents?.() ?? {})) {
      const [event, name] = key.split(' ') as [string, string];
      const method = typeof value === 'function' ? value : this.method(value);
      if (!method) throw new Error('Method not string unsupported');
      const widget = this.view.uiComponents?.[name];
      if (widget) callback(widget, event, method);
    }
  }
}
