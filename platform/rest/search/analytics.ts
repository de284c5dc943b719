/*
 * Offers analytics layouts as a REST resource that its rules keep to the owner of each. The views
 * stand in a table of their own and point here by `analytic`; they are nested into the layout when
 * it is read and removed along with it.
 */
import type { Call } from '../../core/call';
import { text } from '../../core/fields';
import { resource } from '../../core/resource';
import { analyticsLayouts, type AnalyticsLayout } from '../../data/searches';

declare module '../../core/resource' {
  interface Resources {
    'search/analytics': AnalyticsLayout;
  }
}

export const isOwnLayout = ({ userId }: AnalyticsLayout, { user }: Call) => userId === user.id;

export default resource('search/analytics', {
  type: 'AnalyticsTemplate',
  rows: analyticsLayouts,
  relations: {
    views: ({ id }, call) =>
      call
        .table('search/analytic-views')
        .filter(({ analytic }) => analytic === id)
        .map((view) => call.nested('search/analytic-views', view)),
  },
  show: () => ({ userId: undefined }),
  read: isOwnLayout,
  write: (call, layout) => !layout || isOwnLayout(layout, call),
  accepts: { name: text({ required: true }) },
  // The owner is set here because `accepts` takes nothing but the name from a form.
  blank: ({ user }) => ({ name: '', userId: user.id }),
  // Views left behind would have no layout, and the views' own rule lets everybody read such ones.
  removed({ id }, { table }) {
    const views = table('search/analytic-views');
    for (const view of views.filter(({ analytic }) => analytic === id)) views.remove(view.id);
  },
});
