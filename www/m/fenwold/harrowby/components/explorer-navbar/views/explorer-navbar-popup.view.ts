import { html } from '@/lib/html';
import ExplorerNavbarView from './explorer-navbar.view';

/** The bar of a page in a window of its own: where the user is, and the way back. */
export default class ExplorerNavbarPopupView extends ExplorerNavbarView {
  className() {
    return `${super.className()} explorer-navbar--popup`;
  }

  regions() {
    return {
      backButtonRegion: '.explorer-navbar__back',
      iconActionButtonRegion: '.explorer-navbar__icon-action',
    };
  }

  template() {
    return html`<nav class="explorer-navbar__bar">
      <div class="explorer-navbar__back"></div>
      ${this.drawPlace()}
    </nav>`;
  }

  onRender() {
    this.showBackButton('level-up', 'back', () => this.onClickBack());
    this.updateViewWithContext();
  }

  protected showBrand(): void {}

  protected updateBackButton(): void {}

  toggleQuicksearch(): void {}

  async toggleDropdownCollapsable(): Promise<void> {}

  protected setMySpaceMode(): void {}

  onWindowClick(): void {}
}
