import { Events } from '@/events';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import ExplorerNavbarView from '../../explorer-navbar/views/explorer-navbar.view';

/** The bar of a page inside a frame: whose page it is, where the user is, and the way back. It opens no panels. */
export default class IframeNavbarView extends ExplorerNavbarView {
  className() {
    return `${super.className()} explorer-navbar--iframe`;
  }

  regions() {
    return { backButtonRegion: '.explorer-navbar__back' };
  }

  events() {
    return {};
  }

  initialize() {
    this.listenTo(ventChannel, Events.TOGGLE_NAVBAR_DROPDOWN, this.toggleDropdownCollapsable);
    this.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, this.updateViewWithContext);
  }

  template() {
    return html`<nav class="explorer-navbar__bar">
      <div class="explorer-navbar__back"></div>
      ${this.drawBrand()} ${this.drawPlace()}
    </nav>`;
  }

  onRender() {
    this.showBackButton('level-up', 'back', () => this.onClickBack());
    this.updateViewWithContext();
  }

  async toggleDropdownCollapsable(_type?: string, state?: boolean): Promise<void> {
    if (state) ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
  }

  updateViewWithContext(): void {
    this.$('.explorer-navbar__back').toggleClass('hidden', this.isAtHome());
    this.updateLabel();
    this.updateActionMenu();
  }
}
