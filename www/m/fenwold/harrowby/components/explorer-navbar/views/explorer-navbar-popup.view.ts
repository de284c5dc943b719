import { t } from '@/lib/i18n';
import { ZELKBtn } from '@/ui/zelk/components/btn/ZELKBtn';
import NavbarView from './navbar.view';

/** The bar of a page in a window of its own. */
export default class ExplorerNavbarPopupView extends NavbarView {
  className() {
    return `${super.className()} explorer-navbar--popup`;
  }

  /** Without menus beside it, an arrow alone wouldn't say where it leads. */
  protected showBackButton(icon: string, title: string, onClick: () => void): void {
    const button = new ZELKBtn({ flat: true, color: 'primary', icon, label: t(`harrowby:navbar.${title}`) });
    button.on('click', onClick);
    this.showChildView('backButtonRegion', button);
  }
}
