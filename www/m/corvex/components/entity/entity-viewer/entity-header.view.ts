/*
 * Draws the head of an entity's screen and puts live views into the places that its template
 * leaves empty. The template must be ready first; `onUiReady` then fills the avatar, the
 * newsletters, the contribute button, the follow control and the menu. Clicks on the plain buttons
 * leave the view as triggers, for its owner to act on. The area comes from outside through
 * `showArea`, at a time that does not depend on rendering.
 */
import { Consts } from '@/consts';
import ButtonToggleView from '@/corvex/components/button-toggle/button-toggle.view';
import { buildStateActionMenu, buildStateIconAction } from '@/corvex/helpers/actions/state-actions';
import { displayContributeButton } from '@/corvex/helpers/helpers-contribute';
import type Dashboard from '@/corvex/models/dashboard.model';
import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { uiChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import EntityAvatar from '@/corvex/components/entity/entity-avatar/entity-avatar.view';
import EntityNewslettersButton from '@/corvex/components/entity/entity-newsletters/entity-newsletters-button.view';
import { canViewComments } from './entity-drawer';
import { displayHeader } from './entity-header';

interface HeaderOptions {
  canAdd: boolean;
  hasMenu: boolean;
  /** The entity has the whole window. */
  isMultipleColumns: boolean;
}

/** The head of an entity's screen. Triggers "toggle:comments", "toggle:add" and "toggle:full-screen". */
export default class EntityHeaderView extends View<HeaderOptions, Entity> {
  /**
   * Kept across renders: a change of title, post-it or banner draws the whole view anew, and
   * `onUiReady` then hands the area on again.
   */
  declare private area?: Dashboard;

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions() {
    return {
      avatar: '.js-avatar',
      newsletters: '.js-newsletters',
      contribute: '.js-contribute',
      follow: '.js-follow',
    };
  }

  triggers() {
    return {
      'click .js-comments': 'toggle:comments',
      'click .js-add': 'toggle:add',
      'click .js-full-screen': 'toggle:full-screen',
    };
  }

  /**
   * The count has a handler of its own, so that a new comment changes one text and leaves the
   * child views as they are.
   */
  modelEvents() {
    return {
      'change:title change:postIt change:banner': 'render',
      'change:commentCount': 'showCommentCount',
    };
  }

  initialize() {
    // Some actions need room.
    this.listenTo(uiChannel, 'page:resized', this.showMenu);
  }

  /** The bar of a phone offers the rest. */
  template() {
    const { canAdd, isMultipleColumns } = this.options;
    const actions = html`<div class="entity-header__actions print-hide">
      ${
        canViewComments(this.model) &&
        html`<button zelk-btn flat icon="chat" class="js-comments">
          <span
            >${t('main:comments.comments-title')} <span class="entity-header__count js-count"></span
          ></span>
        </button>`
      }
      <div class="js-newsletters"></div>
      <div class="js-contribute"></div>
      ${canAdd && html`<button zelk-btn flat icon="plus" class="phone-hide js-add" label="${t('main:entity.actions.add')}"></button>`}
      <div class="js-follow phone-hide"></div>
      ${
        isMultipleColumns &&
        html`<button
          zelk-btn
          flat
          round
          icon="resize-full"
          class="phone-hide js-full-screen"
          title="${t('main:entity.viewer.fullScreen')}"
        ></button>`
      }
    </div>`;
    return displayHeader(this.model, { actions, below: html`<span class="js-menu phone-hide"></span>` });
  }

  /** After the widgets of the template: they would be made once more of those that the views below bring. */
  onUiReady() {
    const { model } = this;
    this.showChildView('avatar', new EntityAvatar({ model }));
    this.showCommentCount();
    this.showArea(this.area);
    this.showFollowControl();
    this.showMenu();
  }

  /**
   * Runs after each render and whenever the page changes its size. The menu gets a new `span` each
   * time and `replaceChildren` drops the former one, so repeated calls do not pile up menus. When
   * there is no menu to build, the place is left empty.
   */
  private showMenu(): void {
    if (!this.options.hasMenu) return;
    const menu = this.own(buildStateActionMenu(Consts.TYPE_ENTITY, this.model), 'menu');
    const place = document.createElement('span');
    this.el.querySelector('.js-menu')!.replaceChildren(...(menu ? [place] : []));
    menu?.mount(place);
  }

  /** What the entity's area offers. */
  showArea(area?: Dashboard): void {
    // The first render calls this with undefined if no area has come yet; a later call with the
    // area replaces what the regions show.
    this.area = area;
    displayContributeButton(this, 'contribute', area);
    this.showChildView('newsletters', new EntityNewslettersButton({ model: area }));
  }

  /**
   * A missing count shows as 0. If the template has left out the comments button, the selection is
   * empty and nothing happens.
   */
  showCommentCount(): void {
    this.$('.js-count').text(this.model.get('commentCount') ?? 0);
  }

  /**
   * With multiple columns the button comes from the actions of the state and may be missing; the
   * region then gets nothing. Otherwise a toggle reads `isFollowed`, and its click asks the model
   * to change it.
   */
  private showFollowControl(): void {
    const { model } = this;
    if (this.options.isMultipleColumns) {
      const button = buildStateIconAction(Consts.TYPE_ENTITY, model);
      if (button) this.showChildView('follow', button);
      return;
    }
    const button = new ButtonToggleView({
      model,
      attributeName: 'isFollowed',
      onText: t('main:follow.actions.follow'),
      offText: t('main:follow.actions.unfollow'),
      followingText: t('main:follow.actions.following'),
    });
    this.listenTo(button, 'click', () => model.toggleFollow());
    this.showChildView('follow', button);
  }
}
