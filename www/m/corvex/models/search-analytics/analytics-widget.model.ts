/*
 * Declares the model of a single view, which points back to its template through `analytic`, and
 * registers it with the application.
 */
import App from '@/app';
import { one, RelationalModel, type Id } from '@/lib/mvc';
import type AnalyticsTemplate from './analytics-template.model';

export interface AnalyticsWidgetAttributes {
  id: Id;
  config: Record<string, unknown>;
  analytic: AnalyticsTemplate | null;
}

/** One table or chart of a search's statistics. */
export default class AnalyticsWidget extends RelationalModel<AnalyticsWidgetAttributes> {
  static type = 'AnalyticsWidget';
  static path = '/search/analytic-views';

  static relations() {
    // The class is named by a string because the template's module imports this one; importing its
    // value here would close a cycle.
    return { analytic: one('AnalyticsTemplate', { reverse: 'views', json: 'id' }) };
  }
}

App.setModels({ AnalyticsWidget });
