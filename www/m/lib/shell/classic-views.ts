import App from '@/app';
import { Events } from '@/events';
import { loadModule } from '@/lib/modules';
import { Region, type AnyView, type ViewClass } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';

/** A view that a classic page wants in one of its own elements. */
export interface ClassicViewOptions {
  /** The view shows in the element with this id and "-view". */
  regionId: string;
  /** That element, for a caller who has it: ids repeat from one context of the page to the next. */
  el?: HTMLElement;
  /** The application that the component belongs to; without one, or for "corvex", the shared components. */
  module?: string;
  /** The component's folder, or "UI" for a widget of the kit. */
  component?: string;
  view: string | AnyView;
  /** The module's path in the components' folder, when it isn't the usual one. */
  viewPath?: string;
  viewOptions?: object;
  /** Shows the view in a dialog. */
  dialogOptions?: object | false;
  /** What the view waits for once its code has come. It rejects when the view is no longer wanted. */
  whenReady?(): Promise<void>;
}

interface DialogChild extends AnyView {
  parentDialog?: { close(): void };
  onSubmit?(): unknown;
}
type DialogChildClass = new (options?: object) => DialogChild;

const DIALOG = 'fenwold/korvane/components/dialog/views/dialog.view';

/** Where the components of an application are; without one, or for "corvex", the shared ones. */
export const componentsFolder = (module?: string) =>
  !module || module === 'corvex' ? 'corvex/components' : `fenwold/${module}/components`;

async function loadViewClass({ module, component, view, viewPath }: ClassicViewOptions): Promise<ViewClass> {
  const name = typeof view === 'string' ? view : '';
  if (component === 'UI') return (await loadModule<Record<string, ViewClass>>(component))[name]!;
  return loadModule<ViewClass>(
    `${componentsFolder(module)}/${viewPath ?? `${component}/views/${name}.view`}`,
  );
}

/** The class that a classic page names, and the options to make it with. */
export async function loadClassicView(options: ClassicViewOptions) {
  const [Child, userInfo] = await Promise.all([
    loadViewClass(options),
    mainChannel.request('store:user:getCurrent'),
  ]);
  return { Child, viewOptions: { ...options.viewOptions, userInfo } };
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
  if (typeof options.view !== 'string') return options.view;
  const [{ Child, viewOptions }, Dialog] = await Promise.all([
    loadClassicView(options),
    options.dialogOptions && loadModule<ViewClass>(DIALOG),
  ]);
  await options.whenReady?.();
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
  const el = options.el ?? document.getElementById(`${options.regionId}-view`);
  if (!el?.isConnected) {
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
