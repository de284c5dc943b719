/*
 * Runs a paged list against a fake server and checks what it shows when a request fails or a page
 * comes back empty. A failed change must restore both the state and the records, and be told once
 * on the message channel unless the caller asks for quiet. `secondPage` prepares a loaded list,
 * and a test then sets `server.answer` to decide how the following requests end.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { mainChannel } from '@/message-channels';
import { fakeServer } from './fake-server';
import { compareValues, PageableCollection } from './index';

afterEach(() => void mainChannel.off('controller:handleHTTPGlobalErrors'));

async function secondPage() {
  const server: { answer?: () => unknown } = {};
  // The address serves as the id, so the ids tell which request filled the list. With 340 items in
  // pages of 5 there are 68 pages, so pages 3 and 9 exist.
  fakeServer(({ url }) => server.answer?.() ?? { 'hydra:member': [{ id: url }], 'hydra:totalItems': 340 });
  const list = new PageableCollection([], { state: { pageSize: 5, sortKey: '-date' } });
  list.url = () => '/rest/rows';
  await list.getPage(2);
  const told = vi.fn();
  mainChannel.on('controller:handleHTTPGlobalErrors', told);
  return { list, server, told };
}

function refuse(): never {
  throw Object.assign(new Error('refused'), { status: 500 });
}

// In the last case two changes are under way together: the list must return to page 2 in its first
// order, with one message for both.
it.each<[string, (list: PageableCollection) => unknown, () => unknown]>([
  ['page', (list) => list.getNextPage(), refuse],
  ['order', (list) => list.setSorting('name', 'desc'), refuse],
  ['size', (list) => list.setPageSize(20), refuse],
  ['page that comes empty', (list) => list.getNextPage(), () => ({})],
  ['page after an order that it overtook', (list) => [list.setSorting('name'), list.getPage(9)], refuse],
])('a failed %s is taken back and told once', async (_name, change, answer) => {
  const { list, server, told } = await secondPage();
  // The state is copied, since one that is changed in place would equal itself afterwards.
  const before = [{ ...list.state }, list.pluck('id')];
  server.answer = answer;
  change(list);
  expect(list.isLoadingPage()).toBe(true);
  await vi.waitFor(() => expect(list.isLoadingPage()).toBe(false));
  expect([list.state, list.pluck('id')]).toEqual(before);
  expect(told).toHaveBeenCalledOnce();
});

it('a caller can tell the failure itself', async () => {
  const { list, server, told } = await secondPage();
  server.answer = refuse;
  await expect(list.getNextPage({ quiet: true })).rejects.toMatchObject({ status: 500 });
  expect(told).not.toHaveBeenCalled();
});

it('a list whose last page has lost all that it held shows the one before', async () => {
  // Five items in pages of 5 fill just one page, so page 2, where the list starts, comes empty.
  // The "&" keeps page 10 and the like from matching.
  fakeServer(({ url }) => ({
    '@type': 'hydra:PagedCollection',
    'hydra:member': url.includes('page=1&') ? [{ name: 'first' }] : [],
    'hydra:totalItems': 5,
  }));
  const list = new PageableCollection([], { state: { pageSize: 5, currentPage: 2 } });
  list.url = () => '/rest/rows';
  await list.fetch();
  await vi.waitFor(() => expect([list.pluck('name'), list.state.currentPage]).toEqual([['first'], 1]));
});

it('figures are ordered by their size, also when they come as texts', () => {
  // Numbers and texts mix: '2.5' comes between 2.25 and 3, '-10' before -5, and each keeps its own
  // type.
  expect([3, '2.5', -5, 2.25, '-10', 0].toSorted(compareValues)).toEqual(['-10', -5, 0, 2.25, '2.5', 3]);
});
