/*
 * Tests the short list through the page, with a small controller in place of a classic tree's.
 * Each test opens its own list, clicks in it or triggers events on the controller, and reads the
 * names, counts and classes that result. The region is emptied after each test, so that the
 * selectors find one list only.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Region, type Id } from '@/lib/mvc';
import type { QuickAccessEntry } from './entries';
import QuickAccessFilterView from './views/quick-access-filter.view';

const page = new Region({ el: document.body.appendChild(document.createElement('div')) });
afterEach(() => void page.empty());

/**
 * Given in neither of the two sorted orders. Two ids are records with a parent, so these entries
 * are pinned as '3_-_5' and '3_-_6', but Wind as plain 1.
 */
const ITEMS: QuickAccessEntry[] = [
  { id: 1, name: 'Wind', type: 'lat', when: 5, count: 0 },
  { id: { value: 5, parent: 3 }, name: 'Ledger', type: 'lat', when: 4, count: 2 },
  { id: { value: 6, parent: 3 }, name: 'Gazette', type: 'pin', when: 1, count: 9, selected: true },
];

function open(sortMode: 'pin' | 'count') {
  // An `EventTarget` calls its listeners at once, so pins and counts can be checked right after
  // `trigger`. The selection follows in a microtask, hence the `waitFor` below.
  const listeners = new EventTarget();
  // Handed out as the very array the view reads, so a test selects a node by pushing its id.
  const selected: Id[] = [];
  const controller = {
    on: (name: string, listener: Function) =>
      listeners.addEventListener(name, (event) => listener((event as CustomEvent).detail)),
    trigger: vi.fn((name: string, detail: unknown) =>
      listeners.dispatchEvent(new CustomEvent(name, { detail })),
    ),
    getSelectedIds: () => selected,
  };
  page.show(
    new QuickAccessFilterView({ sortMode, items: ITEMS, updateStats: sortMode === 'pin', controller }),
  );
  return { controller, selected };
}

const texts = (selector: string) => [...document.querySelectorAll(selector)].map((node) => node.textContent);
const names = (row = '') => texts(`${row} .quick-access-item__name`);
const press = (selector: string, index: number) =>
  document.querySelectorAll<HTMLElement>(selector)[index]!.click();

it('asks the controller for a pin, and shows it once that has agreed', () => {
  const { controller } = open('pin');
  expect(names()).toEqual(['Gazette', 'Wind', 'Ledger']);
  for (const index of [0, 1, 2]) press('.quick-access-item__pin', index);
  expect(controller.trigger.mock.calls).toEqual([
    ['list-item-pin-candidate', { pin: false, id: '3_-_6' }],
    ['list-item-pin-candidate', { pin: true, id: 1 }],
    ['list-item-pin-candidate', { pin: true, id: '3_-_5' }],
  ]);
  // Nobody has answered the three requests, so the old pin is still the only one.
  expect(names('li:has(.toPinSelected)')).toEqual(['Gazette']);

  controller.trigger('list-item-pin', { pin: true, id: '3_-_5' });
  controller.trigger('list-item-pin', { pin: true, id: 8, item: { id: 8, name: 'Solar', when: 2 } });
  // Pins come first, the newest ahead: Ledger was pinned just now, Solar has 2 and Gazette 1. Wind
  // is the only one not pinned.
  expect(names()).toEqual(['Ledger', 'Solar', 'Gazette', 'Wind']);
  expect(document.querySelectorAll('.toPinSelected')).toHaveLength(3);
});

it('follows the selection and the counts of its tree', async () => {
  const { controller, selected } = open('pin');
  // Text on purpose against the numeric id 1 of Wind: ids are compared as strings.
  selected.push('1');
  press('.quick-access-item__main', 1);
  await vi.waitFor(() => expect(names('.zelk-item--active')).toEqual(['Wind']));
  controller.trigger('list-item-select', { id: 9, name: 'Health' });
  // Health is new and gets the present time, which puts it before Wind with 5 but after the pinned
  // Gazette.
  await vi.waitFor(() => expect(names()).toEqual(['Gazette', 'Health', 'Wind', 'Ledger']));
  controller.trigger('list-update-stats', { 1: { rc: 4 }, 6: { rc: 0 } });
  // Gazette has dropped to 0 and Health has no count, so both show nothing; Ledger wasn't named
  // and keeps its 2.
  expect(texts('.quick-access-item__aside-text')).toEqual(['', '', '(4)', '(2)']);
});

it('keeps the list of the fullest nodes in the order of their counts', () => {
  const { controller } = open('count');
  controller.trigger('list-item-pin', { pin: true, id: 1 });
  controller.trigger('list-item-pin', { pin: true, id: 8, item: { id: 8, name: 'Solar' } });
  // A pin neither moves Wind nor brings Solar in: the counts 9, 2 and 0 still set the order.
  expect(names()).toEqual(['Gazette', 'Ledger', 'Wind']);
});
