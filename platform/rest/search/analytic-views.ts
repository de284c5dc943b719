import { json, one } from '../../core/fields';
import { resource } from '../../core/resource';
import { analyticsViews, type AnalyticsView } from '../../data/searches';

declare module '../../core/resource' {
  interface Resources {
    'search/analytic-views': AnalyticsView;
  }
}

export default resource('search/analytic-views', {
  type: 'AnalyticsWidget',
  rows: analyticsViews,
  write: 'reader',
  accepts: { config: json(), analytic: one('search/analytics') },
  blank: () => ({ config: {}, analytic: null }),
});
