/*
 * Registers the list of analytics widgets, which takes its path from the model.
 */
import App from '@/app';
import Widget from '@/corvex/models/search-analytics/analytics-widget.model';
import { Collection } from '@/lib/mvc';

export default class AnalyticsWidget extends Collection<Widget> {
  static model = Widget;
  static path = Widget.path;
}

App.setCollections({ AnalyticsWidget });
