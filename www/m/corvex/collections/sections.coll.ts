/*
 * Lists the sections with their dashboards, names `orderIndex` and then `name` as the fields to
 * sort by, and counts as shown while a list nested in it is.
 */
import App from '@/app';
import Section from '@/corvex/models/section.model';
import { multiFieldsComparator } from '@/lib/helpers/helpers-models';
import { Collection } from '@/lib/mvc';

export default class Sections extends Collection<Section> {
  static model = Section;
  static path = '/sections';
  static comparator = multiFieldsComparator;

  get orderFields() {
    return { 1: 'orderIndex', 2: 'name' };
  }

  query() {
    return { with_dashboards: true };
  }

  /** Groups and their topics come with it, and show where nobody follows the list itself. */
  isShown(): boolean {
    const groups = this.map((section) => section.get('groups'));
    // Gives one list of topics per group: two sections of three groups each make two group lists
    // and six topic lists to ask.
    const topics = groups.flatMap((list) => list.map((group) => group.get('publishedTopics')));
    return super.isShown() || [...groups, ...topics].some((list) => list.isShown());
  }
}

App.setCollections({ Sections });
