import { addHttpIfneeded } from '@/lib/helpers-urls';
import {
  MobilePersistenceService as storage,
  type AuthType,
} from '@/lib/mobile-services/mobile-persistence-service';
import { find, fromTemplate } from './dom';
import { I18nService, type TextKey } from './i18n-service';
import { mayDrop } from './unsaved';

declare global {
  interface Window {
    /** Which way of signing in the app was built for. */
    mobileOptions?: { login: boolean };
  }
}

const AUTH_LABELS: Record<AuthType, TextKey> = {
  select_Login: 'param_log',
  select_LoginPass: 'param_log_pass',
  none: 'param_none',
};

/** The dialog in which the user names his server and, with a password, chooses what the phone remembers. */
class MobileLoginSettings {
  private readonly dialog = find<HTMLDialogElement>('#login_settings');
  private readonly address = find<HTMLInputElement>('#server_url');
  private readonly apiKey = find<HTMLInputElement>('#api_key');

  constructor() {
    const { dialog } = this;
    for (const part of dialog.querySelectorAll<HTMLElement>('.js-login-mode')) {
      part.hidden = !window.mobileOptions?.login;
    }
    find('.js-close', dialog).addEventListener('click', () => this.close());
    // The form fills the box: the dialog itself is hit on its backdrop alone.
    dialog.addEventListener('click', ({ target }) => target === dialog && this.close());
    dialog.addEventListener('cancel', (event) => {
      event.preventDefault();
      this.close();
    });
    dialog.addEventListener('submit', () => this.save());
    for (const type of Object.keys(AUTH_LABELS) as AuthType[]) {
      find(`#${type}`).addEventListener('click', () =>
        storage.registerAuthType(type).then(() => this.updateAuthType()),
      );
    }
  }

  /** Gives a page the button that opens the dialog over its content. */
  displayLoginSettings(anchorSelector: string): void {
    const anchor = find(anchorSelector);
    if (anchor.querySelector('.js-settings')) return;
    anchor.appendChild(fromTemplate('settings_button')).addEventListener('click', () => this.open());
    I18nService.replaceStrings(anchor);
  }

  updateAuthType(): void {
    const type = storage.getAuthType() || 'none';
    find<HTMLInputElement>(`#${type}`).checked = true;
    find('.js-auth-type', this.dialog).textContent = I18nService.t(AUTH_LABELS[type]);
  }

  /** Answers whether it was open. It stays when the user doesn't want to lose what he has typed. */
  close(): boolean {
    const wasOpen = this.dialog.open;
    if (wasOpen) void this.leave();
    return wasOpen;
  }

  private async leave(): Promise<void> {
    const isTyped =
      this.address.value !== storage.getServerUrl() || this.apiKey.value !== storage.getAuthApikey();
    if (await mayDrop(isTyped)) this.dialog.close();
  }

  private open(): void {
    find('.js-address', this.dialog).textContent = this.address.value = storage.getServerUrl();
    this.apiKey.value = storage.getAuthApikey();
    this.updateAuthType();
    this.dialog.showModal();
  }

  /** An empty field leaves what is stored. */
  private async save(): Promise<void> {
    const [address, key] = [this.address.value.trim(), this.apiKey.value.trim()];
    await Promise.allSettled([
      address ? storage.saveServerUrl(addHttpIfneeded(address)) : undefined,
      key ? storage.saveAuthApikey(key) : undefined,
    ]);
    I18nService.replaceStrings();
  }
}

export const LoginSettings = new MobileLoginSettings();
