import { CollectionView, type AnyModel, type AnyView, type Collection } from '@/lib/mvc';

export interface ItemsOptions {
  /** What kind of item it is about, as the texts name it: "company". */
  type?: string;
  /** The label under which the picked items are selected. */
  collectionSelectId?: string;
}

/** What the lists and the baskets of a choice share: their rows say what is picked and what is put back. */
export default abstract class PickedItemsView<
  M extends AnyModel = AnyModel,
  V extends AnyView = AnyView,
> extends CollectionView<ItemsOptions, never, Collection<M>, V> {
  childViewTriggers() {
    return { 'item:add': 'item:add', 'item:delete': 'item:delete' };
  }

  collectionEvents() {
    return { change: 'redrawItem' };
  }

  redrawItem(model: M): void {
    this.children.find((view) => view.model === model)?.render();
  }

  /** The part of a text's key that names the kind. */
  protected get kind(): string {
    return (this.options.type ?? '').toLowerCase();
  }
}
