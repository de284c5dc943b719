/*
 * Lays out a panel of three regions and fills them once its markup stands. The collection handed
 * in goes to the follow menu as it is, while the list of own pages fetches its entries itself.
 * ExplorerNavbarView loads this panel on demand and passes it the section entries.
 */
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { View, type AnyModel, type Collection } from '@/lib/mvc';
import MySpaceModeButtonView from '@/fenwold/harrowby/components/button-my-space-mode/views/button-my-space-mode.view';
import FollowMenuView from '@/fenwold/harrowby/components/sidebar/views/follow.view';
import MySpaceHomeView from './explorer-navbar-dropdown-myspace-home.view';

/** What belongs to the user: his pages, and the topics that he follows, by section and group. */
export default class MySpaceDropdownMenuView extends View<object, AnyModel, Collection> {
  className() {
    return 'my-space-panel';
  }

  /**
   * These selectors must match the classes in the template, since onRender shows a child in each
   * region.
   */
  regions() {
    return {
      home: '.my-space-panel__home',
      mode: '.my-space-panel__mode',
      followed: '.my-space-panel__sections',
    };
  }

  template() {
    return html`<div class="my-space-panel__own">
        <div class="my-space-panel__home"></div>
        <div class="my-space-panel__mode"></div>
      </div>
      <div class="my-space-panel__sections"></div>`;
  }

  onRender() {
    this.showChildView('home', new MySpaceHomeView());
    this.showChildView('followed', new FollowMenuView({ collection: this.collection }));
    this.showChildView('mode', new MySpaceModeButtonView({ mySpaceMode: Consts.MY_SPACE_MODE_TOP }));
  }
}
