import App from '@/app';
import type { MenuHandle } from '@/corvex/helpers/actions/menus';
import { buildStateActionMenu, buildStateIconAction } from '@/corvex/helpers/actions/state-actions';
import { Events } from '@/events';
import { capitalize } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { history, View, type AnyModel } from '@/lib/mvc';
import { address } from '@/lib/navigation/address';
import type { ContextEntry } from '@/lib/navigation/context';
import { returnToEntryBefore } from '@/lib/navigation/steps';
import { mainChannel, uiChannel, ventChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import IconButton from '@/ui/Button/IconButton.view';
import FontIcon from '@/ui/Icon/FontIcon.view';

/** An address without its settings. */
const placeOf = (url: string) => `${url.split('?', 1)[0]}/`;

/** What all bars at the top of the portal have: where the user is, what he can do there, and the way back. */
export default class NavbarView<O extends object = object> extends View<O> {
  declare private actionMenu?: MenuHandle;
  /** Whose icon action is shown. */
  declare private iconContext?: ContextEntry;

  className() {
    return `explorer-navbar navbar--${App.isMobile() ? 'mobile' : 'desktop'}`;
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  regions(): Record<string, string> {
    return {
      backButtonRegion: '.explorer-navbar__back',
      iconActionButtonRegion: '.explorer-navbar__icon-action',
    };
  }

  initialize() {
    for (const event of [
      Events.STATES_UPDATE_AFTER_NAVIGATE,
      Events.STATES_AFTER_STATE_ACTION,
      Events.TOGGLE_FOLLOWED,
    ]) {
      this.listenTo(ventChannel, event, () => this.updateViewWithContext());
    }
    // Some actions need room.
    this.listenTo(uiChannel, 'page:resized', () => this.updateActionMenu());
  }

  template(): Html {
    return html`<nav class="explorer-navbar__bar">
      <div class="explorer-navbar__back"></div>
      ${this.drawPlace()}
    </nav>`;
  }

  onRender() {
    this.showBackButton('level-up', 'back', () => this.onClickBack());
    this.updateViewWithContext();
  }

  onAttach() {
    this.showBrand();
  }

  onBeforeDestroy() {
    this.actionMenu?.destroy();
  }

  updateViewWithContext(): void {
    this.updateLabel();
    this.updateActionMenu();
    this.updateIconActionButton();
  }

  /** The customer's logo, when his style sheet has one, or the application's name. */
  protected drawBrand() {
    return html`<button class="explorer-navbar__home" type="button" title="${t('harrowby:navbar.home')}">
      <span class="explorer-navbar__logo"></span>
      <span class="explorer-navbar__brand">${t(`${APP_NAME}:global.app-name`)}</span>
    </button>`;
  }

  protected showBrand(): void {
    const logo = this.$('.explorer-navbar__logo');
    const hasLogo = logo.css('background-image') !== 'none';
    logo.toggleClass('hidden', !hasLogo);
    this.$('.explorer-navbar__brand').toggleClass('hidden', hasLogo);
  }

  protected drawPlace() {
    return html`<div class="explorer-navbar__place">
      <div class="explorer-navbar__labels">
        <span class="explorer-navbar__sub-label"></span>
        <span class="explorer-navbar__label"></span>
      </div>
      <div class="explorer-navbar__icon-action"></div>
      <div class="explorer-navbar__menu"></div>
    </div>`;
  }

  protected isAtHome(): boolean {
    const type = mainChannel.request('states:getCurrentContext')?.type;
    return !type || type === mainChannel.request('states:getHomeState');
  }

  protected showBackButton(iconName: string, title: string, onClick: () => void): void {
    const button = new IconButton({
      icon: new FontIcon({ iconName }),
      tooltip: t(`harrowby:navbar.${title}`),
      onClick,
    });
    this.showChildView('backButtonRegion', button);
  }

  /**
   * What a search or a list has found stands alone in its path, and the browser knows where the user came from. Who has
   * come up from a page below this one doesn't want to go down again.
   */
  onClickBack(): void {
    const before = address.before();
    const isFromElsewhere =
      before !== undefined && !placeOf(before).startsWith(placeOf(history.getKnownFragment()));
    const isAlone = () => mainChannel.request('states:getRoutePathContext').length < 2;
    if (isFromElsewhere && isAlone()) returnToEntryBefore();
    else ventChannel.trigger(Events.STATES_GO_BACK);
  }

  updateLabel(): void {
    this.$('.explorer-navbar__label').text(capitalize(mainChannel.request('states:getNavbarLabel') || ''));
    this.$('.explorer-navbar__sub-label').text(capitalize(mainChannel.request('states:getNavbarSubLabel')));
  }

  protected updateActionMenu(): void {
    const context = mainChannel.request('states:getCurrentContext');
    this.actionMenu?.destroy();
    const place = document.createElement('div');
    this.$('.explorer-navbar__menu').empty().append(place);
    this.actionMenu = context && buildStateActionMenu(context.type, context.data as AnyModel);
    this.actionMenu?.mount(place);
  }

  updateIconActionButton(): void {
    const context = mainChannel.request('states:getCurrentContext');
    // It follows its model by itself, and is held while that is saved: another one could be pressed meanwhile.
    if (context === this.iconContext && this.getChildView('iconActionButtonRegion')) return;
    this.iconContext = context;
    const button = context && buildStateIconAction(context.type, context.data);
    if (button) this.showChildView('iconActionButtonRegion', button);
    else this.getRegion('iconActionButtonRegion').empty();
  }
}
