import { beforeEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import { mayDelete, openDialog } from '@/corvex/helpers/model-dialogs';
import { Events } from '@/events';
import { mainChannel, ventChannel, type MainRequests } from '@/message-channels';
import Dashboard from '@/corvex/models/dashboard.model';
import Group from '@/corvex/models/group.model';
import { remove, removeFromGroup, toggleFollow } from './dashboard-commands';

vi.mock('@/corvex/helpers/model-dialogs', () => ({
  mayDelete: vi.fn(() => Promise.resolve(true)),
  openDialog: vi.fn(),
}));
// Vitest moves `vi.mock` above the imports, so `told` has to come from `vi.hoisted`, which moves
// up as well.
vi.mock('@/ui/SnackBar/SnackBar.module', () => ({ default: () => ({ success: told }) }));
const told = vi.hoisted(() => vi.fn());

const user = { id: 7, hasValidEmail: true };
const requests: [string, unknown][] = [];

function answer(name: keyof MainRequests, value: unknown): void {
  // `remove` chains `done` to the store's answer, which a plain promise doesn't have. Here the
  // callback runs at once, before the promise is awaited.
  const settled = Object.assign(Promise.resolve(value), { done: (run: () => void) => run() });
  mainChannel.reply(name, ((request: unknown) => {
    requests.push([name, request]);
    return settled;
  }) as never);
}

beforeEach(() => {
  requests.splice(0);
  told.mockReset();
  // The first test changes this shared user and could stop halfway, so the address is restored
  // here.
  Object.assign(user, { hasValidEmail: true });
  mainChannel.reply('store:user:getCurrent', (() =>
    Promise.resolve({ id: user.id, get: (name: 'hasValidEmail') => user[name] })) as never);
  // By default no context is open: `leave` then stays on the page, and `removeFromGroup` ends
  // before it sends a request.
  mainChannel.reply('states:getContextFromType', () => undefined);
  answer('store:dashboard:delete', true);
  answer('store:entity:delete', true);
  answer('store:published-topic:delete', true);
});

it('whoever has no e-mail address is told so, and follows nothing', async () => {
  user.hasValidEmail = false;
  const entity = { id: 3, get: () => false, toggleFollow: vi.fn() };
  const area = new Dashboard({ identifier: 'area_entity' });
  // The stub goes straight into the attributes, past `set`, as it isn't a real model.
  area.attributes.entity = entity as never;
  await toggleFollow(area);
  expect(openDialog).toHaveBeenCalledWith(expect.objectContaining({ cancelButton: false }));
  expect(entity.toggleFollow).not.toHaveBeenCalled();
  // The same area is tried again with only the address changed, which shows that the address alone
  // stopped the first try.
  user.hasValidEmail = true;
  await toggleFollow(area);
  expect(entity.toggleFollow).toHaveBeenCalledOnce();
});

it('deleting warns of other owners, and deletes the entity of an area', async () => {
  // The id is a text here and a number in `user`: `remove` compares both as texts, so '7' and 7
  // are one owner and the dashboard doesn't count as shared.
  const mine = { id: '7', name: 'Me', login: 'me' };
  const other = { id: 8, name: 'You', login: 'you' };
  const area = new Dashboard({ id: 'd3', identifier: 'area_entity', owners: [mine] });
  area.attributes.entity = { id: 3, get: () => undefined } as never;
  await remove(new Dashboard({ id: 'd1', owners: [mine] }));
  await remove(new Dashboard({ id: 'd2', owners: [mine, other] }));
  await remove(area);
  // One owner gets the plain question, two get the one that ends in `-check-owner`, and the area
  // gets the question about its entity.
  expect(vi.mocked(mayDelete).mock.calls.map(([, message]) => message)).toEqual([
    'harrowby:dashboard.delete-confirm',
    'harrowby:dashboard.delete-confirm-check-owner',
    'harrowby:entity.delete-confirm',
  ]);
  // The third request carries 3, the id of the entity, and not `d3`, the id of its dashboard.
  expect(requests).toEqual([
    ['store:dashboard:delete', { id: 'd1' }],
    ['store:dashboard:delete', { id: 'd2' }],
    ['store:entity:delete', { id: 3 }],
  ]);
  expect(told).toHaveBeenCalledTimes(3);
});

it('a topic leaves the group that is shown, and no other', async () => {
  const [shown, elsewhere] = [Group.findOrCreate({ id: 1 }), Group.findOrCreate({ id: 2 })];
  // The topic of the other group comes first, so a command that simply took the first topic would
  // delete `p1` and fail the test.
  const dashboard = new Dashboard({
    publishedTopics: [
      { id: 'p1', group: elsewhere },
      { id: 'p2', group: shown },
    ],
  });
  await removeFromGroup(dashboard);
  expect(requests).toEqual([]);
  // Answers for the group only. `leave` asks for the dashboard's context, gets undefined and
  // doesn't leave the page.
  mainChannel.reply('states:getContextFromType', ((type: string) =>
    type === Consts.TYPE_GROUP ? { data: shown } : undefined) as never);
  await removeFromGroup(dashboard);
  expect(requests).toEqual([['store:published-topic:delete', { id: 'p2' }]]);
});

it('opening a topic leaves a group that doesn’t show it', () => {
  const navigated = vi.fn();
  ventChannel.on(Events.STATES_NAVIGATE, navigated);
  const [shown, elsewhere] = [Group.findOrCreate({ id: 1 }), Group.findOrCreate({ id: 2 })];
  const dashboard = new Dashboard({ id: 'd9', publishedTopics: [{ id: 'p9', group: elsewhere }] });
  // The first group holds the topic `p9`, the second doesn't.
  for (const group of [elsewhere, shown]) {
    mainChannel.reply('states:getCurrentContext', () => ({ type: Consts.TYPE_GROUP, data: group }) as never);
    dashboard.onClickOpen();
  }
  const target = { route: ['Dashboard'], ids: { Dashboard: 'd9' } };
  // Only the second opening is `absolute`, as the group shown by then doesn't hold the topic.
  expect(navigated.mock.calls).toEqual([[target], [{ ...target, absolute: true }]]);
});
