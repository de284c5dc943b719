/*
 * Drives the user and phone-pairing stores through the main channel, as other code would, and
 * checks both the answers and the calls logged in `platform.sent`. The two bare store imports
 * matter for their side effect: loading them registers the answers. One platform serves the whole
 * file, and the signed-in user and the log carry over from test to test, so the order counts: the
 * profile must first be read in the first test, and the last test changes who is signed in.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import User from '@/corvex/models/user.model';
import { mainChannel } from '@/message-channels';
import './user-auth.store';
import './user.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(() => platform.close());

const getCurrent = () => mainChannel.request('store:user:getCurrent');

it('whoever is signed in is asked for once, and is the one user with his id', async () => {
  // Made before the profile is read, so the answer for id 2 has to land in this instance and
  // overwrite its name.
  const known = User.findOrCreate({ id: '2', name: 'An author' });
  const success = vi.fn();
  const [user] = await Promise.all([mainChannel.request('store:user:getCurrent', { success }), getCurrent()]);
  expect(user).toBe(known);
  expect(user.get('name')).toBe('Hugo Lambrecht');
  expect(
    user
      .get('modulePermissions')
      .find((right) => right.get('module') === 'diff')!
      .get('add'),
  ).toBe(true);
  // Asked again after the first two have settled; the single URL logged below covers all three
  // requests.
  expect(await getCurrent()).toBe(user);
  expect(success).toHaveBeenCalledWith(user, { status: 200 });
  expect(platform.sent.map(({ url }) => url)).toEqual([
    '/users/profile?with_permissions=true&with_highlighted_terms=true',
  ]);
});

it('changes without a named user concern whoever is signed in', async () => {
  const user = await getCurrent();
  const followed = user.get('nbFollowedItems');
  // Changes the count in the model alone and sends nothing.
  mainChannel.request('store:user:updateFollowNb', true);
  expect(user.get('nbFollowedItems')).toBe(followed + 1);

  await mainChannel.request('store:user:update', { data: { job: 'Chief editor' } });
  const term = { id: 'companies', state: false };
  expect(await mainChannel.request('store:user:updateTermSelection', term)).toBe(user);
  // The query string is cut off, so just method, path and body are compared.
  expect(platform.sent.slice(-2).map(({ method, url, body }) => [method, url.split('?')[0], body])).toEqual([
    ['PATCH', '/users/2', '{"job":"Chief editor"}'],
    ['PATCH', '/users/update-highlight', '{"preference":"companies","value":false}'],
  ]);
  expect(user.get('highlightedTerms')).toEqual({ companies: false });
});

it('people are found by text, by ids and by role', async () => {
  const find = async (request: object) => {
    const users = await mainChannel.request('store:user:getCollection', request);
    // The search has been awaited, so the last logged call is its own.
    return [platform.sent.at(-1)!.url, users.length];
  };
  expect(await find({ ids: [3, 4], filter_admin: false })).toEqual(['/users?id=3,4', 2]);
  // A true flag travels as a bare name, while the false one above is left out of the URL.
  expect(await find({ query: 'clara w', filter_admin: true })).toEqual([
    '/users?q=clara%20w&filter_admin',
    1,
  ]);
});

it('signing out succeeds also when the server refuses', async () => {
  const user = await getCurrent();
  // Logging out saves the user with a PUT, and the store swallows its failure, so the request
  // still resolves with the same user.
  await platform.fail({ path: 'users/2', method: 'PUT', status: 500 });
  expect(await mainChannel.request('store:user:logout')).toBe(user);
  expect(JSON.parse(platform.sent.at(-1)!.body)).toMatchObject({ id: '2', logout: true });
});

it('a phone is paired by a key, by its owner or an administrator', async () => {
  await platform.signIn('admin');
  const options = { userId: 1 };
  const { key, keySeconds } = await mainChannel.request('store:userAuth:generateKey', options);
  expect([key!.length, keySeconds]).toEqual([8, 300]);
  // Without `userId` this concerns the administrator's own phone, which stays unpaired while user
  // 1 has a key waiting.
  expect((await mainChannel.request('store:userAuth:getStatus', {})).status).toBe('none');
  expect((await mainChannel.request('store:userAuth:getStatus', options)).status).toBe('key');
  expect(await mainChannel.request('store:userAuth:revokeToken', options)).toEqual({ status: 'none' });
  expect(platform.sent.at(-1)).toMatchObject({ method: 'POST', url: '/user_auth/token/revoke/?userId=1' });

  // An editor asking about user 1 is refused, and the refusal reaches the caller as a rejection.
  await platform.signIn('editor');
  await expect(mainChannel.request('store:userAuth:getStatus', options)).rejects.toBeTruthy();
});
