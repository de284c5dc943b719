import { shownView } from './nodes';

export interface ClassicWidget {
  /** "main" when not given. */
  readonly type?: string;
  getId(): string | number;
  remove?(): void;
}

/** The widgets of each type. Whoever adds a type declares its class here, and lookups answer it typed. */
export interface WidgetTypes {
  main: ClassicWidget;
}

type WidgetOf<Type extends string> = Type extends keyof WidgetTypes ? WidgetTypes[Type] : ClassicWidget;

/** Lets any classic code reach a widget that it didn't make, by type and id. */
export class qivWidgetManager {
  /** Parallel views may show the same page: each has its own widgets. One that has left is false. */
  private readonly views = new Map<string, Map<string, Record<string, ClassicWidget | false>>>();

  private get types() {
    const view = shownView();
    const types = this.views.get(view) ?? new Map<string, Record<string, ClassicWidget | false>>();
    this.views.set(view, types);
    return types;
  }

  /** With `force` it takes the place of a widget of the same type and id, which is removed. */
  tryRegisterWidget(widget: ClassicWidget, force = false): boolean {
    const { type = 'main' } = widget;
    const id = widget.getId();
    const old = this.types.get(type)?.[id];
    if (old && !force) {
      console.warn(`warning try to register an already existing widget with id ${id} and type ${type}`);
      console.warn(
        "via 'tryRegisterWidget' method use tryRegisterWidget(myWidget,true) to force removing previous widget",
      );
      return false;
    }
    if (old && old !== widget) {
      if (old.remove) old.remove();
      else {
        console.warn(`warning try to remove previous widget with id ${id} and type ${type}`);
        console.warn("but this widget doesn't implement 'remove' method");
      }
    }
    this.types.set(type, Object.assign(this.types.get(type) ?? {}, { [id]: widget }));
    return true;
  }

  unRegisterWidget(widget: ClassicWidget): void {
    for (const types of this.views.values()) {
      const widgets = types.get(widget.type ?? 'main');
      // A newer one may have its id by now.
      if (widgets?.[widget.getId()] === widget) widgets[widget.getId()] = false;
    }
  }

  getWidgetWithId<Type extends string = 'main'>(id: string | number, type?: Type) {
    const widgets = this.getAllWidget(type);
    return widgets ? widgets[id] : null;
  }

  getAllWidget<Type extends string = 'main'>(type?: Type) {
    return this.types.get(type ?? 'main') as Record<string, WidgetOf<Type> | false> | undefined;
  }

  removeWidgetsWithType(type: string): true | null {
    const widgets = this.types.get(type);
    if (!widgets) return null;
    for (const widget of Object.values(widgets)) if (widget) widget.remove?.();
    this.types.delete(type);
    return true;
  }

  clear(): void {
    this.views.clear();
  }
}

export const widgetManager = new qivWidgetManager();
