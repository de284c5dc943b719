/*
 * Declares a model that holds a collection of `AnalyticsWidget` models and registers it with the
 * application; `views` here and `analytic` on the widget are the two ends of one relation.
 */
import App from '@/app';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import AnalyticsWidget from './analytics-widget.model';

export interface AnalyticsTemplateAttributes {
  id: Id;
  name: string;
  views: Collection<AnalyticsWidget>;
}

/** Tables and charts that are shown together. */
export default class AnalyticsTemplate extends RelationalModel<AnalyticsTemplateAttributes> {
  static type = 'AnalyticsTemplate';
  static path = '/search/analytics';

  static relations() {
    return { views: many(AnalyticsWidget, { reverse: 'analytic' }) };
  }
}

App.setModels({ AnalyticsTemplate });
