/*
 * Checks contacts and groups through the main channel, as callers use them, against a platform
 * started for the tests. The tests share that one platform. `platform.sent.at(-1)` is the latest
 * request, so such a check has to come before anything else is sent.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import AddressBookContacts from '@/corvex/collections/address-book-contacts.coll';
import AddressBookContact from '@/corvex/models/address-book-contact.model';
import { mainChannel } from '@/message-channels';
import './contact.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(() => platform.close());

const getGroups = () => mainChannel.request('store:address-book-group:getCollection');

it('contacts come in pages by name, or all at once for a choice', async () => {
  const page = await mainChannel.request('store:address-book-contact:getCollection', {
    with_usergroups: true,
    query: 'a+b c',
  });
  // The search finds nobody, yet the page size is known: 12, as in `perPage`.
  expect([page.length, page.state.pageSize]).toEqual([0, 12]);
  // The plus has to go out as %2B, because a bare one in a query is commonly read as a space.
  expect(platform.sent.at(-1)!.url).toBe(
    '/addressbook-contacts?with_groups=true&with_usergroups=true&q=a%2Bb%20c&page=1&perPage=12&order[fullName]=asc',
  );
  // The same list is searched again, now by group, and its total must agree with the count that
  // the group itself carries.
  await page.search({ group_id: 2, with_usergroups: true });
  expect(page.state.totalRecords).toBe((await getGroups()).get(2)!.get('contactsCount'));
  expect(page.every((contact) => contact.get('groupName').includes('Sales'))).toBe(true);

  const choice = await mainChannel.request('store:contact:getCollection', {
    mode: 'client',
    autocompleteOptions: { usersOnly: true, onlyWithEmail: true },
  });
  // All 24 contacts fit into one page of 100, so a choice needs no paging.
  expect([choice.length, choice.state.pageSize]).toEqual([24, 100]);
});

it('the account of a contact comes before his own fields', () => {
  // The account has a name but an empty email. So its name must win over "Annie", even after
  // `fullName` is set, while the address falls back to the contact's own.
  const user = { name: 'Ann Lee', login: 'alee', email: '', group: { name: 'Readers' } };
  const known = new AddressBookContact({ name: 'Annie', mail: 'ann@home.example', user });
  known.set({ fullName: 'Somebody else' });
  expect(['fullName', 'fullMail', 'userStatus'].map((name) => known.get(name as 'fullName'))).toEqual([
    'Ann Lee (alee)',
    'ann@home.example',
    'Readers',
  ]);
  // Given out of order, the names must come back sorted with the capital first: "C, a, b".
  const groups = ['b', 'a', 'C'].map((name) => ({ name }));
  const other = new AddressBookContact({ groups });
  // Without an account, writing `fullMail` changes `mail`, and `fullMail` itself must stay out of
  // the body that is sent.
  other.set({ fullMail: 'new@home.example' });
  expect([other.get('mail'), other.get('groupName')]).toEqual(['new@home.example', 'C, a, b']);
  expect(other.toJSON({ body: true })).not.toHaveProperty('fullMail');
});

it('a group is renamed in place, and deleted with its contacts when asked', async () => {
  const groups = await getGroups();
  const group = groups.findWhere({ name: 'Press' })!;
  const data = { id: group.id, name: 'Press and radio', contactsCount: 3 };
  // `toBe` asks for the very same model back, not an equal copy, since lists and views may hold
  // it.
  expect(await mainChannel.request('store:address-book-group:update', { model: group, data })).toBe(group);
  expect(platform.sent.at(-1)).toMatchObject({ method: 'PUT', body: '{"name":"Press and radio"}' });
  expect(await getGroups()).toHaveLength(groups.length);

  // The failure is spent on the first delete: that one rejects with the group, which must still be
  // in its list. The second call then goes through and takes it out.
  await platform.fail({ path: 'addressbook-groups', method: 'DELETE', status: 500 });
  const remove = () =>
    mainChannel.request('store:address-book-group:delete', { model: group, deleteContacts: true });
  await expect(remove()).rejects.toBe(group);
  expect(groups.includes(group)).toBe(true);
  await remove();
  expect(platform.sent.at(-1)!.url).toBe(`/addressbook-groups/${group.id}?delete_contacts=true`);
  expect(groups.includes(group)).toBe(false);
});

it('a file of contacts joins the list, line by line', async () => {
  const collection = new AddressBookContacts();
  const data = new FormData();
  data.append('import_mode', 'save_valid_contacts');
  // Ann's line has an address and group 2, so she joins under "Sales". Bob's has no valid address,
  // and he is left out without stopping the import.
  data.append('import_file', 'Ann Lee,ann@home.example,2,Met in May\nBob,not an address,,\n');
  await mainChannel.request('store:address-book-contact:bulkAdd', { collection, data });
  expect(platform.sent.at(-1)).toMatchObject({ method: 'POST', url: '/addressbook-contacts/import' });
  expect(collection.map((contact) => [contact.get('fullName'), contact.get('groupName')])).toEqual([
    ['Ann Lee', 'Sales'],
  ]);

  const reported = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
  await platform.fail({ path: 'addressbook-contacts/import', status: 500 });
  await expect(mainChannel.request('store:address-book-contact:bulkAdd', { collection, data })).rejects.toBe(
    collection,
  );
  // A failed import must do both: reject with the caller's list and be reported on the channel,
  // once.
  expect(reported).toHaveBeenCalledOnce();
});
