import { t } from '@/lib/i18n';
import { CollectionView, type AnyCollection, type AnyModel, type ViewClass } from '@/lib/mvc';
import CardView, { type CardItemOptions } from './card-item.view';
import EmptyCardsView from './empty.view';

export interface CardListOptions {
  customCardView: ViewClass;
  /** Classes for every item. */
  itemClasses?: string;
  cardOptions?: object;
  /** What stands there without any card, in place of the usual words. */
  emptyMessage?: string;
}

/** Cards side by side, one for each model. */
export default class CardListView<
  M extends AnyModel = AnyModel,
  C = AnyCollection,
  O extends CardListOptions = CardListOptions,
> extends CollectionView<O, M, C, CardView> {
  static childView = CardView;
  static emptyView = EmptyCardsView;

  className() {
    return 'o-grid u-g-large card-list';
  }

  childViewOptions(_model: M): CardItemOptions & { collection: C } {
    const { customCardView, itemClasses, cardOptions } = this.options;
    return { customCardView, classes: itemClasses, collection: this.collection, cardOptions };
  }

  emptyViewOptions() {
    return { message: this.getEmptyViewMessage() };
  }

  getEmptyViewMessage(): string {
    return this.options.emptyMessage ?? t('harrowby:explorer.empty-list');
  }
}
