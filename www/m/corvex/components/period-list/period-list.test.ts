/*
 * Renders the list with a content view that writes only ids, then compares each group's heading
 * and ids. The clock is fixed before each test, because the periods are counted from the current
 * time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setDateLocale } from '@/lib/dates';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { Collection, View, type Model } from '@/lib/mvc';
import PeriodListView from './period-list.view';

class ContentView extends View<object, Model, Collection<Model>> {
  template() {
    return html`${this.collection.map((model) => `${model.id} `)}`;
  }
}

class DayList extends PeriodListView {
  _groupByPeriod() {
    return false;
  }
  _collectionSortIsDescending() {
    return true;
  }
}

// A Wednesday
beforeEach(async () => {
  // No translations are passed, so the labels are expected as their keys.
  await i18next.init({ lng: 'en', ns: ['main'] });
  vi.setSystemTime(new Date(2026, 4, 13, 15));
});
afterEach(() => vi.useRealTimers());

/**
 * Each id is the place of its time among the arguments, so the expected texts show both grouping
 * and order.
 */
const listOf = (...times: Date[]) =>
  new Collection<Model>(times.map((time, index) => ({ id: `${index}`, time: time.toISOString() })));

async function groupsOf(list: PeriodListView) {
  await vi.waitFor(() => expect(list.el.textContent).toMatch(/\d /));
  return [...list.el.querySelectorAll('section')].map((group) =>
    [group.querySelector('h3')!, group.querySelector('.period-list__content')!].map(({ textContent }) =>
      textContent.trim(),
    ),
  );
}

it('a list in periods draws their borders at midnight and on Mondays', async () => {
  // The start of the week depends on the date locale, so it is set before rendering.
  await setDateLocale('en');
  const collection = listOf(
    new Date(2026, 4, 14), // tomorrow
    new Date(2026, 4, 13),
    new Date(2026, 4, 12, 23, 59),
    new Date(2026, 4, 11),
    new Date(2026, 4, 10, 23, 59),
    new Date(2026, 4, 4),
    new Date(2026, 4, 3, 23, 59, 59),
  );
  const list = new PeriodListView({ collection, contentView: ContentView }).render() as PeriodListView;
  // Today begins on the 13th, this week on Monday the 11th, the one before on the 4th. Tomorrow
  // falls under period 0, and the oldest comes first within each group.
  expect(await groupsOf(list)).toEqual([
    ['main:periodList.period0', '1 0'],
    ['main:periodList.period1', '3 2'],
    ['main:periodList.period2', '5 4'],
    ['main:periodList.period3', '6'],
  ]);
});

// Sorted newest first, the ids run 1, 2, 0, and the days stand in the order in which they are
// first met.
it('a list in days keeps the order of the list', async () => {
  const collection = listOf(new Date(2026, 4, 3, 8), new Date(2026, 4, 5), new Date(2026, 4, 3, 9));
  const list = new DayList({ collection, contentView: ContentView }).render() as PeriodListView;
  expect(await groupsOf(list)).toEqual([
    ['5 May 2026', '1'],
    ['3 May 2026', '2 0'],
  ]);
});

// An empty collection makes no groups, so the empty view is shown with the list's own options,
// `type` among them.
it('a list without objects says so', () => {
  const list = new PeriodListView({
    collection: listOf(),
    contentView: ContentView,
    type: 'Notification',
  }).render();
  expect(list.el.querySelector('h2')!.textContent).toBe('main:emptyViews.title.Notification');
});
