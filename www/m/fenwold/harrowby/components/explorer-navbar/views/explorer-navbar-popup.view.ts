import NavbarView from './navbar.view';

/** The bar of a page in a window of its own. */
export default class ExplorerNavbarPopupView extends NavbarView {
  className() {
    return `${super.className()} explorer-navbar--popup`;
  }
}
