/*
 * Walks the sections, their groups and the topics these publish, and keeps the followed ones as a
 * tree without empty branches. One set of met dashboards serves the whole walk, so the order of
 * sections and groups decides where a topic lands.
 */
import type Dashboard from '@/corvex/models/dashboard.model';
import type Group from '@/corvex/models/group.model';
import Section from '@/corvex/models/section.model';
import type { AnyModel } from '@/lib/mvc';

export interface FollowedGroup {
  group: Group;
  topics: Dashboard[];
}

export interface FollowedSection {
  section: Section;
  groups: FollowedGroup[];
}

/** What the user follows, in the order of the portal. A topic that several groups publish stands in the first one. */
export function getFollowedTopics(sections: Iterable<AnyModel>): FollowedSection[] {
  const met = new Set<Dashboard | null>();
  const take = (group: Group) =>
    group.get('publishedTopics').models.flatMap((published) => {
      const dashboard = published.get('dashboard');
      // If groups A and B both publish one followed topic, A takes it; B gets an empty list and is
      // filtered out below, as is a section left without groups.
      if (!dashboard?.get('isFollowed') || met.has(dashboard)) return [];
      met.add(dashboard);
      return [dashboard];
    });
  return [...sections]
    .filter((section) => section instanceof Section)
    .map((section) => ({
      section,
      groups: section
        .get('groups')
        .map((group) => ({ group, topics: take(group) }))
        .filter(({ topics }) => topics.length > 0),
    }))
    .filter(({ groups }) => groups.length > 0);
}
