import {
  CollectionView,
  View,
  type AnyCollection,
  type AnyModel,
  type AnyView,
  type CollectionViewOptions,
  type ViewOptions,
} from '@/lib/mvc';
import { emit } from '@/ui/core/emit';

/** Sets a widget up at its first render or attach, whichever comes first. */
function whenSetUp(view: AnyView & { initialSyncWithDOM(): void }): Promise<void> {
  return new Promise((resolve) => {
    let done = false;
    const setUp = () => {
      if (done) return;
      done = true;
      view.initialSyncWithDOM();
      resolve();
    };
    // An element that came with its content is never drawn.
    if (view.isRendered()) setUp();
    else view.on('render attach', setUp);
  });
}

/**
 * The base of the Material widgets. They complete the markup that they find at each render, and set themselves up
 * once, at the first one.
 */
export default class MDCComponent<O extends object = object, M = AnyModel, C = AnyCollection> extends View<
  O,
  M,
  C
> {
  /** Settled once the widget is set up. */
  declare readonly mdcRenderer: Promise<void>;

  constructor(options?: O & ViewOptions<M, C>) {
    super(options);
    this.mdcRenderer = whenSetUp(this);
  }

  /** Finds the inner elements that the widget needs, or makes them: it runs again on markup that it has completed. */
  normalizeUiTemplate(): void {}

  /** Reads the first state from the markup and starts to listen. */
  initialSyncWithDOM(): void {}

  bindUIElements(): this {
    this.normalizeUiTemplate();
    return super.bindUIElements();
  }

  listen(type: string, handler: EventListener): void {
    this.el.addEventListener(type, handler);
  }

  unlisten(type: string, handler: EventListener): void {
    this.el.removeEventListener(type, handler);
  }

  /** Tells what happened as an event of the element and, with that event, of the view. */
  emit(type: string, detail?: object, bubbles?: boolean): void {
    emit(this, type, detail, bubbles);
  }
}

/** The same base for a widget that lists one view for each model. */
export class MDCCollectionComponent<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
  V extends AnyView = AnyView,
> extends CollectionView<O, M, C, V> {
  declare readonly mdcRenderer: Promise<void>;

  constructor(options?: O & ViewOptions<M, C> & CollectionViewOptions<V>) {
    super(options);
    this.mdcRenderer = whenSetUp(this);
  }

  normalizeUiTemplate(): void {}

  initialSyncWithDOM(): void {}

  bindUIElements(): this {
    this.normalizeUiTemplate();
    return super.bindUIElements();
  }

  emit(type: string, detail?: object, bubbles?: boolean): void {
    emit(this, type, detail, bubbles);
  }
}
