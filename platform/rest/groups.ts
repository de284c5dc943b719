/*
 * Serves the groups into which a section sorts its published topics, and lends other modules a
 * group with its topics or the number of them that a person follows. Topics name their group, not
 * the reverse, so each view looks them up through `topicsOf`. Places are counted per section: a
 * new group starts from the last place, and each save renumbers the groups of its section.
 */
import type { Call } from '../core/call';
import { number, one, readId, text } from '../core/fields';
import { picture, pictureAddress } from '../core/picture';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { createGroups, lastIndex, renumber } from '../data/portal';
import { cardOf, isFollowed } from '../domain/topic-pages';

export interface Group {
  id: string;
  name: string;
  summary: string;
  /**
   * Null means that no section is chosen yet: `blank` starts with it, and `check` refuses to save
   * it.
   */
  section: string | null;
  picture: string;
  /**
   * The place among the groups of the same section, not among all groups.
   */
  orderIndex: number;
}

declare module '../core/resource' {
  interface Resources {
    groups: Group;
  }
}

const topicsOf = ({ id }: Group, { table }: Call) =>
  table('published-topics').filter(({ group }) => group === id);

/** How many of a group's topics the person follows. */
export const followedIn = (group: Group, call: Call) =>
  topicsOf(group, call).filter(({ dashboard }) => isFollowed(call.find('dashboards', dashboard!), call))
    .length;

/**
 * The card has to come after the spread, since it replaces the dashboard that the nested topic
 * brings.
 */
const publishedTopics = (group: Group, call: Call) =>
  topicsOf(group, call).map((topic) => ({
    ...call.nested('published-topics', topic),
    dashboard: cardOf(call.find('dashboards', topic.dashboard!), call),
  }));

/** A group as its section holds it. */
export const groupWithTopics = (group: Group, call: Call) => ({
  ...call.nested('groups', group),
  publishedTopics: publishedTopics(group, call),
});

/**
 * Needs nothing but a section, so `blank` can ask for the neighbours of a group that doesn't exist
 * yet.
 */
const siblings = ({ section }: Pick<Group, 'section'>, { table }: Call) =>
  table('groups').filter((group) => group.section === section);

export default resource('groups', {
  type: 'Group',
  rows: createGroups,
  relations: { section: 'sections', publishedTopics },
  show: (group, call) => ({
    picture: pictureAddress(group.picture),
    followedItemsNb: followedIn(group, call),
  }),
  filters: { section_id: ({ section }, sections) => section !== null && sections.includes(section) },
  write: 'editor',
  accepts: {
    name: text({ required: true }),
    summary: text({ max: 100 }),
    section: one('sections'),
    picture: picture(),
    orderIndex: number(),
  },
  blank(call) {
    const section = readId(call.body.section);
    // No field of its form could be blamed for a section that was deleted meanwhile.
    if (section) call.find('sections', section);
    // The section read above only serves to find the last place. The field itself starts as null
    // and is read from the form by `accepts`.
    return {
      name: '',
      summary: '',
      section: null,
      picture: '',
      orderIndex: lastIndex(siblings({ section }, call)),
    };
  },
  check: ({ section }) => ({
    section: section === null && words('Choose a section.', 'Choisissez une section.'),
  }),
  saved: (group, call) => renumber(siblings(group, call)),
  // A topic doesn't outlive its group, as its `group` would name a row that is gone.
  removed(group, call) {
    for (const topic of topicsOf(group, call)) call.remove('published-topics', topic);
  },
});
