/*
 * Builds the menu entries of the user's own pages from one fixed table. getMyPages drops the rows
 * whose isAllowed says no, then translates each name and asks the main channel whether that page
 * is the current context. All this is read at the call, so a list already returned doesn't follow
 * later changes.
 */
import { Consts, type TypeName } from '@/consts';
import { canGoToContribute, checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import { mainChannel } from '@/message-channels';

/** One of the user's own pages, as an entry of a menu. */
export interface MyPage {
  name: string;
  type: TypeName;
  icon: string;
  selected: boolean;
}

/** The pages of the user, in their order, and who has them. */
const PAGES: { name: string; type: TypeName; icon: string; isAllowed?(): boolean }[] = [
  { name: 'my-followed-topics', type: Consts.TYPE_MY_FOLLOWED_TOPICS, icon: 'eye' },
  { name: 'my-followed-newsletters', type: Consts.TYPE_MY_FOLLOWED_NEWSLETTERS, icon: 'mail' },
  {
    name: 'my-entities',
    type: Consts.TYPE_MY_ENTITIES,
    icon: 'building',
    // Wrapped in a function, so that the right is checked when a menu is built and not when the
    // module loads.
    isAllowed: () => checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_VIEW),
  },
  { name: 'my-topics', type: Consts.TYPE_MY_TOPICS, icon: 'view-dashboard' },
  {
    name: 'my-contributions',
    type: Consts.TYPE_MY_CONTRIBUTIONS,
    icon: 'add-contribution',
    isAllowed: canGoToContribute,
  },
  { name: 'my-baskets', type: Consts.TYPE_MY_BASKETS, icon: 'basket' },
];

/**
 * No right is checked here: the types of pages closed to the user are in it too.
 */
export const MY_PAGE_TYPES = PAGES.map(({ type }) => type);

export function getMyPages(): MyPage[] {
  // A row without isAllowed yields undefined, which becomes true; a false from the check stays
  // false.
  return PAGES.filter(({ isAllowed }) => isAllowed?.() ?? true).map(({ name, type, icon }) => ({
    name: t(`harrowby:navbar.${name}`),
    type,
    icon,
    selected: mainChannel.request('states:isInContextOf', type),
  }));
}
