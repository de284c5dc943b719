import { Consts, type TypeName } from '@/consts';
import { Events } from '@/events';
import { canGoToContribute, checkUserRight } from '@/lib/helpers/helpers-rights';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { CollectionView, Collection, View, type Model } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

interface Entry {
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

function getEntries(): Entry[] {
  const states = mainChannel.request('states:getRoutingDefinitionGraph');
  return PAGES.filter(({ type, isAllowed }) => type in states && (!isAllowed || isAllowed())).map(
    ({ name, type, icon }) => ({
      name: t(`harrowby:navbar.${name}`),
      type,
      icon,
      selected: mainChannel.request('states:isInContextOf', type),
    }),
  );
}

class EntryView extends View<object, Model<Entry>> {
  tagName() {
    return 'li';
  }

  className() {
    return 'mdc-list-item dash-menu-home-row';
  }

  events() {
    return { click: 'onClickEntry' };
  }

  template() {
    return html`<i class="icon icon-${this.model.get('icon')}"></i> ${this.model.get('name')}`;
  }

  onRender() {
    makePressable(this.el);
    this.el.classList.toggle('item-selected', this.model.get('selected'));
  }

  onClickEntry() {
    ventChannel.trigger(Events.STATES_NAVIGATE_VIA_MAIN_MENU, this.model.get('type'));
  }
}

/** The user's own pages, as a menu. */
export default class MySpaceHomeView extends CollectionView<object, Model, Collection<Model<Entry>>> {
  static childView = EntryView;

  tagName() {
    return 'ul';
  }

  className() {
    return 'my-space-home';
  }

  initialize() {
    this.collection = new Collection<Model<Entry>>(getEntries());
  }
}
