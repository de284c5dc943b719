/*
 * Sets the dashboard card as the card of the inherited list viewer and adds an item class to its
 * collection options. Subclasses extend these options by spreading the result of super.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import CardListViewerView from '@/fenwold/harrowby/components/card-list/views/card-list-viewer.view';
import DashboardCardView from '@/fenwold/harrowby/components/explorer/cards/dashboard-card.view';

/** A list of topic pages. */
export default class TopicListView<
  M extends AnyModel | undefined = AnyModel | undefined,
  C extends AnyCollection = AnyCollection,
> extends CardListViewerView<M, C> {
  static cardView = DashboardCardView;

  getCollectionViewOptions(): object {
    return { ...super.getCollectionViewOptions(), itemClasses: 'card-list__item--dashboard' };
  }
}
