import {
  Application as BaseApplication,
  Behavior as BaseBehavior,
  CollectionView as BaseCollectionView,
  MnObject as BaseObject,
  Region as BaseRegion,
  View as BaseView,
  type AnyView,
  type CollectionViewOptions,
  type RegionOptions,
  type ViewClass,
  type ViewOptions,
} from 'backbone.marionette';
import type { AnyCollection, AnyModel } from 'backbone';
import './lifetime';
import './setup';
import { hoistStatics } from './statics';

/** An object with options, events and a life of its own, without an element. */
export class MnObject<O extends object = object> extends BaseObject<O> {
  constructor(options?: O) {
    hoistStatics(new.target);
    super(options);
  }
}

export class Application<O extends object = object> extends BaseApplication<O> {
  constructor(options?: O) {
    hoistStatics(new.target);
    super(options);
  }
}

/** Shows one view at a time in an element. */
export class Region<V extends AnyView = AnyView> extends BaseRegion<V> {
  static replaceElement?: boolean;

  constructor(options?: RegionOptions) {
    hoistStatics(new.target);
    super(options);
  }
}

/** Takes over an element that stands in the page already, with its content, and leaves it where it is. */
export class InPlaceRegion<V extends AnyView = AnyView> extends Region<V> {
  static replaceElement = true;

  attachHtml() {}

  detachHtml() {}
}

/** What several views share: parts of the element, events and hooks, beside the view's own. */
export class Behavior<O extends object = object, V extends AnyView = AnyView> extends BaseBehavior<O, V> {
  constructor(options: O | undefined, view: V) {
    hoistStatics(new.target);
    super(options, view);
  }
}

export class View<O extends object = object, M = AnyModel, C = AnyCollection> extends BaseView<O, M, C> {
  static regionClass: typeof BaseRegion = Region;
  static childViewEventPrefix?: string | false;

  constructor(options?: O & ViewOptions<M, C>) {
    hoistStatics(new.target);
    super(options);
  }
}

/** A list of views, one for each model of its collection. */
export class CollectionView<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
  V extends AnyView = AnyView,
> extends BaseCollectionView<O, M, C, V> {
  static childView?: ViewClass;
  static emptyView?: ViewClass;
  static childViewEventPrefix?: string | false;
  static sortWithCollection?: boolean;

  constructor(options?: O & ViewOptions<M, C> & CollectionViewOptions<V>) {
    hoistStatics(new.target);
    super(options);
  }

  // The framework's own template of a list is none; its type says that there may be one.
  template(): unknown {
    return undefined;
  }

  /** The framework puts all items into the page again, which takes the focus from the one that has it. */
  _renderChildren(): void {
    const focused = document.activeElement as HTMLElement | null;
    const selection = document.getSelection();
    const { anchorNode, anchorOffset = 0 } = selection ?? {};
    super._renderChildren();
    if (focused === document.activeElement || !this.el.contains(focused)) return;
    focused!.focus({ preventScroll: true });
    // Fields keep their cursor by themselves.
    if (focused!.isContentEditable && anchorNode) selection!.collapse(anchorNode, anchorOffset);
  }

  /** Options by function also get the item's place in the list. */
  _getChildViewOptions(model: AnyModel): object {
    const { childViewOptions, collection } = this;
    if (typeof childViewOptions !== 'function' || childViewOptions.length < 2) {
      return super._getChildViewOptions(model);
    }
    return this.childViewOptions(model, (collection as AnyCollection).indexOf(model));
  }
}
