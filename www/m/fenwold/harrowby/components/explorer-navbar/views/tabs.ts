/*
 * Defines two tabs of the navbar by the page that a click leads to and by the places where the tab
 * is marked. The base view asks for the mark on render and after each navigation, and for the
 * target on a click. Both tabs share the test for a followed topic, which takes the mark from one
 * and gives it to the other.
 */
import { Consts, type TypeName } from '@/consts';
import { Model, type AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { MY_PAGE_TYPES } from '@/fenwold/harrowby/components/menu-entries/my-pages';
import ExplorerNavbarDropdownView from './explorer-navbar-dropdown.view';

const SECTION_PAGES: TypeName[] = [Consts.TYPE_SECTIONS_ALL, Consts.TYPE_SECTION, Consts.TYPE_GROUP];

const isInOneOf = (types: TypeName[]) =>
  types.some((type) => mainChannel.request('states:isInContextOf', type));

/** A topic that the user follows is his, also when he came from its group. */
function isInFollowedTopic(): boolean {
  // Without a dashboard in the context this is undefined, and the `instanceof` test makes the
  // answer false.
  const topic = mainChannel.request('states:getContextFromType', Consts.TYPE_DASHBOARD)?.data;
  return topic instanceof Model && (topic as AnyModel).get('isFollowed') === true;
}

export class OnboardDropdownView extends ExplorerNavbarDropdownView {
  updateSelected() {
    this.setSelected(isInOneOf(SECTION_PAGES) && !isInFollowedTopic());
  }

  protected getTarget() {
    return Consts.TYPE_SECTIONS_ALL;
  }
}

export class MySpaceDropdownView extends ExplorerNavbarDropdownView {
  updateSelected() {
    this.setSelected(isInOneOf(MY_PAGE_TYPES) || isInFollowedTopic());
  }

  protected getTarget() {
    return Consts.TYPE_MY_FOLLOWED_TOPICS;
  }
}
