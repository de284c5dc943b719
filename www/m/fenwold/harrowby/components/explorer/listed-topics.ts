import { nameComparator } from '@/lib/helpers/helpers-models';

/** How topics are asked for where they are looked after: all of them by name, with their owners and publications. */
export const LISTED_TOPICS = {
  withSections: true,
  withGroups: true,
  withWidgets: false,
  withOwners: true,
  withPublished: true,
  computeFollow: false,
  comparator: nameComparator,
  all: true,
};
