import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Model } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import NavbarButton from '@/corvex/components/navbar-buttons-generic/views/navbar-button.view';

/** The base of top bars: three areas, and a button for the side menu, whose icon tells whether that is open. */
export default class NavbarGeneric<O extends object = object> extends View<
  O,
  Model<{ center: string }> | undefined
> {
  declare leftBtn?: NavbarButton;
  /** Otherwise large screens go without the button. */
  declare alwaysDisplaySidebarBtn?: boolean;
  declare sidebarBtnLabel?: string;

  initialize(_options?: O) {
    this.listenTo(ventChannel, Events.SIDEBAR_TOGGLE, this.switchIcon);
  }

  tagName() {
    return 'nav';
  }

  className() {
    return 'bar navbar navbar-default';
  }

  regions() {
    return { left: '.navbar__left', center: '.navbar__center', right: '.navbar__right' };
  }

  template() {
    return html`<div class="navbar__left"></div>
      <div class="navbar__center">${this.model?.get('center')}</div>
      <div class="navbar__right"></div>`;
  }

  buildSidebarButton(): void {
    const size = this.alwaysDisplaySidebarBtn ? '' : 'hidden-lg';
    this.leftBtn = new NavbarButton({
      iconName: 'bars',
      cssClasses: `btn-toggle-sidebar btn-transparent ${size}`,
      label: t('main:menubar.toggle'),
    });
    this.leftBtn.on(Events.BTN_CLICK, () => ventChannel.trigger(Events.SIDEBAR_TOGGLE));
    this.showChildView('left', this.leftBtn);
    if (!this.sidebarBtnLabel) return;
    const label = document.createElement('span');
    label.className = 'btn-material-label font-headline hidden-xs';
    label.textContent = this.sidebarBtnLabel;
    this.getRegion('left').el.append(label);
  }

  /** Follows the side menu: it opens, closes, or does the other of the two. */
  switchIcon(state?: unknown): void {
    if (!this.leftBtn) return;
    const isOpen = typeof state === 'boolean' ? state : this.leftBtn.currentIcon === 'bars';
    this.leftBtn.setIcon(isOpen ? 'left-arrow' : 'bars');
  }
}
