/*
 * Checks the pager against three kinds of list: one that answers at once from memory, the same one
 * made to fail, and a real paged collection behind a fake server. A helper builds list and pager
 * from a page and a total, and reads back which buttons can be pressed and which texts are
 * visible. The loader's events are recorded from the shared channel, so the tests can compare what
 * was shown and hidden around the requests.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { $, PageableCollection, type ListOptions, type RequestOptions } from '@/lib/mvc';
import { fakeServer } from '@/lib/mvc/fake-server';
import { ventChannel } from '@/message-channels';
import Pagination, { type PaginationOptions } from './Pagination.view';

let loader: string[];
beforeEach(async () => {
  await i18next.init({ lng: 'en' });
  loader = [];
  ventChannel.on(Events.SHOW_LOADER, () => loader.push('shown'));
  ventChannel.on(Events.HIDE_LOADER, () => loader.push('hidden'));
});
// The channel outlives a test. Listeners left on it would push into the log of the next one a
// second time.
afterEach(() => void ventChannel.off());

/** Answers each page at once, and remembers what was asked. */
class List extends PageableCollection {
  declare asked: unknown[];
  declare fails: boolean;
  getPage(page: number, options: RequestOptions = {}) {
    // The list of requests is made on the first one, so a test in which no page is asked for would
    // find undefined.
    (this.asked ??= []).push([options.type, page]);
    // A refused page leaves records and state as they were and sends no state change, so the bar
    // isn't redrawn by it.
    if (this.fails) return $.Deferred<unknown>().reject().promise();
    this.reset([{ id: page }]);
    // The page is set before the event, because the pager reads the state as soon as it hears it.
    this.state.currentPage = page;
    this.trigger('pageable:state:change', this.state);
    // A jQuery deferred that is already settled runs its callbacks at once, which lets the tests
    // look at the result right after a click.
    return $.Deferred<unknown>().resolve().promise();
  }
}

function make(
  {
    page = 1,
    total = 45 as number | null,
    ...listOptions
  }: ListOptions & { page?: number; total?: number | null },
  options: Partial<PaginationOptions> = {},
) {
  // 45 records make 2.25 pages, rounded up to 3. With no records there are 0 pages, yet the last
  // page is 1, so page 1 is first and last at once and no button can be pressed. An unknown total
  // leaves both null.
  const totalPages = total === null ? null : Math.ceil(total / 20);
  const collection = new List([], {
    ...listOptions,
    state: {
      currentPage: page,
      pageSize: 20,
      totalRecords: total,
      totalPages,
      lastPage: totalPages === null ? null : Math.max(1, totalPages),
    },
  });
  const pager = new Pagination({
    collection,
    intervalLabel: '%interval% of %totalItems%',
    navigationIntervalLabel: '%totalPages% pages, go to %currentPage%!',
    ...options,
  }).render();
  // Ancestors count too: the page's text and field vanish with the label around them.
  const visible = (element: Element) => !element.closest('.hidden, [hidden]');
  return {
    collection,
    pager,
    /** The names of the buttons that can be pressed, and the texts. */
    read: () => ({
      buttons: [...pager.el.querySelectorAll('.zelk-btn--actionable')]
        .filter(visible)
        .map((button) => (button as HTMLElement).dataset.uiName!.replace('Page', '')),
      texts: [
        ...pager.el.querySelectorAll('.pagination__page-text, .pagination__go-to, .pagination__interval'),
      ]
        .filter(visible)
        .map((element) => (element as HTMLInputElement).value || element.textContent.trim()),
    }),
  };
}
/**
 * The text comes out as its key here. It has no %currentPage% in it, so the page's number doesn't
 * appear in the expected texts.
 */
const PAGE_TEXT = 'main:pagination.navigationPageLabel';

describe('the pager', () => {
  it.each([
    [{ page: 1 }, {}, ['next', 'last'], ['1-20 of 45']],
    [{ page: 3 }, {}, ['first', 'previous'], ['41-45 of 45']],
    [
      { page: 2 },
      { showPageSelector: true },
      ['first', 'previous', 'next', 'last'],
      ['21-40 of 45', '3 pages, go to', '2'],
    ],
    [{ page: 3 }, { doNotShowTotal: true }, ['first', 'previous'], ['41-45', PAGE_TEXT]],
    [{ page: 2, total: null }, {}, ['first', 'previous'], ['21-40', PAGE_TEXT]],
    [{ page: 1, total: 0 }, {}, [], ['0 of 0']],
  ])('at %o with %o shows where it is', (list, options, buttons, texts) => {
    // The third page starts at 2 × 20 + 1 = 41 and would end at 60, but is cut off at the total,
    // 45.
    expect(make(list, options).read()).toEqual({ buttons, texts });
  });

  it('keeps what was picked across pages, and tells the end of each request, even a failed one', () => {
    const after = vi.fn();
    const { collection, pager, read } = make({ httpFetchMethod: 'POST' }, { afterGettingPage: after });
    const selection = collection.selection('readyForAction');
    // Record 7 belongs to the first page. The next page's reset throws it out of the collection,
    // so it stays picked only if the pager selects it again.
    selection.select(collection.add({ id: 7 }));
    const press = (name: string) =>
      pager.el.querySelector<HTMLElement>(`[data-ui-name="${name}Page"]`)!.click();
    press('next');
    expect(read().texts).toEqual(['21-40 of 45']);
    collection.fails = true;
    // This request is refused, but the callback and the hiding of the loader still have to follow,
    // hence two calls and two pairs below.
    press('last');
    expect(collection.asked).toEqual([
      ['POST', 2],
      ['POST', 3],
    ]);
    expect(selection.models.map(({ id }) => id)).toEqual([7]);
    expect(after).toHaveBeenCalledTimes(2);
    expect(loader).toEqual(['shown', 'hidden', 'shown', 'hidden']);
  });

  it('goes to the nearest page that there is, and ignores what is no number', () => {
    const { collection, pager } = make({}, { showPageSelector: true, globalLoader: false });
    const input = pager.el.querySelector<HTMLInputElement>('.pagination__go-to')!;
    // With 3 pages, 99 becomes 3 and -2 becomes 1; x asks for nothing, so four entries lead to
    // three requests.
    for (const text of ['99', '-2', 'x', '2']) {
      input.value = text;
      input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    }
    expect(collection.asked).toEqual([
      ['GET', 3],
      ['GET', 1],
      ['GET', 2],
    ]);
    expect(loader).toEqual([]);
  });

  it('changes the size of the pages and their order, and shows those of the list again after a failure', async () => {
    const requests = fakeServer(({ url }) => {
      if (url.includes('date')) throw Object.assign(new Error('refused'), { status: 500 });
      return { 'hydra:member': [{ id: 1 }], 'hydra:totalItems': 45 };
    });
    const collection = new PageableCollection([], { state: { currentPage: 2 } });
    collection.url = () => '/rows';
    const orderOptions = { name: 'Name', '-date': 'Newest' };
    const pager = new Pagination({ collection, showPerPage: true, orderOptions }).render();
    const change = async (selector: string, value: string) => {
      const field = pager.el.querySelector<HTMLInputElement>(selector)!;
      field.value = value;
      field.dispatchEvent(new Event('change', { bubbles: true }));
      // The fake server's answer isn't there at once. The field is read after loading has ended,
      // when the pager has had its chance to correct it.
      await vi.waitFor(() => expect(collection.isLoadingPage()).toBe(false));
      return field.value;
    };
    // 0 is refused without a request: the field gets the list's size back, and the list of
    // addresses below starts with 50.
    expect(await change('.pagination__page-size', '0')).toBe('25');
    expect(await change('.pagination__page-size', '50')).toBe('50');
    // The server refuses the order by date. The list has no order to return to, so the field falls
    // back to its first option, name.
    expect(await change('.pagination__order', '-date')).toBe('name');
    expect(requests.map(({ url }) => decodeURI(url))).toEqual([
      '/rows?page=1&perPage=50',
      '/rows?page=1&perPage=50&order[date]=desc',
    ]);
  });
});
