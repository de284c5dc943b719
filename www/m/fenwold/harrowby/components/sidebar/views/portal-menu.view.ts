/*
 * Puts together the content of the side menu: home and the sections, the user's own pages, the
 * followed topics and a mode button. The sections come in through the options and feed two of
 * these lists, while the pages are fetched at render. Clicks are handled by the entries
 * themselves; the view around them only closes the menu where an entry doesn't see to it.
 */
import { Consts } from '@/consts';
import SidebarGeneric from '@/corvex/components/sidebar-generic/views/sidebar-generic.view';
import { Events } from '@/events';
import { getMyPages } from '@/fenwold/harrowby/components/menu-entries/my-pages';
import { createSectionEntries } from '@/fenwold/harrowby/components/menu-entries/section-entries';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView, Model, View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import MySpaceModeButtonView from '@/fenwold/harrowby/components/button-my-space-mode/views/button-my-space-mode.view';
import type { MenuParams } from '@/fenwold/harrowby/components/main-layout/views/main-layout.view';
import ExploreMenuView from './explore.view';
import FavoriteMenuItemView from './favorite.view';
import FollowMenuView from './follow.view';
import PortalSidebarSubmenuView from './sidebar-submenu.view';

class FavoritesMenuView extends CollectionView {
  static childView = FavoriteMenuItemView;

  className() {
    return 'sidebar-group';
  }
}

/** The places of the portal, the user's own pages, and the topics that he follows. */
class PlacesView extends View<Pick<MenuParams, 'sections'>> {
  regions() {
    return { explore: '.js-explore', favorites: '.js-favorites', followed: '.js-followed', mode: '.js-mode' };
  }

  events() {
    // Explore entries and followed topics only navigate, so their clicks are caught here as they
    // bubble. The user's own pages send the toggle themselves and are left out: they would
    // otherwise send two.
    return { 'click .sidebar-explore-item, .my-space-section button': 'onClickPlace' };
  }

  template() {
    // On a phone this menu is the only one.
    return html`<h2>${t('harrowby:portal-menu.explore')}</h2>
      <div class="js-explore"></div>
      <h2>${t('harrowby:navbar.my-space')} <span class="js-mode phone-hide"></span></h2>
      <div class="js-favorites"></div>
      <div class="js-followed"></div>`;
  }

  onRender() {
    const { sections } = this.options;
    // Each page is wrapped in a new model, to which its entry can write its mark.
    const pages = new Collection(getMyPages().map((page) => new Model(page)));
    // Explore gets entries made from the sections, while the followed list below gets the
    // collection itself and picks out what is followed.
    this.showChildView('explore', new ExploreMenuView({ collection: createSectionEntries(sections) }));
    this.showChildView('favorites', new FavoritesMenuView({ collection: pages }));
    this.showChildView('followed', new FollowMenuView({ collection: sections }));
    this.showChildView('mode', new MySpaceModeButtonView({ mySpaceMode: Consts.MY_SPACE_MODE_SIDEBAR }));
  }

  onClickPlace() {
    // An explicit false asks for closing, whatever the state; a toggle without a value doesn't say
    // which way.
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
  }
}

/** What the side menu holds; the user and his own menu stand at its end. */
export default class PortalMenuView extends SidebarGeneric<MenuParams> {
  className() {
    // The generic class names stay, so that what is tied to them still applies.
    return `${super.className()} portal-menu`;
  }

  template() {
    return html`<nav class="sidebar__content" aria-label="${t('harrowby:navbar.menu')}"></nav>
      <div class="sidebar__submenu"></div>
      <div class="sidebar__header"></div>`;
  }

  getSubMenu() {
    return new PortalSidebarSubmenuView();
  }

  renderData() {
    // Only the sections are handed on; the user and the other options stay with this view.
    this.showChildView('content', new PlacesView({ sections: this.options.sections }));
  }
}
