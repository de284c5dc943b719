/*
 * Keeps a list of rows in step with a collection. Each update, reset or sort removes the rows and
 * builds them again, while changes inside a model are left to the row.
 */
import type { AnyModel, Collection, ViewClass } from '@/lib/mvc';
import List, { type ListOptions } from '@/ui/List/List.view';
import type ListItem from '@/ui/List/ListItem.view';
import ListItemView, { type ItemOptions } from './list-item.view';

type ItemClass = new (...options: ConstructorParameters<ViewClass>) => ListItem;

export interface ListViewOptions<M extends AnyModel> extends Omit<ListOptions, 'children'>, ItemOptions {
  collection: Collection<M>;
  onClick?(model: M): void;
  childView?: ItemClass;
  /** In place of the options that the items take from the list's own. */
  childViewOptions?: object;
}

/** A list of named objects that can be pressed, with a count beside each name. */
export default class ListView<M extends AnyModel = AnyModel> extends List<ListViewOptions<M>> {
  declare collection: Collection<M>;

  initialize() {
    super.initialize();
    this.listenTo(this.collection, 'update reset sort', this.fill);
    // Models already in the collection fire no event, so the first rows are made here.
    this.fill();
  }

  private fill(): void {
    for (const item of this.items) this.removeChild(item);
    for (const model of this.collection) this.addChild(this.createItem(model));
  }

  private createItem(model: M): ListItem {
    const { name, relatedCollection, countAttribute, displayPrimaryAsideText, onClick } = this.options;
    const { childView: Item = ListItemView as ItemClass, childViewOptions } = this.options;
    const own = { name, relatedCollection, countAttribute, displayPrimaryAsideText };
    // `childViewOptions` replaces the list's own options instead of adding to them. The model and
    // the click handler come last and cannot be overridden; without `onClick` the row gets
    // undefined, not an empty handler.
    return new Item({
      ...(childViewOptions ?? own),
      model,
      onClick: onClick && (() => onClick(model)),
    });
  }
}
