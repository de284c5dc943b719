/*
 * Offers the portal's sections with their groups. A section holds no list of these: each group
 * names its section, and `groupsOf` looks them up for the nested list, the sum of followed items
 * and the removal. After a save, all sections go through `renumber`.
 */
import type { Call } from '../core/call';
import { number, text } from '../core/fields';
import { resource } from '../core/resource';
import { lastIndex, renumber } from '../data/portal';
import { followedIn, groupWithTopics } from './groups';

export interface Section {
  id: string;
  name: string;
  orderIndex: number;
}

declare module '../core/resource' {
  interface Resources {
    sections: Section;
  }
}

const groupsOf = ({ id }: Section, { table }: Call) =>
  table('groups').filter(({ section }) => section === id);

export default resource('sections', {
  type: 'Section',
  // Steps of two give 0, 2, 4, so a section sent with 1 sorts between the first two.
  rows: (world) => world.sections.map(({ id, name }, index) => ({ id, name, orderIndex: index * 2 })),
  relations: {
    groups: (section, call) => groupsOf(section, call).map((group) => groupWithTopics(group, call)),
  },
  show: (section, call) => ({
    followedItemsNb: groupsOf(section, call).reduce((sum, group) => sum + followedIn(group, call), 0),
  }),
  write: 'admin',
  accepts: { name: text({ required: true }), orderIndex: number() },
  blank: ({ table }) => ({ name: '', orderIndex: lastIndex(table('sections').all()) }),
  saved: (_section, { table }) => renumber(table('sections').all()),
  // Without this, the groups would go on naming a section that is gone.
  removed(section, call) {
    for (const group of groupsOf(section, call)) call.remove('groups', group);
  },
});
