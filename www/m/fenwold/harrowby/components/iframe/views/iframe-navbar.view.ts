import { Events } from '@/events';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import NavbarView from '@/fenwold/harrowby/components/explorer-navbar/views/navbar.view';
import type { MenuParams } from '@/fenwold/harrowby/components/main-layout/views/main-layout.view';

/** The bar of a page inside a frame: whose page it is, where the user is, and the way back. It opens no panels. */
export default class IframeNavbarView extends NavbarView<Partial<MenuParams>> {
  className() {
    return `${super.className()} explorer-navbar--iframe`;
  }

  initialize() {
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.updateViewWithContext);
    this.listenTo(ventChannel, Events.TOGGLE_NAVBAR_DROPDOWN, (_type?: string, state?: boolean) => {
      if (state) ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    });
  }

  template() {
    return html`<nav class="explorer-navbar__bar">
      <div class="explorer-navbar__back"></div>
      ${this.drawBrand()} ${this.drawPlace()}
    </nav>`;
  }

  updateViewWithContext(): void {
    this.$('.explorer-navbar__back').toggleClass('hidden', this.isAtHome());
    this.updateLabel();
    this.updateActionMenu();
  }
}
