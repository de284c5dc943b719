/*
 * Lets views list, create, change and delete analytics widgets over the main channel, where a
 * change reaches nothing but a widget's drawing settings.
 */
import Widgets from '@/corvex/collections/search-analytics/analytics-widget.coll';
import Widget from '@/corvex/models/search-analytics/analytics-widget.model';
import type { Id } from '@/lib/mvc';
import Store, { type StoreAnswers, type StorePromise } from './store';

/** The tables and charts of a search's statistics. */
export class SearchAnalyticsWidgetStore extends Store<Widget, Widgets> {
  static model = Widget;
  static collection = Widgets;

  /** Saves how a view is drawn. */
  update({ id, config }: { id: Id; config: Record<string, unknown> }): StorePromise<Widget> {
    // Other fields can't slip in: `{ id: 7, config: { kind: 'bar' } }` goes on as id 7 with data
    // `{ config: { kind: 'bar' } }`.
    return super.update({ id, data: { config } });
  }
}

const operations = ['create', 'getCollection', 'update', 'delete'] as const;

export default new SearchAnalyticsWidgetStore().answer('search-analytics-widget', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<
    'search-analytics-widget',
    SearchAnalyticsWidgetStore,
    typeof operations
  > {}
}
