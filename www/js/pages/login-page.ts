import { MobilePersistenceService as storage } from '@/lib/mobile-services/mobile-persistence-service';
import { MobileInternetService } from '../internet-service';
import { LoginSettings } from '../login-settings';
import { LOGIN, Page } from './page';

/** Signs in with a login and a password. */
export class LoginPage extends Page {
  readonly id = LOGIN;
  private readonly login = this.find<HTMLInputElement>('#login');
  private readonly password = this.find<HTMLInputElement>('#passwd');

  async render(): Promise<void> {
    LoginSettings.displayLoginSettings(`#${this.id} .js-settings-anchor`);
    this.hideError();
    const type = storage.getAuthType();
    if (type === 'select_Login' || type === 'select_LoginPass') {
      this.login.value = await storage.getLogin().catch(() => '');
    }
    if (type === 'select_LoginPass') this.password.value = await storage.getPassword().catch(() => '');
  }

  addEventListeners(): void {
    this.onSubmit(() => this.signIn());
    this.on(this.find('.js-eye'), 'click', () => this.togglePassword());
    for (const field of [this.login, this.password]) {
      this.on(field, 'click', () => this.hideError());
      this.on(field, 'input', () => this.hideError());
    }
  }

  private async signIn(): Promise<void> {
    const credentials = { login: this.login.value.trim(), password: this.password.value };
    if (!MobileInternetService.isInternetConnectionAvailable()) this.service.logError('no_internet');
    else if (!credentials.login && !credentials.password) this.service.logError('fill_form');
    else await this.service.handleLogin(credentials);
  }

  private togglePassword(): void {
    const show = this.password.type === 'password';
    this.password.type = show ? 'text' : 'password';
    this.find('.js-eye').setAttribute('aria-pressed', String(show));
  }

  private hideError(): void {
    this.service.toggleErrorMessage(false, this.id);
  }
}
