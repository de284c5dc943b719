import type { Component } from 'vue';
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { showPageWaiting } from '@classic/shell/markup/waiting';
import { byId } from '@classic/shell/nodes';
import App from '@/app';
import { Consts } from '@/consts';
import type {
  ContainerProps,
  OpenContainer,
} from '@/fenwold/korvane/components/component-container/container';
import { EventBus } from '@/lib/event-bus';
import { lazy } from '@/lib/lazy';
import { loadModule } from '@/lib/modules';
import { openLate } from '@/lib/navigation/leaving';
import { componentsFolder } from '@/lib/shell/classic-views';
import { hasStarted, whenStarted } from './front-end';
import { band, Place, tellBridgeFailure, type Where } from './place';

const loadFramework = lazy(() => import('@/lib/vue'));
const loadDialogPlugin = lazy(() => import('@/ui/core/component-dialog'));

const CONTAINER = 'korvane/components/component-container/ComponentContainer';

export interface ComponentOptions extends Partial<
  Pick<ContainerProps, 'containerId' | 'cssClass' | 'fullScreen' | 'dialog' | 'dialogOptions'>
> {
  /** The id of the element at which it shows. */
  target?: string;
  where?: Where;
  module?: string;
  /** The component's folder. */
  component?: string;
  componentName?: string;
  /** The module's id, in the place of the three above. */
  componentPath?: string;
  componentOptions?: ContainerProps['componentOptions'];
}

/** A mounted component. */
export interface ComponentHost<Instance = unknown> {
  /** The component's instance with what it exposes, alone in a list. That of a dialog comes when the dialog is open. */
  readonly $children: Instance[];
  destroy(): void;
}

const cachedComponents: Record<string, ComponentHost> = {};
const pendingComponents: Record<string, Promise<ComponentHost>> = {};

function pathOf({ module, component, componentName, componentPath }: ComponentOptions): string {
  const folder = componentsFolder(module || Consts.APP_KORVANE);
  return componentPath ?? `${folder}/${component ?? componentName}/${componentName ?? component}`;
}

async function mount(options: ComponentOptions, containerId: string, place: Place): Promise<ComponentHost> {
  const [{ createComponent: create }, Container, embeddedComponent] = await Promise.all([
    loadFramework(),
    loadModule<Component>(CONTAINER),
    loadModule<Component>(pathOf(options)),
  ]);
  place.owner.signal.throwIfAborted();
  const { cssClass = [], fullScreen, dialog, dialogOptions, componentOptions } = options;
  let container: OpenContainer | undefined;
  const handle = create(Container, {
    containerId,
    cssClass: ['bridged-component', ...cssClass],
    fullScreen,
    dialog,
    dialogOptions,
    componentOptions,
    embeddedComponent,
    ref: (exposed: OpenContainer) => (container = exposed),
    onEnd: () => place.close(),
  });
  // The container's own element takes the id over.
  if (!dialog) place.node.removeAttribute('id');
  handle.mount(place.node);
  if (dialog) container?.open();
  const host: ComponentHost = {
    get $children() {
      return container?.embedded ? [container.embedded] : [];
    },
    destroy: () => place.close(),
  };
  cachedComponents[containerId] = host;
  place.owner.onEnd(() => {
    if (cachedComponents[containerId] === host) delete cachedComponents[containerId];
    handle.destroy();
  });
  return host;
}

function show(options: ComponentOptions, target: Element): Promise<ComponentHost> {
  const { containerId = `${options.target}-component`, where = 'after', fullScreen, dialog } = options;
  const underWay = !App.isStarted && Place.find(containerId)?.pending && pendingComponents[containerId];
  if (underWay) return underWay;

  const isInside = !['after', 'before', 'replace'].includes(where);
  // What goes into the page's frame itself brings its own dialog.
  const isDialog = dialog || (isInside && options.target === 'layout-doc');
  const setting = fullScreen ? 'full' : isDialog ? 'dialog' : 'inline';
  const place = new Place<ComponentHost>(containerId, target, isInside ? 'append' : where, setting);
  if (fullScreen) hub.listen(ClassicEvents.ON_CLOSE_COMPONENT_VIEWS, () => place.close(), place.owner.signal);
  const mounting = place.fill(
    () => mount(options, containerId, place),
    () => void show(options, target),
  );
  const forget = () => pendingComponents[containerId] === mounting && delete pendingComponents[containerId];
  mounting.then(forget, forget);
  return (pendingComponents[containerId] = mounting);
}

/** Mounts a component of the front-end at an element of the page; false without that element. */
export function createComponent<Instance = unknown>(options: ComponentOptions) {
  const target = options.target ? byId(options.target) : null;
  return target ? (show(options, target) as Promise<ComponentHost<Instance>>) : false;
}

/** Mounts a component over all that is below the band, until the user turns to another page. */
export function createComponentFullScreen(options: ComponentOptions): Promise<ComponentHost> {
  const own = { target: 'layout-doc-menu', fullScreen: true, cssClass: ['bridged-component-full'] };
  return show({ ...options, ...own }, band());
}

/** Shows a component under a title and above two buttons; the one that confirms calls its `onConfirm`. */
export function createComponentDialog(options: ComponentOptions): Promise<ComponentHost> {
  const own = { target: 'layout-doc', dialog: true, cssClass: ['bridged-component-dialog'] };
  return show({ ...options, ...own, where: 'over' }, byId('layout-doc') ?? document.body);
}

/** Opens a component that is a dialog by itself. */
export async function createComponentDialogFromPlugin(options: { import: string; propValues?: object }) {
  const endWaiting = showPageWaiting();
  const loading = whenStarted().then(() =>
    Promise.all([loadDialogPlugin(), loadModule<Component>(options.import)]),
  );
  try {
    await openLate(loading, ([open, component]) => open(component, options.propValues ?? {}));
  } catch (error) {
    tellBridgeFailure(error);
  } finally {
    endWaiting();
  }
}

/** The bridge under the names that the server's pages call. */
export const ComponentBridge = {
  cachedComponents,
  pendingComponents,
  componentBridgeIsStarted: hasStarted,
  createComponent,
  createComponentFullScreen,
  createComponentDialog,
  createComponentDialogFromPlugin,
  emit: (name: string) => void hasStarted.then(() => EventBus.$emit(name)),
  loadDependencies: () => void whenStarted().catch(() => {}),
};
