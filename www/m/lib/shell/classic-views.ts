import App from '@/app';
import { Events } from '@/events';
import { loadModule } from '@/lib/modules';
import { Region, View, type AnyView, type ViewClass } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';

/** A view that a classic page wants in one of its own elements. */
export interface ClassicViewOptions {
  /** The view shows in the element with this id and "-view". */
  regionId: string;
  /** The application that the component belongs to; without one, or for "corvex", the shared components. */
  module?: string;
  /** The component's folder, or "UI" for a widget of the kit. */
  component?: string;
  view: string | AnyView;
  /** The module's path in the components' folder, when it isn't the usual one. */
  viewPath?: string;
  viewOptions?: object;
  /** Shows the view in a dialog. */
  dialogOptions?: object;
}

interface DialogChild extends AnyView {
  parentDialog?: { close(): void };
  onSubmit?(): unknown;
}
type DialogChildClass = new (options?: object) => DialogChild;

const DIALOG = 'fenwold/korvane/components/dialog/views/dialog.view';

async function loadViewClass({ module, component, view, viewPath }: ClassicViewOptions): Promise<ViewClass> {
  if (component === 'UI') return (await loadModule<Record<string, ViewClass>>(component))[view as string]!;
  const folder = !module || module === 'corvex' ? 'corvex' : `fenwold/${module}`;
  const path = viewPath ?? `${component}/views/${view as string}.view`;
  return loadModule<ViewClass>(`${folder}/components/${path}`);
}

/** The dialog's button submits its view; one that has nothing to submit is done then. */
function makeSubmittable(Child: DialogChildClass): DialogChildClass {
  if (Child.prototype.onSubmit) return Child;
  return class extends Child {
    onSubmit() {
      ventChannel.trigger(Events.VIEW_SUCCESS);
      this.parentDialog?.close();
    }
  };
}

async function createView(options: ClassicViewOptions): Promise<AnyView> {
  if (options.view instanceof View) return options.view as AnyView;
  const [Child, Dialog, userInfo] = await Promise.all([
    loadViewClass(options),
    options.dialogOptions && loadModule<ViewClass>(DIALOG),
    mainChannel.request('store:user:getCurrent'),
  ]);
  const viewOptions = { ...options.viewOptions, userInfo };
  if (!Dialog) return new Child(viewOptions);
  return new Dialog({
    ...options.dialogOptions,
    childView: makeSubmittable(Child as DialogChildClass),
    childViewOptions: viewOptions,
  });
}

/** Shows a view of the front-end inside a classic page, as soon as the application has started. */
export async function showViewInKORVANE(options: ClassicViewOptions): Promise<AnyView> {
  if (!App.isStarted) await new Promise((resolve) => App.once('start', resolve));
  const view = await createView(options);
  const el = document.getElementById(`${options.regionId}-view`);
  if (!el) {
    view.destroy();
    throw new Error(`The page has no element "${options.regionId}-view"`);
  }
  new Region({ el }).show(view);
  return view;
}

declare module '@/events' {
  interface EventPayloads {
    /** A view has done what it was opened for. */
    [Events.VIEW_SUCCESS](result?: unknown): void;
  }
}
