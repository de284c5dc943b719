/*
 * Checks when a list asks for pages, draws its bars and opens an element by itself, with a real
 * `EntitiesListView` in the document. Each test builds a collection, passes it to `show` and then
 * sends scroll events or channel notifications. Navigation isn't carried out: `navigated` only
 * records what was asked for. `region` is shared, so a test has to call `show` for `afterEach` to
 * have something to destroy.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import App from '@/app';
import { Consts } from '@/consts';
import Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { $, Collection, PageableCollection, Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import type { EntitiesListOptions } from './entities-list/entities-list.view';
import EntitiesListView from './entities-list/entities-list.view';

let region: Region;
const navigated = vi.fn();
beforeEach(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  vi.spyOn(App, 'isMobileSize').mockReturnValue(false);
  // Wide enough for list and entity side by side, so the breakpoint holds nothing back unless a
  // test narrows the window.
  window.innerWidth = 1500;
  mainChannel.reply('states:getCurrentContext', () => ({ type: Consts.TYPE_META_SEARCH }) as never);
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({}));
  mainChannel.reply('controller:getUrlTo', () => '/');
  ventChannel.on(Events.STATES_NAVIGATE, navigated);
});
afterEach(() => {
  region.destroy();
  ventChannel.off();
  mainChannel.stopReplying();
  navigated.mockReset();
  document.body.replaceChildren();
});

function show(options: Partial<EntitiesListOptions> & Pick<EntitiesListOptions, 'collection'>) {
  const list = new EntitiesListView(options);
  region = new Region({ el: document.body.appendChild(document.createElement('main')) });
  region.show(list);
  return list;
}

const entities = (...ids: number[]) => ids.map((id) => Entity.findOrCreate({ id, title: `Entity ${id}` }));
const isHidden = ({ el }: EntitiesListView, part: string) =>
  el.querySelector(part)!.classList.contains('hidden');

it('an endless list asks once for the next page when its end is near, and again after a failure', () => {
  const collection = new PageableCollection<Entity>(null, {
    mode: 'infinite',
    state: { pageSize: 2, totalRecords: 4, lastPage: 2 },
  });
  // An endless list shows the full collection, not the pageable one, so the rows go in here.
  collection.fullCollection!.reset(entities(1, 2));
  const list = show({ collection });
  const place = (scrollTop: number, scrollHeight = 1000) =>
    Object.defineProperties(list.el, {
      scrollHeight: { value: scrollHeight, configurable: true },
      clientHeight: { value: 400, configurable: true },
      scrollTop: { value: scrollTop, configurable: true },
    });
  const scroll = () => list.el.dispatchEvent(new Event('scroll'));
  const answers: JQuery.Deferred<unknown>[] = [];
  // The answers stay open until the test settles them, which lets it look at the list while a
  // request is under way.
  const ask = vi.spyOn(collection, 'getNextPage').mockImplementation(() => {
    answers.push($.Deferred());
    return answers.at(-1)!.promise();
  });

  // 580 + 400 + 20 is 1000, which isn't more than the height of 1000. One pixel further, the sum
  // is 1001 and the list asks.
  place(580);
  scroll();
  expect(ask).not.toHaveBeenCalled();
  place(581);
  scroll();
  // The second event finds `getDataInProgress` set and must not ask again.
  scroll();
  expect([ask.mock.calls.length, isHidden(list, '.loader')]).toEqual([1, false]);
  answers[0]!.reject();
  expect(isHidden(list, '.loader')).toBe(true);
  // The failure has cleared `getDataInProgress`, so the same position asks a second time.
  scroll();
  collection.fullCollection!.add(entities(3, 4));
  // The mocked request changes nothing itself. On page 2 of 2 there is no next page.
  collection.state.currentPage = 2;
  // Must come before the answer, since success checks the position again: 1001 is below 1400, so
  // the end mark stays hidden. With the old height it would show at once.
  place(581, 1400);
  answers[1]!.resolve();
  expect([list.children.length, isHidden(list, '.loader'), isHidden(list, '.list-end')]).toEqual([
    4,
    true,
    true,
  ]);
  // 1000 + 400 + 20 is 1420, more than 1400: the list is at its end and shows the mark instead of
  // asking a third time.
  place(1000, 1400);
  scroll();
  expect([ask.mock.calls.length, isHidden(list, '.list-end')]).toEqual([2, false]);
});

it('an endless list goes on until its pane is full', () => {
  const collection = new PageableCollection<Entity>(null, { mode: 'infinite', state: { lastPage: 100 } });
  const list = show({ collection });
  // The height follows the rows, 100 pixels each, but is never less than the pane.
  Object.defineProperties(list.el, {
    clientHeight: { value: 600 },
    scrollHeight: { get: () => Math.max(600, list.children.length * 100) },
  });
  vi.spyOn(collection, 'getNextPage').mockImplementation(() => {
    const { length } = list.children;
    collection.fullCollection!.add(entities(length + 101, length + 102));
    return $.Deferred().resolve().promise();
  });
  // Each answer leads to the next check. With 0, 2, 4 and 6 rows the height is 600, less than 600
  // + 20, so two more are fetched; with 8 it is 800 and the list stops, though pages are left.
  list.checkScroll();
  expect(list.children.length).toBe(8);
});

it.each([
  ['wanted', { displayPaginationButtons: true }, [1], 2],
  ['not wanted', {}, [1], 0],
  ['without use', { displayPaginationButtons: true }, [], 0],
])('bars around a list, %s', (_case, options, ids, count) => {
  // Wanted bars come as a pair, above and below, hence 2. An empty collection gets none even if
  // they are wanted.
  const collection = new PageableCollection<Entity>(entities(...ids));
  expect(show({ ...options, collection }).el.querySelectorAll('.pagination')).toHaveLength(count);
});

it('no entity opens by itself while somebody writes beside the list', () => {
  show({ collection: new Collection<Entity>(entities(8, 9)), selectFirstDocOnLoad: true });
  mainChannel.reply('states:holdsInput', () => true);
  ventChannel.trigger(Events.META_SEARCH_AFTER_SEARCH);
  expect(navigated).not.toHaveBeenCalled();
  // The refused attempt leaves nothing behind, so the same event now opens an entity.
  mainChannel.reply('states:holdsInput', () => false);
  ventChannel.trigger(Events.META_SEARCH_AFTER_SEARCH);
  expect(navigated).toHaveBeenCalledOnce();
});

it('the first entity opens by itself where there is room, but not when one is opened from the list', () => {
  const cfg = { withHistory: true };
  show({ collection: new Collection<Entity>(entities(5, 6)), selectFirstDocOnLoad: true, cfg });
  const goTo = (type: string, entityId?: number) => {
    const currentContext = { node: { entityId } };
    ventChannel.trigger(Events.STATES_UPDATE_AFTER_NAVIGATE, { type, currentContext } as never);
  };
  // Arriving at an entity only notes its id; the list opens nothing over it.
  goTo(Consts.TYPE_ENTITY);
  expect(navigated).not.toHaveBeenCalled();
  // The first arrival at the search opens entity 5 and awaits it. The second, without that entity,
  // counts as its failure, so the list doesn't try again.
  goTo(Consts.TYPE_META_SEARCH);
  // The entity couldn't be opened.
  goTo(Consts.TYPE_META_SEARCH);
  expect(navigated).toHaveBeenCalledExactlyOnceWith({
    route: [Consts.TYPE_ENTITY],
    ids: { [Consts.TYPE_ENTITY]: 5 },
    cfg,
  });
  window.innerWidth = 1100;
  // A new search tries again even after a failure, but with no definition for the child the
  // breakpoint is `lg`, and 1100 pixels are too few. With `md`, below, they are enough.
  ventChannel.trigger(Events.META_SEARCH_AFTER_SEARCH);
  const children = [{ name: Consts.TYPE_ENTITY, replaceBreakpoint: 'md' }];
  mainChannel.reply('states:getRoutingDefinitionGraph', () => ({ MetaSearch: { children } }) as never);
  expect(navigated).toHaveBeenCalledOnce();
  ventChannel.trigger(Events.META_SEARCH_AFTER_SEARCH);
  expect(navigated).toHaveBeenCalledTimes(2);
  // After a reload, it is the one that was open.
  goTo(Consts.TYPE_ENTITY, 6);
  ventChannel.trigger(Events.META_SEARCH_AFTER_SEARCH);
  expect(navigated).toHaveBeenLastCalledWith(expect.objectContaining({ ids: { [Consts.TYPE_ENTITY]: 6 } }));
});
