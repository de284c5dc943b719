import { MobileHelperService } from '@/lib/mobile-services/mobile-helper-service';
import {
  MobilePersistenceService as storage,
  toAccountMap,
  type Account,
  type Accounts,
  type StoredAccounts,
} from '@/lib/mobile-services/mobile-persistence-service';
import { MobileSharingService } from '@/lib/mobile-services/mobile-sharing-service';
import { nativeAlert, replacePageAlert } from '@/lib/phone-bridge';
import { LoginSettings } from './login-settings';
import { find } from './dom';
import { I18nService, type TextKey } from './i18n-service';
import { KeyActivationPage, type Validation } from './pages/key-activation-page';
import { KeyActivationSuccessPage } from './pages/key-activation-success-page';
import { LoginPage } from './pages/login-page';
import {
  KEY_ACTIVATION,
  KEY_ACTIVATION_SUCCESS,
  LOGIN,
  OVERLAY,
  PAGES,
  USER_SELECT,
  type Page,
} from './pages/page';
import { UserSelectPage } from './pages/user-select-page';
import { postForm, RequestFailure } from './requests';

/** A login with its password, or a paired account. */
type Credentials = Partial<Account> & { login?: string; password?: string };

interface LoginAnswer {
  version?: string;
  korvaneBaseUrl?: string;
  session_token?: string;
}

/** Who comes back from signing out chooses for himself who signs in next. */
const hasSignedOut = () => Boolean(MobileHelperService.getUrlParam('logout'));

function identify({ login, password = '', token }: Credentials): Record<string, string> | undefined {
  if (login) return { login, passwd: password };
  return token ? { token } : undefined;
}

/** Signs in, and leads from page to page until somebody is. */
class MobileLoginService {
  /** The only version of the platform that this app works with. */
  readonly currentVersion = '9.3.2';
  private page?: Page;

  get displayedPage(): string | undefined {
    return this.page?.id;
  }

  async initialize(onReady: () => unknown): Promise<void> {
    replacePageAlert();
    await storage.checkSecurityStorage();
    const { serverUrl, apiKey } = window.mobileParams ?? {};
    await Promise.allSettled([
      serverUrl && !storage.getServerUrl() ? storage.saveServerUrl(serverUrl) : undefined,
      apiKey && !storage.getAuthApikey() ? storage.saveAuthApikey(apiKey) : undefined,
      // The next user may have no news feed.
      hasSignedOut() ? storage.saveModuleName('') : undefined,
    ]);
    I18nService.replaceStrings();
    await onReady();
  }

  async authenticationByLogin(): Promise<void> {
    const [login, password] = await Promise.all([storage.getLogin(), storage.getPassword()]).catch(() => []);
    // A login that is remembered without its password would be refused at every start.
    const isIncomplete = !password && storage.getAuthType() !== 'select_LoginPass';
    if (!login || isIncomplete || hasSignedOut()) this.goToLogin();
    else await this.handleLogin({ login, password }, undefined, () => this.goToLogin());
  }

  async authenticationByToken(): Promise<void> {
    let accounts: Account[];
    try {
      accounts = Object.values(this.convertOldUserList(await storage.getUsers()));
    } catch {
      this.goToKeyActivation();
      return this.logError('storage_error');
    }
    if (!accounts[0]) this.goToKeyActivation();
    else if (accounts.length > 1 || hasSignedOut()) this.goToUserSelection();
    else await this.handleLogin(accounts[0], undefined, () => this.goToUserSelection());
  }

  convertOldUserList(stored: StoredAccounts): Accounts {
    const accounts = toAccountMap(stored);
    const isOld = Array.isArray(stored) || Object.values(stored).some(({ key }) => !key);
    if (isOld) storage.saveUsers(accounts).catch(() => {});
    return accounts;
  }

  /**
   * Without `onSuccess` the application opens. `onFail` runs once the user has been told. Who signs in for another purpose,
   * such as to remove the account, isn't told that he couldn't.
   */
  async handleLogin(
    credentials: Credentials,
    onSuccess?: (answer: LoginAnswer) => unknown,
    onFail?: (failure?: RequestFailure) => unknown,
  ): Promise<void> {
    const identity = identify(credentials);
    const server = credentials.serverUrl || storage.getServerUrl();
    const fail = async (showError: boolean, failure?: RequestFailure) => {
      this.onLoginFail(showError && !onSuccess);
      await onFail?.(failure);
    };
    if (!identity) return fail(true);

    this.toggleOverlay(true);
    let answer: LoginAnswer;
    try {
      const fields = { api_key: storage.getAuthApikey(), cordova: 'true', ...identity };
      const response = await postForm(MobileHelperService.joinPaths(server, '/rest/login'), fields);
      answer = ((await response.json()) as LoginAnswer | null) ?? {};
    } catch (error) {
      // What answers without JSON is no platform.
      const failure = error instanceof RequestFailure ? error : new RequestFailure(404, 'Not Found');
      if (failure.status === 401) this.logError('unknown_user');
      else if (failure.status === 404) this.logError('bad_url');
      else this.logError('app_launch_fail', [failure.status, failure.statusText]);
      return fail(true, failure);
    }
    if (!this.checkVersion(answer.version)) return fail(false);

    // The user is signed in whatever the phone fails to keep; it has told him.
    const { login, password = '', key } = credentials;
    await Promise.allSettled([
      storage.saveKorvaneServerAddr(server),
      answer.korvaneBaseUrl ? storage.saveKorvaneBaseUrl(answer.korvaneBaseUrl) : undefined,
      answer.session_token ? storage.saveSessionToken(answer.session_token) : undefined,
      login ? this.saveAuthIfNeeded(login, password) : undefined,
      key && !onSuccess ? this.noteAccount(key) : undefined,
    ]);
    if (onSuccess) await onSuccess(answer);
    else this.onLoginSuccess();
  }

  /**
   * What another account has shared, and its contributions have never opened, isn't for this one; nor is the application that
   * the other one was in.
   */
  private async noteAccount(key: string): Promise<void> {
    if (key !== storage.getCurrentUserKey())
      await Promise.all([storage.forgetShares(), storage.saveModuleName('')]);
    await storage.saveCurrentUserKey(key);
  }

  checkVersion(version?: string): boolean {
    const own = this.currentVersion;
    if (version === own) return true;
    let key: TextKey = 'version_not_compatible';
    if (version) {
      const isOutdated = MobileHelperService.versionCompare(own, version) < 0;
      key = isOutdated ? 'version_outdated' : 'version_not_compatible_server';
    }
    void nativeAlert(I18nService.tr(key, own, version ?? ''));
    return false;
  }

  async saveAuthIfNeeded(login: string, password: string): Promise<void> {
    const type = storage.getAuthType();
    if (type === 'select_LoginPass') await storage.saveAuthentication(login, password);
    else if (type === 'select_Login') await Promise.all([storage.saveLogin(login), storage.removePassword()]);
    else if (type) await storage.removeAuthentication();
  }

  /** The waiting sign stays until the launcher's takes its place. */
  onLoginSuccess(): void {
    // A share opens its own application.
    if (!MobileSharingService.checkLaunchAndroidIntent()) MobileHelperService.goToPhoneApp({ logged: true });
  }

  onLoginFail(showError: boolean): void {
    this.toggleOverlay(false);
    if (showError) void nativeAlert(I18nService.tr('login_error'));
  }

  // Pages

  /** Shows a text in the error line of the page, if it has one. */
  logError(key: TextKey, values: (string | number)[] = []): void {
    const line = document.getElementById(`error_message_${this.displayedPage}`);
    if (!line) return;
    line.textContent = I18nService.tr(key, ...values);
    line.hidden = !line.textContent;
  }

  toggleErrorMessage(show: boolean, pageId: string): void {
    find(`#error_message_${pageId}`).hidden = !show;
  }

  toggleDisplayedPage(pageId: string): void {
    for (const id of PAGES) find(`#${id}`).hidden = id !== pageId;
  }

  toggleOverlay(show: boolean): void {
    find(`#${OVERLAY}`).hidden = !show;
    find('#pages').inert = show;
  }

  goToLogin(): void {
    this.goTo(LOGIN, () => new LoginPage(this));
  }

  /** With an account, the page pairs that one again. */
  goToKeyActivation(account?: Account): void {
    this.goTo(KEY_ACTIVATION, () => new KeyActivationPage(this, account));
  }

  goToKeyActivationSuccess(account: Account, answer: Validation): void {
    this.goTo(KEY_ACTIVATION_SUCCESS, () => new KeyActivationSuccessPage(this, account, answer));
  }

  goToUserSelection(): void {
    this.goTo(USER_SELECT, () => new UserSelectPage(this));
  }

  /** The phone's back button. It waits as all buttons do: a key on its way can't be taken back. */
  goBack(): void {
    if (find('#pages').inert) return;
    if (!LoginSettings.close()) this.page?.goBack();
  }

  private goTo(id: string, create: () => Page): void {
    if (this.displayedPage === id) return;
    this.page?.destroy();
    this.page = create();
    this.toggleDisplayedPage(id);
    this.page.addEventListeners();
    void this.page.render();
  }
}

export type { MobileLoginService };
export const LoginService = new MobileLoginService();
