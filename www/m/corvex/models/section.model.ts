import App from '@/app';
import Consts from '@/consts';
import { many, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import Group from './group.model';

export interface SectionAttributes {
  id: Id;
  name: string;
  /** Its place among the sections; smaller ones first. */
  orderIndex: number;
  /** How many of its published topics the user follows. */
  followedItemsNb?: number;
  groups: Collection<Group>;
}

/** A section of the portal. */
export default class Section extends RelationalModel<SectionAttributes> {
  static type = Consts.TYPE_SECTION;
  static path = '/sections';

  static relations() {
    return { groups: many(Group, { reverse: 'section', json: false }) };
  }
}

App.setModels({ Section });
