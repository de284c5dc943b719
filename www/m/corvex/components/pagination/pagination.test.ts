/*
 * Mounts the pager on a paged collection whose page loading is replaced, presses its buttons and
 * compares the label and the enabled buttons with what is expected. `mount` sets up the page and
 * returns the buttons with `seen`, which reads the state after each press.
 */
import $ from 'jquery';
import { afterEach, expect, it, vi } from 'vitest';
import { nextTick } from 'vue';
import { PageableCollection } from '@/lib/mvc';
import { createComponent } from '@/lib/vue';
import BbPagination from './BbPagination.vue';

vi.mock('@/lib/i18n', async (load) => ({
  ...(await load<object>()),
  // The interval text needs both placeholders for numbers to show; other keys come back unchanged.
  t: (key: string) => (key.endsWith('intervalLabel') ? '%interval% of %totalItems%' : key),
}));
afterEach(() => document.body.replaceChildren());

function mount(totalRecords: number | null, props: object = {}) {
  // 25 records give a last page of 3, while a total of null stays null.
  const collection = new PageableCollection([], {
    state: { pageSize: 10, totalRecords, lastPage: totalRecords && Math.ceil(totalRecords / 10) },
  });
  // Nothing is fetched: the stub sets the page and triggers the state event itself.
  vi.spyOn(collection, 'getPage').mockImplementation((page) => {
    collection.state.currentPage = page;
    collection.trigger('pageable:state:change', collection.state);
    return $.Deferred<unknown>().resolve().promise();
  });
  createComponent(BbPagination, { collection, ...props }).mount(document.body);
  const buttons = [...document.querySelectorAll('button')];
  const seen = async () => {
    // Vue updates the DOM asynchronously, so reading at once would give the old page.
    await nextTick();
    const label = document.querySelector('.bb-pagination__label')!.textContent;
    return [label, ...buttons.map(({ disabled }) => !disabled)];
  };
  return { buttons, seen };
}

it('a pager goes where its list has pages, and tells which items are shown', async () => {
  const { buttons, seen } = mount(25, { showItemsRange: true });
  expect(await seen()).toEqual(['1-10 of 25', false, false, true, true]);
  buttons[2]!.click();
  expect(await seen()).toEqual(['11-20 of 25', true, true, true, true]);
  buttons[3]!.click();
  expect(await seen()).toEqual(['21-25 of 25', true, true, false, false]);
  buttons[0]!.click();
  expect(await seen()).toEqual(['1-10 of 25', false, false, true, true]);
});

it.each([
  [25, { disable: true }, ['1 / 3', false, false, false, false]],
  [null, { showItemsRange: true }, ['0 of 0', false, false, false, false]],
])('a pager of %s items with %o', async (total, props, expected) => {
  expect(await mount(total, props).seen()).toEqual(expected);
});
