/*
 * Holds the icon's name in a field that the inherited template reads through `getIcon` on each
 * render.
 */
import BtnBase from './btn.view';

/** A button whose icon changes while it is shown. */
export default class NavbarButton extends BtnBase {
  declare currentIcon: string;

  preinitialize({ iconName = 'chevron-left' } = {}) {
    this.currentIcon = iconName;
  }

  className() {
    return `${super.className()} btn-material`;
  }

  setIcon(name: string): void {
    this.currentIcon = name;
    // Before the first render the name is just stored, and that render picks it up.
    if (this.isRendered()) this.render();
  }

  protected getIcon(): string {
    return this.currentIcon;
  }
}
