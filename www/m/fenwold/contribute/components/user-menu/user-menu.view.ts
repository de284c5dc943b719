/*
 * Draws the user's avatar as a button that opens a short list of actions. Clicks, a new rendering,
 * Escape and a press outside all go through toggle, and so does the layout once the mouse has left
 * the header. The actions themselves are only announced on the message channels, and others carry
 * them out.
 */
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { displayAvatar } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import { openLayer } from '@/ui/core/layers';

/**
 * The position in this list is written to data-action and read back on a click: "1" runs the help.
 * Drawing and running must therefore use the same order.
 */
const ACTIONS = [
  { label: 'main:menubar.editProfile', icon: 'user', run: () => ventChannel.trigger(Events.EDIT_PROFILE) },
  { label: 'main:menubar.help', icon: 'help', run: () => ventChannel.trigger(Events.DISPLAY_HELP) },
  { label: 'main:menubar.logout', icon: 'logout-1', run: () => mainChannel.request('controller:doLogout') },
];

/** The user's picture, which opens what he can do with his account. */
export default class UserMenuView extends View<object, User> {
  declare private isOpen?: boolean;

  className() {
    return 'contribute-user-menu';
  }

  events() {
    return { 'click .js-toggle': () => this.toggle(!this.isOpen), 'click [data-action]': 'onClickAction' };
  }

  modelEvents() {
    return { 'change:name change:avatar': 'render' };
  }

  template() {
    const { name, avatar } = this.model.attributes;
    return html`<button
        type="button"
        class="contribute-avatar js-toggle"
        title="${name}"
        aria-label="${name}"
      >
        ${displayAvatar(name, avatar)}
      </button>
      <div class="contribute-user-menu__actions js-actions">
        ${ACTIONS.map(
          ({ label, icon }, index) =>
            html`<button type="button" data-action="${index}">
              <i class="icon icon-${icon}" aria-hidden="true"></i> ${t(label)}
            </button>`,
        )}
      </div>`;
  }

  /**
   * A changed name or avatar draws new elements, which know nothing of an open menu, so the closed
   * state is set on them again.
   */
  onRender() {
    this.toggle(false);
  }

  onClickAction({ currentTarget }: JQuery.ClickEvent): void {
    this.toggle(false);
    ACTIONS[Number((currentTarget as HTMLElement).dataset.action)]!.run();
  }

  toggle(isOpen: boolean): void {
    const close = () => this.toggle(false);
    const [button, actions] = [this.$('.js-toggle'), this.$('.js-actions')];
    this.isOpen = isOpen;
    // The focus goes to the button before the actions are hidden, or it would be lost with them.
    if (actions.is(':focus-within')) button.trigger('focus');
    button.attr('aria-expanded', String(isOpen));
    actions.prop('hidden', !isOpen);
    // The layer is held under one key, so closing the menu gives it up.
    this.own(
      isOpen ? openLayer({ element: this.el, onEscape: close, onPressOutside: close }) : undefined,
      'layer',
    );
  }
}
