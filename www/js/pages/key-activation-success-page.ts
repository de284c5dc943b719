import type { Account } from '@/lib/mobile-services/mobile-persistence-service';
import type { MobileLoginService } from '../login-service';
import type { Validation } from './key-activation-page';
import { KEY_ACTIVATION_SUCCESS, Page } from './page';

const DAY = 86_400;

/** Tells that the phone is paired, and for how long. */
export class KeyActivationSuccessPage extends Page {
  readonly id = KEY_ACTIVATION_SUCCESS;

  constructor(
    service: MobileLoginService,
    private readonly account: Account,
    private readonly answer: Validation,
  ) {
    super(service);
  }

  render(): void {
    this.find('.js-days').textContent = String(this.getExpirationTime(this.answer.tokenSeconds ?? 0));
    this.find('.js-submit').focus();
  }

  addEventListeners(): void {
    this.on(this.find('.js-submit'), 'click', () =>
      this.service.handleLogin(this.account, undefined, () => this.goBack()),
    );
  }

  goBack(): void {
    this.service.goToUserSelection();
  }

  /** In whole days. */
  getExpirationTime(seconds: number): number {
    return Math.floor(seconds / DAY);
  }
}
