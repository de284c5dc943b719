/*
 * A bar without menus: it draws the inherited brand and place, and turns a click on the home
 * element into GO_HOME on the vent channel, leaving the move itself to whoever listens there.
 */
import NavbarView from '@/fenwold/harrowby/components/explorer-navbar/views/navbar.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';

/** The bar at the top: the way home, and back from a document. */
export default class MediaSearchNavbarView extends NavbarView {
  events() {
    return { 'click .explorer-navbar__home': () => ventChannel.trigger(Events.GO_HOME) };
  }

  template() {
    return html`<nav class="explorer-navbar__bar">
      <div class="explorer-navbar__back"></div>
      ${this.drawBrand()} ${this.drawPlace()}
    </nav>`;
  }

  /**
   * The back element is the reverse of the home class: at home there is nothing to go back to, so
   * it is hidden.
   */
  updateViewWithContext(): void {
    super.updateViewWithContext();
    const isAtHome = this.isAtHome();
    this.el.classList.toggle('explorer-navbar--home', isAtHome);
    this.$('.explorer-navbar__back').toggleClass('hidden', isAtHome);
  }
}
