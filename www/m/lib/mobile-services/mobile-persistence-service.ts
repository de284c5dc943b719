import { nativeAlert, phoneBridge, type SecureStorage } from '@/lib/phone-bridge';

/** A user of a platform that this phone is paired with. */
export interface Account {
  name: string;
  token: string;
  id: string | number;
  key: string;
  /** The title of the platform. */
  qivTitle: string;
  /** Where it was paired, and so where it signs in. */
  serverUrl: string;
}

export type Accounts = Record<string, Account>;

/** Earlier versions of the app stored a list, and no keys. */
export type StoredAccounts = Accounts | Account[];

/** What a sign-in by password leaves on the phone. */
export type AuthType = 'select_Login' | 'select_LoginPass' | 'none';

const USER_LIST = 'USER_LIST';
const LOGIN = 'LOGIN';
const PASSWORD = 'PASSWORD';
const API_KEY = 'API_KEY';
const SESSION_TOKEN = 'SESSION_TOKEN';

let storage: SecureStorage | undefined;

/** Secrets that callers need at once: they lie in the secure storage, and here for the life of the page. */
const secrets = new Map<string, string>();

function secureStorage(): SecureStorage {
  if (!storage) throw new Error('The secure storage is not open');
  return storage;
}

function saveSecret(key: string, value: string): Promise<void> {
  secrets.set(key, value);
  return MobilePersistenceService.saveSecure(key, value);
}

const read = (name: string) => localStorage.getItem(`korvane.${name}`) ?? '';

/** Stored at once; the promise tells of a full storage. */
async function write(name: string, value: string): Promise<void> {
  if (value) localStorage.setItem(`korvane.${name}`, value);
  else localStorage.removeItem(`korvane.${name}`);
}

/** The accounts by their keys, whichever version stored them. */
export function toAccountMap(stored: StoredAccounts): Accounts {
  const entries = Array.isArray(stored)
    ? stored.map((account) => [String(account.id), account] as const)
    : Object.entries(stored);
  return Object.fromEntries(entries.map(([key, account]) => [key, { ...account, key: account.key || key }]));
}

const readOtherShares = () => JSON.parse(read('otherShares') || '[]') as string[];

const readAccounts = async (): Promise<Accounts> => toAccountMap(await MobilePersistenceService.getUsers());

/** Everything that the phone app remembers between its launches and hands from page to page. */
export const MobilePersistenceService = {
  // The secure storage

  async initialize(): Promise<void> {
    try {
      storage = await phoneBridge().openSecureStorage(window.mobileParams?.packageName ?? '');
      for (const key of [API_KEY, SESSION_TOKEN]) secrets.set(key, await this.getSecure(key));
    } catch (error) {
      console.error(`Secure storage: Initialization error: ${String(error)}`);
      throw error;
    }
    console.log('Secure storage successfully initialized.');
  },

  /** Goes on when the storage can't be opened too: the step that needs it tells the user. */
  async checkSecurityStorage(onReady?: () => void): Promise<void> {
    await this.initialize().catch(() => {});
    onReady?.();
  },

  async saveSecure(key: string, value: string): Promise<void> {
    try {
      await secureStorage().set(key, value);
    } catch (error) {
      console.error(`Failed to save ${key}`, error);
      await nativeAlert(`Failed to save ${key}.`);
      throw error;
    }
  },

  async getSecure(key: string): Promise<string> {
    return (await secureStorage().get(key)) ?? '';
  },

  // Paired accounts

  async getUsers(): Promise<StoredAccounts> {
    return JSON.parse((await this.getSecure(USER_LIST)) || '{}') as StoredAccounts;
  },

  saveUsers(accounts: Accounts): Promise<void> {
    return this.saveSecure(USER_LIST, JSON.stringify(accounts));
  },

  async getUser(key: string): Promise<Account> {
    const account = (await readAccounts())[key];
    if (!account) throw new Error(`There is no account "${key}"`);
    return account;
  },

  async saveUser(
    id: Account['id'] | undefined,
    name: string | undefined,
    token: string | undefined,
    hash: string | undefined,
    title: string | undefined,
  ): Promise<Account> {
    if (id == null || id === '' || !name || !token || !title) {
      // Without the token: a log is no place for it.
      console.error('Cannot save user, missing fields in', { id, name, title });
      throw new Error('The account is incomplete');
    }
    const key = hash || String(id);
    const account = { name, token, id, key, qivTitle: title, serverUrl: this.getServerUrl() };
    // An account that is paired again moves to the end.
    const { [key]: _earlier, ...others } = await readAccounts();
    await this.saveUsers({ ...others, [key]: account });
    return account;
  },

  async updateUser(account?: Account): Promise<Account> {
    if (!account?.key) {
      console.error('Cannot update user, missing user or its key', { name: account?.name });
      throw new Error('The account has no key');
    }
    await this.saveUsers({ ...(await readAccounts()), [account.key]: account });
    return account;
  },

  async removeUser(key: string): Promise<void> {
    const { [key]: _removed, ...others } = await readAccounts();
    await this.saveUsers(others);
  },

  // The remembered login

  getLogin(): Promise<string> {
    return this.getSecure(LOGIN);
  },

  getPassword(): Promise<string> {
    return this.getSecure(PASSWORD);
  },

  saveLogin(login: string): Promise<void> {
    return this.saveSecure(LOGIN, login);
  },

  async removePassword(): Promise<void> {
    await secureStorage().remove(PASSWORD);
  },

  async saveAuthentication(login: string, password: string): Promise<void> {
    await this.saveLogin(login);
    await this.saveSecure(PASSWORD, password);
  },

  async removeAuthentication(): Promise<void> {
    await Promise.all([secureStorage().remove(LOGIN), this.removePassword()]);
  },

  // Settings

  /** Where new accounts are paired and passwords are sent. */
  getServerUrl: () => read('serverUrl'),
  saveServerUrl: (url: string) => write('serverUrl', url),
  getAuthApikey: () => secrets.get(API_KEY) ?? '',
  saveAuthApikey: (key: string): Promise<void> => saveSecret(API_KEY, key),
  getAuthType: () => read('authType') as AuthType | '',
  registerAuthType: (type: AuthType) => write('authType', type),

  // What a sign-in hands to the launcher and the front-end

  getSessionToken: () => secrets.get(SESSION_TOKEN) ?? '',
  saveSessionToken: (token: string): Promise<void> => saveSecret(SESSION_TOKEN, token),
  /** The server that was signed into. */
  getKorvaneServerAddr: () => read('serverAddr'),
  saveKorvaneServerAddr: (url: string) => write('serverAddr', url),
  getKorvaneBaseUrl: () => read('baseUrl'),
  saveKorvaneBaseUrl: (path: string) => write('baseUrl', path),
  getCurrentUserKey: () => read('currentUser'),
  saveCurrentUserKey: (key: string) => write('currentUser', key),
  /** The application that the launcher opens. */
  getModuleName: () => read('moduleName'),
  saveModuleName: (name: string) => write('moduleName', name),
  /** The first `Share` that waits for the contribution application, as JSON. */
  getRouteParams: () => read('routeParams'),
  /** It waits behind those that nobody has taken yet. */
  async saveRouteParams(json: string): Promise<void> {
    const first = read('routeParams');
    if (!first) return write('routeParams', json);
    const others = readOtherShares();
    if (![first, ...others].includes(json)) await write('otherShares', JSON.stringify([...others, json]));
  },
  /** The next one takes its place. */
  async removeRouteParams(): Promise<void> {
    const [next = '', ...others] = readOtherShares();
    await write('routeParams', next);
    await write('otherShares', others.length > 0 ? JSON.stringify(others) : '');
  },
  async forgetShares(): Promise<void> {
    await write('otherShares', '');
    await write('routeParams', '');
  },
  /** The `PhoneAppStart` of the application that is opened next, as JSON. */
  getPhoneAppStart: () => read('phoneAppStart'),
  savePhoneAppStart: (json: string) => write('phoneAppStart', json),
  getPushDeviceId: () => read('pushDeviceId'),
  savePushDeviceId: (token: string) => write('pushDeviceId', token),
};

window.MobilePersistenceService = MobilePersistenceService;
