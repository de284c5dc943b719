import { MobileHelperService } from '@/lib/mobile-services/mobile-helper-service';
import {
  MobilePersistenceService as storage,
  type Account,
} from '@/lib/mobile-services/mobile-persistence-service';
import { MobileInternetService } from '../internet-service';
import { LoginSettings } from '../login-settings';
import { I18nService } from '../i18n-service';
import type { MobileLoginService } from '../login-service';
import { request, RequestFailure } from '../requests';
import { mayDrop } from '../unsaved';
import { KEY_ACTIVATION, Page } from './page';

/** What the platform answers to a good key. */
export interface Validation {
  userId?: Account['id'];
  userName?: string;
  token?: string;
  userHash?: string;
  qivTitle?: string;
  tokenSeconds?: number;
}

/** Pairs the phone by the key that the user made in his preferences. */
export class KeyActivationPage extends Page {
  readonly id = KEY_ACTIVATION;
  private readonly inputs = [...this.element.querySelectorAll<HTMLInputElement>('.js-key')];

  constructor(
    service: MobileLoginService,
    private user?: Account,
  ) {
    super(service);
  }

  getUser(): Account | undefined {
    return this.user;
  }

  setUser(account?: Account): void {
    this.user = account;
    this.setHeaderLabel();
  }

  async render(): Promise<void> {
    this.setHeaderLabel();
    this.clearFields();
    this.toggleErrorMessage(false);
    this.toggleValidButton();
    LoginSettings.displayLoginSettings(`#${this.id} .js-settings-anchor`);
    await this.toggleHeader();
  }

  addEventListeners(): void {
    for (const [index, input] of this.inputs.entries()) {
      // The keyboards of phones don't tell which key wrote a character.
      this.on(input, 'input', () => {
        this.toggleValidButton();
        if (input.value) this.moveTo(index + 1);
      });
      this.on(input, 'keyup', ({ key }) => key === 'Backspace' && index > 0 && this.moveTo(index - 1));
      this.on(input, 'focus', () => input.select());
    }
    this.on(this.find('.js-back'), 'click', () => this.goBack());
    this.onSubmit(() => {
      if (!MobileInternetService.isInternetConnectionAvailable()) return this.service.logError('no_internet');
      this.checkActivationKey().catch(() => {});
    });
  }

  goBack(): void {
    if (!this.find('.js-header').hidden) void this.leave();
  }

  clearFields(): void {
    for (const input of this.inputs) input.value = '';
  }

  setHeaderLabel(): void {
    this.find('.js-header-label').textContent = this.user?.name ?? I18nService.tr('add_user');
  }

  /** Without an account there is no page to go back to. */
  async toggleHeader(): Promise<void> {
    const accounts = await storage.getUsers().catch(() => undefined);
    this.find('.js-header').hidden = accounts !== undefined && Object.keys(accounts).length === 0;
  }

  toggleValidButton(state = this.getActivationKey().length === this.getActivationKeyLength()): void {
    this.find<HTMLButtonElement>('.js-submit').disabled = !state;
  }

  toggleErrorMessage(show: boolean): void {
    if (show) this.service.logError('certificate_error_message');
    else this.service.toggleErrorMessage(false, this.id);
    for (const input of this.inputs) input.setAttribute('aria-invalid', String(show));
  }

  getActivationKeyLength(): number {
    return this.inputs.length;
  }

  getActivationKey(): string {
    return this.inputs.map(({ value }) => value).join('');
  }

  async checkActivationKey(): Promise<Account> {
    this.toggleValidButton(false);
    try {
      const { account, answer } = await this.sendKey();
      this.service.goToKeyActivationSuccess(account, answer);
      return account;
    } catch (error) {
      // Whoever doesn't answer as the platform does has said nothing about the key, nor has a platform in trouble.
      const isElsewhere =
        error instanceof RequestFailure ? [0, 404].includes(error.status) : error instanceof SyntaxError;
      const isInTrouble = error instanceof RequestFailure && error.status >= 500;
      this.toggleErrorMessage(!isElsewhere && !isInTrouble);
      if (isElsewhere) this.service.logError('bad_url');
      if (isInTrouble) this.service.logError('app_launch_fail', [error.status, error.statusText]);
      throw error;
    } finally {
      this.toggleValidButton();
    }
  }

  registerUser({ userId, userName, token, userHash, qivTitle }: Validation): Promise<Account> {
    return storage.saveUser(userId, userName, token, userHash, qivTitle);
  }

  /** A key that was changed meanwhile would be sent a second time. */
  private async sendKey(): Promise<{ account: Account; answer: Validation }> {
    const { joinPaths, getDeviceInfo } = MobileHelperService;
    const query = new URLSearchParams({ key: this.getActivationKey(), device: getDeviceInfo() });
    const url = joinPaths(storage.getServerUrl(), `/rest/user_auth/activation_key/validate?${query}`);
    this.service.toggleOverlay(true);
    try {
      const answer = (await (await request(url)).json()) as Validation;
      return { account: await this.registerUser(answer), answer };
    } finally {
      this.service.toggleOverlay(false);
    }
  }

  private async leave(): Promise<void> {
    if (await mayDrop(this.getActivationKey() !== '')) this.service.goToUserSelection();
  }

  /** After the last character comes the button. */
  private moveTo(index: number): void {
    (this.inputs[index] ?? this.find('.js-submit')).focus();
  }
}
