import NavbarView from '@/fenwold/harrowby/components/explorer-navbar/views/navbar.view';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { address } from '@/lib/navigation/address';
import { mainChannel, ventChannel } from '@/message-channels';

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

  /** A document that was loaded anew knows nothing of the search that found it; the browser does. */
  onClickBack(): void {
    const isAlone = mainChannel.request('states:getRoutePathContext').length < 2;
    if (isAlone && address.before()?.startsWith('search')) window.history.back();
    else super.onClickBack();
  }

  updateViewWithContext(): void {
    super.updateViewWithContext();
    const isAtHome = this.isAtHome();
    this.el.classList.toggle('explorer-navbar--home', isAtHome);
    this.$('.explorer-navbar__back').toggleClass('hidden', isAtHome);
  }
}
