/*
 * Runs the mobile storage and sharing services against a stubbed native shell, in which a map
 * plays the secure storage and an array collects the texts of dialogs. Both are emptied before
 * each test, and the storage is initialised once the stub stands. The sharing tests call the
 * handlers directly and read the outcome from the route params that the storage then holds.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { AndroidIntent, IosIntent } from '@/lib/phone-bridge';
import { MobileHelperService } from './mobile-helper-service';
import { MobilePersistenceService as storage } from './mobile-persistence-service';
import { MobileSharingService } from './mobile-sharing-service';

const secure = new Map<string, string>();
const alerts: string[] = [];

beforeEach(async () => {
  secure.clear();
  // The dialog stub pushes to this very array, so it is emptied in place.
  alerts.length = 0;
  localStorage.clear();
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  vi.spyOn(MobileHelperService, 'openLocalFile').mockImplementation(() => {});
  vi.stubGlobal('cordova', {
    showDialog: async ({ message }: { message: string }) => alerts.push(message),
    openSecureStorage: async () => ({
      get: async (key: string) => secure.get(key),
      set: async (key: string, value: string) => secure.set(key, value),
    }),
  });
  await storage.initialize();
});

test('accounts of an earlier version are kept, and one that is paired again moves to the end', async () => {
  // This record has an id but no key. The list expected below shows it under its id, as "7".
  secure.set('USER_LIST', JSON.stringify([{ id: 7, name: 'Old', token: 'a' }]));
  await storage.saveUser(1, 'Ann', 'first', 'ann', 'Platform');
  await storage.saveUser(2, 'Bob', 'b', 'bob', 'Platform');
  await storage.saveUser(1, 'Ann', 'second', 'ann', 'Platform');
  await expect(storage.saveUser(3, 'Cy', 'secret', 'cy', '')).rejects.toThrow('incomplete');

  const accounts = Object.values(await storage.getUsers());
  // Ann was saved before Bob, but saving her again leaves one entry, behind his and with the newer
  // token.
  expect(accounts.map(({ key, token }) => `${key} ${token}`)).toEqual(['7 a', 'bob b', 'ann second']);
  expect(JSON.stringify(vi.mocked(console.error).mock.calls)).not.toContain('secret');
});

const action = 'android.intent.action.SEND';

// The second value is the alert to expect. With undefined the intent is turned down silently, as
// for MAIN, which shares nothing. The PDF has a stream, but only images are taken as files.
test.each<[AndroidIntent | undefined, RegExp | undefined]>([
  [{ action: 'android.intent.action.MAIN' }, undefined],
  [undefined, /^Invalid Android shared data, please/],
  [{ action, extras: {} }, /no type defined/],
  [
    { action, type: 'application/pdf', extras: { 'android.intent.extra.STREAM': 'content://a' } },
    /^Invalid Android/,
  ],
])('Android hands nothing over for %j', (intent, alert) => {
  expect(MobileSharingService.handleAndroidIntent(intent)).toBe(false);
  expect(alerts).toEqual(alert ? [expect.stringMatching(alert)] : []);
  expect(storage.getRouteParams()).toBe('');
});

// Of two files only the first is handed over. A text without an items list is refused, not taken
// as a note.
test.each<[IosIntent, string, number]>([
  [
    { items: [{ fileUrl: 'file:///1' }, { fileUrl: 'file:///2' }] },
    '{"action":"share","type":"file","data":"file:///1"}',
    0,
  ],
  [{ items: [{ uti: 'public.vcard' }] }, '', 1],
  [{ text: 'No list' }, '', 1],
])('iOS shares %j as %s', (intent, share, alertCount) => {
  MobileSharingService.handleIosIntent(intent);
  expect([storage.getRouteParams(), alerts.length]).toEqual([share, alertCount]);
});

test('what was shared while nobody could sign in opens after the next sign-in', async () => {
  await storage.saveModuleName('');
  await storage.saveRouteParams('{"action":"share","type":"note","data":"Kept"}');
  MobileHelperService.goToPhoneApp({ logged: true });
  expect(storage.getModuleName()).toBe('contribute');
});
