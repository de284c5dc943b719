/*
 * Asks the user store how the pairing of a phone stands and shows the matching parts: the button
 * for a new key, the key with its countdown, or the paired phone with its revoke button. Answers
 * that change the page go through `refreshStatus`, which keeps the latest one in `pairing` and
 * sets the visible parts from it. Two intervals run beside that: one redraws the countdown each
 * second, the other polls until a phone has used the key. Both are cleared before they are started
 * anew and when the view is destroyed.
 */
import '@/corvex/stores/user-auth.store';
import type { Pairing } from '@/corvex/stores/user-auth.store';
import { duration } from '@/lib/helpers/duration';
import { html, htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import { isPhoneApp } from '@/lib/phone-bridge';
import { mainChannel } from '@/message-channels';
import confirmed from '@/ui/Dialog/confirmed';
import { sendFrom } from '@/ui/core/dialog-life';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import PreferencesPageView from '@/corvex/components/user-preferences/preferences-page.view';
import { tellSignedOut } from '@/lib/quietly';
import { reasonOf } from '@/lib/server';
import type { StoreRequest } from '@/corvex/stores/store';

const POLL_INTERVAL = 3000;
const HOUR = 3600;
const DAY = 24 * HOUR;

/**
 * Shared by generating and revoking. When `tellSignedOut` returns true no second message is shown;
 * otherwise the reason in the response is told, or a general text if there is none.
 */
const reportFailure: StoreRequest['error'] = (_model, response) => {
  if (!tellSignedOut(response))
    SnackBarModule().error(reasonOf(response) || t('main:user-mobile.request-failed'));
};

/** Pairs a phone with the account by a key that the user types there, and ends the pairing. */
export default class UserMobileView extends PreferencesPageView {
  declare private pairing?: Pairing;
  /** When the shown key expires, in milliseconds. */
  declare private keyEnd: number;
  declare private keyTimer?: number;
  declare private statusTimer?: number;

  events() {
    return {
      ...super.events(),
      'click .js-generate': '_onGenerateKey',
      'click .js-retry': 'checkStatus',
      'click .js-revoke': '_onClickRevoke',
    };
  }

  title() {
    return t('main:user-mobile.dialog-title');
  }

  content() {
    return html`<p class="js-invitation">${t('main:user-mobile.dialog-main-text')}</p>
      <p class="preferences-page__note js-failed hidden" role="alert">
        ${t('main:user-mobile.status-failed')}
        <button class="btn btn-flat js-retry" type="button">${t('main:user-mobile.retry')}</button>
      </p>
      <div class="phone-key js-key hidden">
        <output class="phone-key__text js-key-text"></output>
        <p class="js-key-time"></p>
      </div>
      <button class="btn btn-raised btn-primary phone-key__generate js-generate hidden" type="button">
        ${t('main:user-mobile.generate-key-button')}
      </button>
      <div class="preferences-page__note paired-phone js-token hidden" role="status">
        <p>${t('main:user-mobile.token-certificate-text')}</p>
        <p class="paired-phone__state js-token-state"></p>
        <p class="js-token-device"></p>
        <p class="js-token-time"></p>
        <button class="btn btn-raised btn-danger js-revoke" type="button">
          ${t('main:user-mobile.token-certificate-cancel')}
        </button>
      </div>`;
  }

  onRender() {
    this.checkStatus();
  }

  onBeforeDestroy() {
    this._deleteTimers();
  }

  checkStatus(): void {
    this.$('.js-failed').addClass('hidden');
    void mainChannel.request('store:userAuth:getStatus', {
      ...this.request(),
      success: (pairing) => this.refreshStatus(pairing),
      error: (_model, _response, event) => {
        // This failure is told in the page itself, beside a retry button, in place of the event's
        // default. The polling in `checkStatusUpdate` has no such handler, so a failed poll
        // doesn't bring the note up.
        event.preventDefault();
        this.$('.js-failed').removeClass('hidden');
      },
    });
  }

  /** Asks whether a phone has used the key. */
  checkStatusUpdate(): void {
    void mainChannel.request('store:userAuth:getStatus', {
      ...this.request(),
      success: (pairing) => {
        // An answer that still says `key` is dropped. Taking it would draw the key part again, and
        // since such an answer may lack the key, the text the user is copying would turn into
        // asterisks.
        if (pairing.status === 'token') this.refreshStatus(pairing);
      },
    });
  }

  refreshStatus(pairing: Pairing): void {
    const { status, keySeconds = 0 } = pairing;
    // Stored before the toggles below, because they read the key, the seconds and the device from
    // `this.pairing` and not from an argument.
    this.pairing = pairing;
    this.toggleGenerateKeyButton(status !== 'token');
    this.toggleKeyAndExpirationTime(status === 'key' && keySeconds > 0);
    this.toggleTokenAndState(status === 'token');
    // Clearing comes first in every case, so a second `key` answer replaces the poll instead of
    // adding one, and a `token` answer ends it.
    this._deleteCheckStatusTimer();
    if (status === 'key')
      this.statusTimer = window.setInterval(() => this.checkStatusUpdate(), POLL_INTERVAL);
  }

  toggleGenerateKeyButton(show: boolean): void {
    this.$('.js-generate, .js-invitation').toggleClass('hidden', !show);
  }

  toggleKeyAndExpirationTime(show: boolean): void {
    // The old countdown stops even when the part is only hidden; otherwise it would go on writing
    // into a hidden line.
    this._deleteKeyTimer();
    this.$('.js-key').toggleClass('hidden', !show);
    if (!show) return;
    const { key, keySeconds = 0 } = this.pairing!;
    // The server tells a key only once.
    this.$('.js-key-text').text(key ?? '* * * * *');
    // A fixed end is kept instead of a counter: with `keySeconds` 90 it lies 90,000 ms from now,
    // and each tick works out what is left.
    this.keyEnd = Date.now() + keySeconds * 1000;
    // The first call fills the line at once; the interval alone would leave it empty or outdated
    // for a second.
    this._onKeyTimer();
    this.keyTimer = window.setInterval(() => this._onKeyTimer(), 1000);
  }

  toggleTokenAndState(show: boolean): void {
    this.$('.js-token').toggleClass('hidden', !show);
    if (!show) return;
    const { tokenSeconds = 0, device } = this.pairing!;
    const isValid = tokenSeconds > 0;
    // For an expired token this is `false`, so the time line below is emptied. The part stays
    // visible, with its revoke button, and the state line gets the `ko` text.
    const time = isValid && this._getExpirationtime(tokenSeconds);
    this.$('.js-token-state')
      .text(t(`main:user-mobile.token-certificate-status-${isValid ? 'ok' : 'ko'}`))
      .toggleClass('paired-phone__state--expired', !isValid);
    this.$('.js-token-device').text(device ? t('main:user-mobile.token-certificate-device', { device }) : '');
    this.$('.js-token-time').text(time ? t('main:user-mobile.token-certificate-expiration', { time }) : '');
  }

  /**
   * Under an hour it gives minutes and seconds, under a day hours too, and from a day on a rounded
   * phrase: 600 becomes `10:00`, 3725 becomes `1:02:05`, and 86400 goes to `humanize`.
   */
  _getExpirationtime(seconds: number): string {
    const left = duration(seconds * 1000);
    if (seconds >= DAY) return left.humanize();
    return left.format(seconds >= HOUR ? 'H:mm:ss' : 'mm:ss');
  }

  _onKeyTimer(): void {
    // Browsers slow the timers of hidden pages down, so the steps can't be counted.
    const seconds = Math.round((this.keyEnd - Date.now()) / 1000);
    // At zero or below, the line says that the key has run out. The interval itself goes on until
    // the next `refreshStatus` or the end of the view.
    const line =
      seconds > 0
        ? htmlText('main:user-mobile.key-expiration-text', { time: this._getExpirationtime(seconds) })
        : html`${t('main:user-mobile.key-expiration-text-timeout')}`;
    this.$('.js-key-time').html(line.text);
  }

  _onGenerateKey(): void {
    const generating = mainChannel.request('store:userAuth:generateKey', {
      ...this.request(),
      // The status is set here, after the spread, so that `refreshStatus` shows the key and starts
      // polling whatever status the answer carries.
      success: (generated) => this.refreshStatus({ ...generated, status: 'key' }),
      error: reportFailure,
    });
    this.waitFor(generating);
  }

  async _onClickRevoke(): Promise<void> {
    const text = (name: string) => t(`main:user-mobile.revoke-dialog-${name}`);
    const question = { title: text('title'), message: text('text'), confirmLabel: text('button') };
    if (await confirmed(question)) this._onRevokeToken();
  }

  _onRevokeToken(): void {
    const revoking = mainChannel.request('store:userAuth:revokeToken', {
      userId: this.options.userId,
      success: (pairing) => {
        // Only the redraw needs a living view. The logout inside the phone app and the message
        // follow even if the page was closed while the request ran.
        if (!this.isDestroyed()) this.refreshStatus(pairing);
        if (isPhoneApp()) mainChannel.request('controller:doLogout');
        SnackBarModule().success(t('main:user-mobile.revoke-dialog-success'));
      },
      error: reportFailure,
    });
    this.waitFor(revoking);
  }

  _deleteTimers(): void {
    this._deleteKeyTimer();
    this._deleteCheckStatusTimer();
  }

  _deleteKeyTimer(): void {
    // Clearing an undefined or already cleared id does nothing, so this may be called before any
    // countdown has started.
    window.clearInterval(this.keyTimer);
  }

  _deleteCheckStatusTimer(): void {
    window.clearInterval(this.statusTimer);
  }

  /** A second press would ask for another key, and only one of them is valid. */
  private waitFor(request: PromiseLike<unknown>): void {
    // The requests passed in report their failures through `reportFailure`; the empty `catch` just
    // keeps the rejection from surfacing as unhandled.
    sendFrom(request, this.el).catch(() => {});
  }

  private request() {
    return { userId: this.options.userId, context: this };
  }
}
