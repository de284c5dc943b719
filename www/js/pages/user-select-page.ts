import { MobileHelperService } from '@/lib/mobile-services/mobile-helper-service';
import {
  MobilePersistenceService as storage,
  toAccountMap,
  type Account,
} from '@/lib/mobile-services/mobile-persistence-service';
import { nativeAlert, phoneBridge } from '@/lib/phone-bridge';
import { find, fromTemplate } from '../dom';
import { I18nService } from '../i18n-service';
import { request } from '../requests';
import { Page, USER_SELECT } from './page';

const { tr } = I18nService;

/** Lists the paired accounts: one signs in, or is removed. */
export class UserSelectPage extends Page {
  readonly id = USER_SELECT;

  async render(): Promise<void> {
    await this.displayUsers();
    this.find('.js-version').textContent = `v${await phoneBridge().getVersionNumber()}`;
  }

  addEventListeners(): void {
    this.on(this.find('.js-add'), 'click', () => this.service.goToKeyActivation());
    this.on(document.body, 'click', ({ target }) => this.toggleMenu(target));
    this.on(document.body, 'keydown', ({ key }) => key === 'Escape' && this.goBack());
  }

  /** The menu of an account closes. */
  goBack(): void {
    this.toggleMenu(null);
  }

  /** The account that was paired last stands first. */
  async displayUsers(): Promise<void> {
    const accounts = Object.values(toAccountMap(await storage.getUsers().catch(() => ({}))));
    for (const row of this.element.querySelectorAll('.js-account')) row.remove();
    for (const account of accounts) this.find('.js-accounts').prepend(this.createRow(account));
  }

  private createRow(account: Account): HTMLElement {
    const row = fromTemplate('account_row');
    I18nService.replaceStrings(row);
    row.dataset.key = account.key;
    find('.js-name', row).textContent = account.name;
    find('.js-platform', row).textContent = account.qivTitle;
    find('.js-menu', row).ariaLabel = tr('account_menu', account.name);
    this.on(find('.js-open', row), 'click', () => this.signIn(account));
    this.on(find('.js-remove', row), 'click', () => this.remove(account));
    return row;
  }

  /** Opens the menu whose button was pressed, and closes any other. */
  private toggleMenu(pressed: EventTarget | null): void {
    for (const button of this.element.querySelectorAll('.js-menu')) {
      const isPressed = pressed instanceof Node && button.contains(pressed);
      button.setAttribute('aria-expanded', String(isPressed && button.ariaExpanded !== 'true'));
    }
  }

  private signIn(account: Account): Promise<void> {
    return this.service.handleLogin(account, undefined, (failure) => {
      // Its token has expired or was revoked.
      if (failure?.status === 401) this.service.goToKeyActivation(account);
    });
  }

  private async remove(account: Account): Promise<void> {
    const chosen = await phoneBridge().showDialog({
      title: tr('remove_account_confirm_title'),
      message: tr('remove_account_confirm'),
      buttons: [tr('remove_account_confirm_button_cancel'), tr('remove_account_confirm_button_confirm')],
    });
    if (chosen !== 1) return;
    // The account goes whatever the platform says: its token may be revoked already.
    await this.service.handleLogin(account, () => this.revokeToken(account));
    await storage.removeUser(account.key).catch(() => nativeAlert(tr('error_occurred')));
    await this.displayUsers();
    this.service.toggleOverlay(false);
  }

  private async revokeToken({ id, serverUrl }: Account): Promise<void> {
    const path = `/rest/user_auth/token/revoke/?userId=${encodeURIComponent(id)}`;
    const url = MobileHelperService.joinPaths(serverUrl || storage.getServerUrl(), path);
    await request(url, { method: 'POST' }).catch(console.warn);
  }
}
