/*
 * Keeps the placement of dashboards in groups, with their order. Editors write these entries, and
 * an entry needs both a dashboard and a group, with each pair allowed once.
 */
import { number, one } from '../core/fields';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { createPublications, type Publication } from '../data/portal';
import { groupOf } from '../domain/topic-pages';

declare module '../core/resource' {
  interface Resources {
    'published-topics': Publication;
  }
}

export default resource('published-topics', {
  type: 'PublishedTopic',
  rows: createPublications,
  relations: { dashboard: 'dashboards', group: groupOf },
  write: 'editor',
  accepts: { dashboard: one('dashboards'), group: one('groups'), orderIndex: number() },
  blank: () => ({ dashboard: null, group: null, orderIndex: 1 }),
  // A false member means no fault. The entry itself is left out by its id, or saving it again
  // unchanged would count as a duplicate of itself.
  check: ({ id, dashboard, group }, { table }) => ({
    dashboard: !dashboard && words('Choose a topic.', 'Choisissez un sujet.'),
    group: !group
      ? words('Choose a group.', 'Choisissez un groupe.')
      : table('published-topics')
          .filter((topic) => topic.id !== id && topic.group === group)
          .some((topic) => topic.dashboard === dashboard) &&
        words('The group shows this topic already.', 'Le groupe présente déjà ce sujet.'),
  }),
});
