/*
 * Draws the user at the top of the side menu and turns clicks there into messages that
 * `SidebarGeneric` and others act on. What is open is kept in the DOM alone, as classes and
 * `aria-expanded`, not in fields. A new name or avatar redraws the header, whereas a new language
 * loads its texts and then reloads the whole page.
 */
import { Consts } from '@/consts';
import type User from '@/corvex/models/user.model';
import { Events } from '@/events';
import { capitalizeName } from '@/lib/helpers/helpers-string';
import { displayAvatar } from '@/lib/helpers/helpers-templates';
import { html } from '@/lib/html';
import { i18next, t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';

interface SidebarHeaderOptions {
  displayEditProfileButton?: boolean;
}

/** Whose side menu it is. The name opens the menu of what concerns the user himself. */
export default class SidebarHeaderView extends View<SidebarHeaderOptions, User> {
  id() {
    return 'sidebar-header';
  }

  events() {
    return {
      'click .sidebar-header__avatar': 'onClickAvatar',
      'click .sidebar-header__name': 'onClickName',
      'click .sidebar-header-user-profile-btn': 'onClickProfileEdition',
    };
  }

  modelEvents() {
    return { 'change:name change:avatar': 'render', 'change:lang': 'onChangeLanguage' };
  }

  template() {
    const { model } = this;
    const name = model.get('name');
    return html`<div class="sidebar-header__brand-logo"></div>
      <button type="button" class="sidebar-header__avatar" aria-label="${t('main:menubar.editProfile')}">
        ${displayAvatar(name, model.get('avatar'), { force: true })}
      </button>
      <div class="sidebar-header__text">
        <strong>${t(`${APP_NAME}:global.app-name`)}</strong>
        <button type="button" class="sidebar-header__name" aria-expanded="false">
          ${capitalizeName(name)} <i class="icon-angle-down icon-animated" aria-hidden="true"></i>
        </button>
      </div>`;
  }

  /** The platform's own sheet may bring a logo. */
  onDomRefresh() {
    const logo = this.el.querySelector('.sidebar-header__brand-logo');
    if (!logo) return;
    // A background that no sheet sets computes to "none"; an empty string counts as no picture
    // too. Styles are computed for elements in the document, so this can't move to a hook that
    // runs before the view is attached.
    const hasPicture = !['', 'none'].includes(getComputedStyle(logo).backgroundImage);
    logo.classList.toggle('hidden', !hasPicture);
    this.el.classList.toggle('sidebar-header--withBrandLogo', hasPicture);
  }

  onClickAvatar() {
    // The menu is told to close before the profile is asked for; a test holds this order.
    ventChannel.trigger(Events.SIDEBAR_TOGGLE, false);
    ventChannel.trigger(Events.EDIT_PROFILE);
  }

  onClickName({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    // `toggle` answers whether the class is there afterwards, so the first click gives true and
    // `aria-expanded` becomes "true". The message carries no state: the side menu flips its
    // submenu by itself.
    const isOpen = currentTarget.querySelector('i')!.classList.toggle('icon-rotate-180-counterclock');
    currentTarget.ariaExpanded = String(isOpen);
    ventChannel.trigger(Events.SUBMENU_TOGGLE);
  }

  /** A header with that button shows by it what the user can edit. */
  onClickProfileEdition({
    currentTarget,
  }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    if (!this.options.displayEditProfileButton) return;
    // The class on the button is the state. The icon is forced to match it rather than flipped on
    // its own, and a button without an icon works as well.
    const isOpen = currentTarget.classList.toggle(Consts.PROFILE_EDIT_SIDEBAR_OPENED);
    currentTarget.querySelector('.icon')?.classList.toggle('icon-rotate-180-counterclock', isOpen);
    if (isOpen) ventChannel.trigger(Events.SHOW_PROFILE_EDITION, true);
    else ventChannel.trigger(Events.HIDE_PROFILE_EDITION, false);
  }

  onChangeLanguage() {
    // An event handler's promise is awaited by nobody, so a failure is logged here. If the user or
    // the texts can't be fetched, the page isn't reloaded.
    this.changeLanguage().catch(console.error);
  }

  private async changeLanguage(): Promise<void> {
    // Whoever is writing something is offered the reload by his profile.
    if (mainChannel.request('states:holdsInput')) return;
    const user = await mainChannel.request('store:user:getCurrent');
    // The reload has to wait for this, or it would cut off the change of language halfway.
    await i18next.changeLanguage(user.get('lang'));
    window.location.reload();
  }
}

/**
 * Adds this view's events to the shared payload types, so that senders and listeners of them are
 * checked by the compiler.
 */
declare module '@/events' {
  interface EventPayloads {
    /** Shows what concerns the user himself, or hides it. */
    [Events.SUBMENU_TOGGLE](): void;
    /**
     * The payload is the literal `true`, and its counterpart takes only `false`: each direction
     * has an event of its own.
     */
    [Events.SHOW_PROFILE_EDITION](isShown: true): void;
    [Events.HIDE_PROFILE_EDITION](isShown: false): void;
  }
}
