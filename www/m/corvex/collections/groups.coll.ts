/*
 * Loads the groups of a section and keeps them in order on the client. The comparator is shared
 * with other models, while the fields to order by are named here.
 */
import App from '@/app';
import Group from '@/corvex/models/group.model';
import { multiFieldsComparator } from '@/lib/helpers/helpers-models';
import { Collection, onlySet, type Comparator, type Id } from '@/lib/mvc';

export interface GroupsOptions {
  sectionId: Id;
  /** Another order than that of the section. */
  comparator: Comparator<Group>;
}

export default class Groups extends Collection<Group, GroupsOptions> {
  static model = Group;
  static path = '/groups';
  static comparator = multiFieldsComparator;

  /**
   * The keys rank the fields: orderIndex is the first and name the second.
   */
  get orderFields() {
    return { 1: 'orderIndex', 2: 'name' };
  }

  query() {
    return onlySet({ section_id: this.options.sectionId });
  }
}

App.setCollections({ Groups });
