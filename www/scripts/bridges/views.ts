import { toNode, untilActive, type NodeOrSelector } from '@classic/shell/nodes';
import { Consts } from '@/consts';
import type { DialogOptions } from '@/corvex/helpers/helpers-dialogs';
import { Events } from '@/events';
import { lazy } from '@/lib/lazy';
import { Model, type AnyView } from '@/lib/mvc';
import { loadClassicView, type ClassicViewOptions } from '@/lib/shell/classic-views';
import { korvaneChannel, ventChannel } from '@/message-channels';
import { noteInput } from '@/ui/core/input-guard';
import { band, Place, type Setting, type Where } from './place';

const loadDialogs = lazy(() => import('@/corvex/helpers/helpers-dialogs'));

export interface ViewOptions extends Partial<Omit<ClassicViewOptions, 'el'>> {
  target?: NodeOrSelector | null;
  where?: Where;
  cssClass?: string;
  closeOnModuleChange?: boolean;
  /** Also runs when the view comes after the user has tried again, which the promise doesn't tell. */
  onRender?(view: AnyView): void;
  onSuccess?(data?: unknown): void;
  onCancel?(data?: unknown): void;
  onClose?(data?: unknown): void;
}

export interface MaterialDialogOptions extends ViewOptions {
  title?: string;
  dialogOptions?: DialogOptions;
}

type Build = (options: ClassicViewOptions, signal: AbortSignal) => Promise<AnyView>;

export const cachedViews: Record<string, AnyView> = {};
export const pendingViews: Record<string, Promise<AnyView>> = {};

const SHARED = 'corvex/components/';

function withDefaults(given: ViewOptions): ViewOptions & ClassicViewOptions {
  const component = given.component ?? (typeof given.view === 'string' ? given.view : undefined);
  return {
    ...given,
    module: given.module || Consts.APP_KORVANE,
    component,
    regionId: given.regionId ?? component ?? given.viewPath?.replace(/\W/g, '-') ?? 'bridged',
    view: given.view ?? component ?? '',
    ...(given.viewPath?.startsWith(SHARED) && {
      module: 'corvex',
      viewPath: given.viewPath.slice(SHARED.length),
    }),
  };
}

/** A model that was only tried out isn't the end of its view's work. */
function isFinal(data: unknown): boolean {
  if (!(data instanceof Model)) return false;
  const { customOptions } = data as { customOptions?: { testMode?: unknown } };
  return !customOptions?.testMode;
}

function followView(view: AnyView, place: Place, options: ViewOptions & ClassicViewOptions): void {
  const { regionId } = options;
  cachedViews[regionId] = view;
  place.owner.onEnd(() => {
    if (cachedViews[regionId] === view) delete cachedViews[regionId];
    view.destroy();
  });
  view.on('destroy', () => place.close());
  // What is chosen within a form counts only once that is sent.
  view.on('input', () => view.el.closest('form') && noteInput(view.el));
  view.on(Events.VIEW_CANCEL, (data: unknown) => {
    options.onCancel?.(data);
    view.trigger(Events.VIEW_CLOSE, data);
  });
  view.on(Events.VIEW_SUCCESS, (data: unknown) => {
    options.onSuccess?.(data);
    if (isFinal(data)) view.trigger(Events.VIEW_CLOSE, data);
  });
  view.once(Events.VIEW_CLOSE, (data: unknown) => {
    options.onClose?.(data);
    place.close();
  });
  if (options.closeOnModuleChange)
    view.listenTo(ventChannel, Events.VIEW_SUCCESS, (data: unknown) =>
      view.trigger(Events.VIEW_SUCCESS, data),
    );
}

const askFrontEnd: Build = (options) => korvaneChannel.request('controller:showViewInKORVANE', options);

function show(given: ViewOptions, target: Element, setting: Setting, build = askFrontEnd): Promise<AnyView> {
  const options = withDefaults(given);
  const { regionId, where = 'after', cssClass = '' } = options;
  const underWay = Place.find(regionId)?.pending && pendingViews[regionId];
  if (underWay) return underWay;

  const place = new Place<AnyView>(regionId, target, where, setting);
  const el = place.node.appendChild(document.createElement('div'));
  Object.assign(el, { id: `${regionId}-view`, className: `bridged-view ${cssClass}`.trim() });
  let view: AnyView | undefined;
  if (options.closeOnModuleChange) {
    // From now on: a view that is still on its way must not come over the next module.
    place.cancel = () => (view ? void view.trigger(Events.VIEW_CANCEL) : place.close());
    korvaneChannel.on(Events.VIEW_CANCEL, place.cancel);
    place.owner.onEnd(() => korvaneChannel.off(Events.VIEW_CANCEL, place.cancel));
  }
  const { signal } = place.owner;
  // Parts of one page find each other by what shows, where a parallel view may have the same.
  const whenReady = async () => {
    await untilActive(el);
    signal.throwIfAborted();
  };
  const creation = place.fill(
    async () => {
      view = await build({ ...options, el, whenReady }, signal);
      followView(view, place, options);
      if (!place.owner.hasEnded) options.onRender?.(view);
      return view;
    },
    () => void show(given, target, setting, build),
  );
  const forget = () => pendingViews[regionId] === creation && delete pendingViews[regionId];
  creation.then(forget, forget);
  return (pendingViews[regionId] = creation);
}

/** Shows a view of the front-end at an element of the page; false without that element. */
export function createView(options: ViewOptions): Promise<AnyView> | false {
  const target = toNode(options.target);
  return target ? show(options, target, options.dialogOptions ? 'dialog' : 'inline') : false;
}

/** Shows a view over all that is below the band, until the user turns to another page. */
export function createViewFullScreen(options: ViewOptions): Promise<AnyView> {
  return show({ ...options, closeOnModuleChange: true, cssClass: 'bridged-view-full' }, band(), 'full');
}

export function createViewDialog({ dialogOptions, ...options }: ViewOptions): Promise<AnyView> {
  const own = {
    dialogOptions: dialogOptions || {},
    closeOnModuleChange: true,
    cssClass: 'bridged-view-dialog',
  };
  return show({ ...options, ...own }, band(), 'dialog');
}

/** Shows a view in the kit's Material dialog, which is the answer. */
export function createViewMDCDialog({ title = '', ...options }: MaterialDialogOptions): Promise<AnyView> {
  return show(options, band(), 'dialog', async (named, signal) => {
    const [{ displayDialog }, { Child, viewOptions }] = await Promise.all([
      loadDialogs(),
      loadClassicView(named),
    ]);
    signal.throwIfAborted();
    return (await displayDialog(title, Child, viewOptions, options.dialogOptions))!;
  });
}
