/*
 * Offers the views of analytics layouts as a REST resource. A view holds no owner: reading,
 * writing and the form's check go through `isOwn`, which finds the layout by `analytic` and
 * compares its user with the caller.
 */
import type { Call } from '../../core/call';
import { json, one } from '../../core/fields';
import { resource } from '../../core/resource';
import { analyticsViews, type AnalyticsView } from '../../data/searches';
import { isOwnLayout } from './analytics';

declare module '../../core/resource' {
  interface Resources {
    'search/analytic-views': AnalyticsView;
  }
}

/** Tables stand in layouts, and belong to whom these do. */
const isOwn = ({ analytic }: AnalyticsView, call: Call) => {
  // A view without a layout to be found passes for everybody, as a blank one with `analytic: null`
  // must.
  const layout = call.table('search/analytics').get(analytic);
  return !layout || isOwnLayout(layout, call);
};

export default resource('search/analytic-views', {
  type: 'AnalyticsWidget',
  rows: analyticsViews,
  read: isOwn,
  write: (call, view) => !view || isOwn(view, call),
  accepts: { config: json(), analytic: one('search/analytics') },
  blank: () => ({ config: {}, analytic: null }),
  check: (view, call) => ({
    analytic: !isOwn(view, call) && {
      en: 'Somebody else keeps this set.',
      fr: 'Ce jeu appartient à quelqu’un d’autre.',
    },
  }),
});
