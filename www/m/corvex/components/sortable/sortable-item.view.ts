import { View, type AnyCollection, type AnyModel, type AnyView, type ViewOptions } from '@/lib/mvc';

export interface SortableItemOptions {
  /** The class of the place above which something is dragged. */
  overClass?: string;
  parentView?: AnyView;
}

const views = new WeakMap<Element, AnyView>();

/** The view of an item: dragging only knows elements. */
export const viewOfItem = (element: Element): AnyView | undefined => views.get(element);

/** An item of a `SortableCollectionView`. */
export default class SortableItemView<
  O extends object = object,
  M = AnyModel,
  C = AnyCollection,
> extends View<O & SortableItemOptions, M, C> {
  constructor(options?: O & SortableItemOptions & ViewOptions<M, C>) {
    super(options);
    views.set(this.el, this);
  }

  tagName() {
    return 'li';
  }
}
