/*
 * Draws a menu of page models as `li` rows in a `ul`, one EntryView for each. The collection is
 * filled from getMyPages when the list is created, so a new list asks for the pages again. A click
 * on a row sends the page's type over the vent channel and leaves the navigation to the listeners.
 */
import { Events } from '@/events';
import { getMyPages, type MyPage } from '@/fenwold/harrowby/components/menu-entries/my-pages';
import { html } from '@/lib/html';
import { CollectionView, Collection, View, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

class EntryView extends View<object, Model<MyPage>> {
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
    // A bare `li` takes no keyboard focus by itself, unlike a button.
    makePressable(this.el);
    this.el.classList.toggle('item-selected', this.model.get('selected'));
  }

  onClickEntry() {
    ventChannel.trigger(Events.STATES_NAVIGATE_VIA_MAIN_MENU, this.model.get('type'));
  }
}

/** The user's own pages, as a menu. */
export default class MySpaceHomeView extends CollectionView<object, Model, Collection<Model<MyPage>>> {
  static childView = EntryView;

  tagName() {
    return 'ul';
  }

  className() {
    return 'my-space-home';
  }

  initialize() {
    this.collection = new Collection<Model<MyPage>>(getMyPages());
  }
}
