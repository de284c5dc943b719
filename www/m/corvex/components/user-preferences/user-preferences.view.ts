/*
 * Draws the settings menu and loads the chosen page into the region beside it. The first entry
 * comes from the `action` option, later ones from clicks that pass the input guard; both go
 * through `open`, which notes the choice and calls the method named after the entry. Those methods
 * end in `selectItem`, which loads the page's code and shows it if the choice still stands. The
 * API keys are fetched before their page and are written into the options that the pages receive.
 */
import { getConfig } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy, type Lazy } from '@/lib/lazy';
import { restUrl, View, type AnyView } from '@/lib/mvc';
import InputGuard from '@/ui/core/input-guard';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type { PreferencesOptions, PreferencesPage } from './preferences-page.view';
import { ask } from '@/lib/server';

const MENU = [
  { key: 'editProfile', icon: 'user', label: 'main:user-preferences.menu-profile' },
  { key: 'editNotifications', icon: 'bell', label: 'main:user-preferences.menu-notifications' },
  { key: 'declareMyMobile', icon: 'mobile', label: 'main:user-preferences.menu-declareMyMobile' },
  { key: 'profileAPIKeys', icon: 'key', label: 'main:user-preferences.menu-api-keys' },
] as const;

type MenuKey = (typeof MENU)[number]['key'];

/**
 * The imports run when a page is first chosen, so opening the settings doesn't load all four.
 */
const PAGES: Record<MenuKey, Lazy<new (options: PreferencesOptions) => AnyView>> = {
  editProfile: lazy(() => import('./profile/user-profile.view')),
  editNotifications: lazy(() => import('./notifications/user-notifications.view')),
  declareMyMobile: lazy(() => import('./mobile/user-mobile.view')),
  profileAPIKeys: lazy(() => import('./api-keys/api-keys.view')),
};

/** The platform answers these for the signed-in user alone. */
const OWN_PAGES: MenuKey[] = ['editNotifications', 'profileAPIKeys'];

const FIRST_ENTRIES: Record<PreferencesPage, MenuKey> = {
  profile: 'editProfile',
  notifications: 'editNotifications',
  mobile: 'declareMyMobile',
  apiKeys: 'profileAPIKeys',
};

/** The user's own settings: a menu of pages and, beside it, the chosen one. A phone shows one page alone. */
export default class UserPreferencesView extends View<PreferencesOptions> {
  /** The entry that was chosen last, whose page may still be on its way. */
  declare private chosen?: MenuKey;
  /**
   * Holds the running or finished fetch, so that repeated clicks share one request. It is cleared
   * after a failure.
   */
  declare private keys?: Promise<true>;
  declare private guard: InputGuard;

  initialize() {
    this.guard = this.own(new InputGuard(this.el));
  }

  className() {
    return 'user-preferences';
  }

  regions() {
    return { page: '.user-preferences__page' };
  }

  events() {
    return { 'click [data-page]': 'onClickEntry' };
  }

  template() {
    // The phone entry depends on the platform's setting alone. The others are shown for the user's
    // own settings, but with a `userId` those in `OWN_PAGES` drop out, which leaves the profile.
    const entries = MENU.filter(({ key }) =>
      key === 'declareMyMobile'
        ? getConfig('global.mobileEnabled')
        : !this.options.userId || !OWN_PAGES.includes(key),
    );
    return html`<nav
        class="user-preferences__menu phone-hide"
        aria-label="${t('main:user-preferences.dialog-title')}"
      >
        ${entries.map(
          ({ key, icon, label }) =>
            html`<button class="mdc-list-item" type="button" data-page="${key}">
              <i class="icon icon-${icon}" aria-hidden="true"></i>${t(label)}
            </button>`,
        )}
      </nav>
      <div class="user-preferences__page"></div>`;
  }

  onRender() {
    // The last fallback covers an `action` that isn't in the map, which the types can't rule out
    // at run time.
    this.open(FIRST_ENTRIES[this.options.action ?? 'profile'] ?? 'editProfile');
  }

  onClickEntry(event: MouseEvent): void {
    const { page } = (event.currentTarget as HTMLElement).dataset;
    // The switch happens inside the callback, so input on the current page can hold it back; until
    // then both page and `chosen` stay as they are.
    this.guard.leave(() => {
      this.guard.noteSave();
      this.open(page as MenuKey);
    });
  }

  _editProfile(): Promise<void> {
    return this.selectItem('editProfile');
  }

  _editNotifications(): Promise<void> {
    return this.selectItem('editNotifications');
  }

  _declareMyMobile(): Promise<void> {
    return this.selectItem('declareMyMobile');
  }

  async _profileAPIKeys(): Promise<void> {
    const fetching = () => (this.keys ??= this.fetchKeys());
    const areKnown = await SnackBarModule().attempt(fetching, t('main:profile-api-keys.load-failed'));
    // A failed fetch is forgotten so that the next click asks again, and the page that was there
    // remains.
    if (!areKnown) this.keys = undefined;
    else if (this.chosen === 'profileAPIKeys') await this.selectItem('profileAPIKeys');
  }

  /** Shows a page, unless the user has gone on to another one before it was loaded. */
  async selectItem(menuKey: MenuKey): Promise<void> {
    // Set before the import is awaited. If `editNotifications` is still loading when
    // `declareMyMobile` is chosen, the first call finds another key here afterwards and stops
    // without showing its page.
    this.chosen = menuKey;
    const Page = await PAGES[menuKey]();
    if (this.isDestroyed() || this.chosen !== menuKey) return;
    for (const entry of this.el.querySelectorAll<HTMLElement>('[data-page]')) {
      const isActive = entry.dataset.page === menuKey;
      entry.classList.toggle('mdc-list-item--selected', isActive);
      entry.ariaCurrent = isActive ? 'page' : null;
    }
    // Each page gets this same options object, so keys that were fetched earlier are in it.
    this.showChildView('page', new Page(this.options));
  }

  private open(key: MenuKey): void {
    // `_profileAPIKeys` compares this after its fetch and before `selectItem` runs, so it has to
    // be set here already.
    this.chosen = key;
    // The names are built from the menu keys: `editProfile` calls `_editProfile`. A new entry
    // needs a method of that form.
    this[`_${key}`]().catch(console.error);
  }

  private async fetchKeys(): Promise<true> {
    const { options } = this;
    // One key passed in by the caller is enough to skip the request.
    if (options.apiKey || options.apiKeyMobile) return true;
    const answer = await ask<PreferencesOptions>(restUrl('/users/api_keys'));
    Object.assign(options, { apiKey: answer.apiKey, apiKeyMobile: answer.apiKeyMobile });
    return true;
  }
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'global.mobileEnabled': boolean;
  }
}
