/*
 * Draws the right part of the band at the top of the classic pages and stores which account an
 * administrator has chosen. The choice lives in the user's classic preferences, where
 * accountSelector finds it the next time the band is drawn. The band can be fetched alone, without
 * the page around it.
 */
import type { ClassicModule } from '../../core/classic-module';
import { asText } from '../../core/form';
import { html } from '../../core/html';
import { spoken, words } from '../../core/words';
import type { User } from '../../data/types';
import { refuse } from '../pieces/answers';
import { onCommand, options } from '../pieces/form';
import { button } from '../pieces/page';

/**
 * The keys are what the selector sends and what the preferences hold, so a changed key orphans
 * choices already stored.
 */
export const ACCOUNTS: Record<string, string> = { 1: 'Europe', 2: 'Americas' };

const TEXTS = {
  portal: words('Portal', 'Portail'),
  account: words('Account', 'Compte'),
  logout: words('Sign out', 'Se déconnecter'),
};

function accountSelector(user: User) {
  // Whoever hasn't chosen yet is shown the first account. Nothing is stored by that.
  const chosen = asText(user.preferences.classic?.account) || '1';
  const name = TEXTS.account[spoken(user.lang)];
  return html`<button
      type="button"
      id="account_name"
      class="mdc-button"
      title="${name}"
      onclick="return Qiv.toggleDisplayAccountSelector()"
    >
      ${ACCOUNTS[chosen]}
    </button>
    <select
      id="account_selector"
      class="form-control"
      style="display: none"
      aria-label="${name}"
      ${onCommand("Qiv.setCurrentAccount('#account_selector')", chosen)}
    >
      ${options(ACCOUNTS, chosen)}
    </select>`;
}

/** The right part of the page's band. */
export function adminBar(user: User) {
  const language = spoken(user.lang);
  // The selector is for administrators, the same condition that set_account demands.
  return html`${user.role === 'admin' && accountSelector(user)}
    <button type="button" class="mdc-button" onclick="Qiv.switchToFrontEnd()">
      <i class="icon-home" aria-hidden="true"></i
      ><span class="qivBandeau__label">${TEXTS.portal[language]}</span>
    </button>
    <button type="button" class="mdc-button" onclick="Qiv.showPreferences()">
      <span class="zelk-avatar"
        ><img class="zelk-avatar__content" src="/data.php?qiv_id=${user.avatar}" alt=""
      /></span>
      <span class="qivBandeau__name">${user.name}</span>
    </button>
    ${button({ label: TEXTS.logout[language], icon: 'logout-1', look: 'icon', onclick: 'Qiv.logout()' })}`;
}

export default {
  reload_head_admin_bar: ({ user }) => ({ html: adminBar(user) }),

  set_account(call) {
    call.need('admin');
    const account = call.asked.text('account_id');
    // Looks at own keys only; with a plain lookup, a name that every object inherits, such as
    // "toString", would pass as an account.
    if (!Object.hasOwn(ACCOUNTS, account))
      return refuse(call, words('There is no such account.', 'Ce compte n’existe pas.'));
    // The other classic preferences, such as navigation and skills, are spread first and so
    // survive. If there are none yet, the spread of undefined adds nothing.
    call.user.preferences.classic = { ...call.user.preferences.classic, account };
    return {};
  },
} satisfies ClassicModule;
