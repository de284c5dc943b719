/*
 * Drives the classic table through a real DOM: a table is built in a fresh #place, heads, pager
 * buttons and tick boxes are clicked, and the resulting cells are read back. Local tables get
 * their rows at once through addData, while the asynchronous tests start a platform and script its
 * answers for /ajax before the table asks. Tables made by the shared builder have the same id, so
 * a later one in a test replaces the former. The last tests call the sorting, page window and
 * formatting functions without a table.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { followHistory } from '@classic/shell/history';
import { widgetManager } from '@classic/shell/widget-manager';
import { html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import { startPlatform } from '../../../../platform/testing';
import { DataTable, type DataTableOptions } from './data-table';
import { pageWindow } from './pager';
import { sortRows } from './sorting';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // An addData call without rows writes two info lines, which a build with a count of 0 sets off
  // on purpose.
  vi.spyOn(console, 'info').mockImplementation(() => {});
  document.body.innerHTML = '<div id="place"></div>';
});

/**
 * Clicks the first match in the document, so '.check_row' means the box of the top row as
 * currently sorted.
 */
const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
/**
 * Reads the ids in the order shown. It relies on the class "id" that the default columns give, so
 * tests with columns of their own need another way to read cells.
 */
const ids = () => [...document.querySelectorAll('td.id')].map((cell) => Number(cell.textContent));

/**
 * The options are spread last, so a test can replace the columns. The names hold an unclosed tag
 * to show that cell text is escaped, and capitals to show that a search ignores case.
 */
function build(count: number, options: DataTableOptions) {
  const table = new DataTable('t', {
    columns: [
      { key: 'id', className: 'id', sortable: true, defaultOrder: 'desc' },
      { key: 'group', label: 'Group', children: [{ key: 'name' }] },
    ],
    ...options,
  });
  table.render('#place');
  table.addData({ raws: Array.from({ length: count }, (_, id) => ({ id, name: `<i>xAB${id}` })) });
  return table;
}

// With the default of 25 rows a page, 26 rows leave id 25 alone on the second page. The first
// press on the head sorts descending because of defaultOrder, and leads back to page 0. The search
// for "Ab24" finds a row that the search before it had left out.
it('pages, sorts all rows and not the page alone, and searches from all rows each time', () => {
  const table = build(26, { usePaginator: true, addSearch: ['name'] });
  press('.pagination .clickable:last-of-type');
  expect(ids()).toEqual([25]);
  press('[data-column="id"]');
  expect([table.page, ids()[0], ids().length]).toEqual([0, 25, 25]);
  press('[data-column="id"]');
  expect([ids()[0], table.cfg.sortBy, table.cfg.sortAsc]).toEqual([0, 'id', true]);
  table.filteringOnSearch('ab25');
  expect([ids(), table.paginationNode!.textContent]).toEqual([[25], '']);
  table.filteringOnSearch('Ab24');
  expect(ids()).toEqual([24]);
  expect(document.querySelector('td i')).toBeNull();
  expect([table.addData({ raws: [] }), ids()]).toEqual([false, [24]]);
});

// Sorted descending at first, the top box belongs to id 2. After the press on the head the order
// is 0, 1, 2, and the tick must have moved with its row. Setting id 9 changes the first cell in
// place without sorting again.
it('answers the ticked rows, whatever their order, and makes way for a table of its id', () => {
  const table = build(3, { useCheckBoxes: true, sortData: 'id' });
  press('.check_row');
  press('[data-column="id"]');
  expect(table.getCheckedRowFields(['id'])).toEqual([{ id: 2 }]);
  press('.check_all');
  expect(table.getCheckedRowFields(['id'])).toHaveLength(3);
  table.getRowDataFromCell(document.querySelector('td.id')!)!.set('id', 9);
  expect(ids()).toEqual([9, 1, 2]);
  const next = build(1, {});
  expect([ids(), widgetManager.getWidgetWithId('t', 'dataTable')]).toEqual([[0], next]);
});

it('asks a server that pages for each page in one order, and keeps its rows when that fails, but not under another query', async () => {
  const platform = await startPlatform();
  // Scripts a successful answer through fail() with status 200. The count is a string here, and 5
  // rows at 2 a page make pages 0 to 2.
  const answer = (...shown: number[]) => {
    const data = { raws: shown.map((id) => ({ id })), count: '5' };
    return platform.fail({ path: '^/ajax', status: 200, body: { YUIParam: { data } } });
  };
  const asked = () => platform.sent.at(-1)!.body;
  const table = build(0, { usePaginator: true, rowsPerPage: 2, serverSidePagination: true, sortData: 'id' });
  await answer(5, 4);
  await table.getData('/ajax.php', { mod: 'stats' });
  expect(asked()).toContain('mod=stats&page=0&rowsPerPage=2&sortBy=id&sortAsc=0');
  await answer(1);
  press('.pagination .clickable:last-of-type');
  await vi.waitFor(() => expect([ids(), table.page]).toEqual([[1], 2]));

  // The failed page belongs to the query that already shows, so a dialog tells of it and the rows
  // of page 2 stay.
  await platform.fail({ path: '^/ajax', status: 500 });
  press('.pagination .clickable');
  await vi.waitFor(() => expect(document.querySelector('[role="alertdialog"]')).not.toBeNull());
  expect([ids(), table.page]).toEqual([[1], 2]);

  await answer(1, 2);
  press('[data-column="id"]');
  await vi.waitFor(() => expect([ids(), table.page]).toEqual([[1, 2], 0]));
  expect(asked()).toContain('page=0&rowsPerPage=2&sortBy=id&sortAsc=1');

  // The added "from" makes this another query. Its failure empties the table and puts the alert in
  // its place.
  await platform.fail({ path: '^/ajax', status: 500 });
  await table.getData('/ajax.php', { mod: 'stats', from: '8' });
  expect([ids(), document.querySelector('#place [role="alert"]')]).toEqual([[], expect.any(HTMLElement)]);
  await platform.close();
});

it('comes back at the page where it was left, and begins anew with other rows', async () => {
  const platform = await startPlatform();
  const raws = Array.from({ length: 5 }, (_, id) => ({ id }));
  // Four answers serve the three visits and the one extra getData call with other parameters.
  await platform.fail({ path: '^/ajax', status: 200, times: 4, body: { YUIParam: { data: { raws } } } });
  document.querySelector('#place')!.className = 'context';
  // Each visit builds a new table of the same id, whose render takes up the look that the former
  // one kept.
  const comeBack = async () => {
    followHistory(vi.fn());
    const table = build(0, { usePaginator: true, rowsPerPage: 2 });
    await table.getData('/ajax.php');
    return table;
  };
  (await comeBack()).showPage(2);
  const table = await comeBack();
  expect(ids()).toEqual([4]);
  // A second getData on one table keeps page 0 as its look, which is why the next visit begins
  // there.
  await table.getData('/ajax.php', { from: 'yesterday' });
  expect(ids()).toEqual([0, 1]);
  await comeBack();
  expect(ids()).toEqual([0, 1]);
  await platform.close();
});

it('reads its documents again when some were changed elsewhere, and leaves the keyboard in its row', async () => {
  const platform = await startPlatform();
  const data = { raws: [{ id: 1 }, { id: 2 }, { id: 3 }] };
  // One answer is for the first load, the other for the reload that documentsChange sets off.
  await platform.fail({ path: '^/ajax', status: 200, times: 2, body: { YUIParam: { data } } });
  const formatter = ({ value }: { value: unknown }) => html`<button type="button">${String(value)}</button>`;
  const table = build(0, { columns: [{ key: 'id', formatter }], listsDocuments: true });
  // Runs after each load and changes a column, so the focus has to survive this redraw as well.
  const nameDay = () => table.modifyColumn('id', { label: 'Yesterday' });
  await table.getData('/ajax.php', {}, { callback: nameDay });
  const second = () => document.querySelectorAll<HTMLElement>('td button')[1]!;
  const before = second();
  before.focus();
  ventChannel.trigger('documentsChange');
  await vi.waitFor(() => expect(second()).not.toBe(before));
  expect(document.activeElement).toBe(second());
  await platform.close();
});

// The new column goes to position 1 because the tick boxes hold position 0. Three boxes are
// checked at the end: two rows and the one in the head.
it('takes new columns and labels, and keeps the ticks and the widths that the user gave', () => {
  const table = build(2, { useCheckBoxes: true });
  const sized = () => document.querySelector<HTMLElement>('.data-table__resizable')!;
  table.addColumn(
    {
      key: 'twice',
      resizable: true,
      nodeFormatter: ({ cell, data }) => cell.append(`${Number(data.id) * 2}`),
    },
    1,
  );
  sized()
    .querySelector('.splitter')!
    .dispatchEvent(new KeyboardEvent('keydown', { key: 'End' }));
  press('.check_all');
  table.modifyColumn('group', { label: 'Today' });
  const heads = [...document.querySelectorAll('th')].map((head) => head.textContent.trim());
  expect(heads).toEqual(['', 'twice', 'id', 'Today', 'name']);
  expect(document.querySelector('tbody tr:last-child td:nth-child(2)')!.textContent).toBe('2');
  expect([sized().style.width, document.querySelectorAll(':checked').length]).toEqual(['900px', 3]);
});

// The names repeat from id 59 on, the states take three values and "missing" is equal for all
// rows, so ties occur throughout. The last page asks for rows 100 to 125 and gets three.
it('finds each page as a sort of all rows would, equal rows in their order', () => {
  const rows = Array.from({ length: 103 }, (_, id) => ({
    id,
    name: `École ${(id * 37) % 59}`,
    state: id % 3,
  }));
  for (const key of ['name', 'state', 'id', 'missing'])
    for (const ascending of [true, false]) {
      const pages = [0, 25, 50, 75, 100].flatMap((first) =>
        sortRows(rows, { key, ascending }, first, first + 25),
      );
      expect(pages).toEqual(sortRows(rows, { key, ascending }));
    }
  // State 2 comes first when descending, with ids 2, 5, 8 and so on, so places 1 and 2 hold 5 and
  // 8.
  expect(sortRows(rows, { key: 'state', ascending: false }, 1, 3).map(({ id }) => id)).toEqual([5, 8]);
});

// Page 5 of 10 starts its window at 3. Pages 8 and 9 both start at 5, so that five numbers remain.
it('keeps five page numbers around the current one', () => {
  expect([0, 2, 5, 8, 9].map((page) => pageWindow(page, 10)[0])).toEqual([0, 0, 3, 5, 5]);
  expect(pageWindow(3, 4)).toEqual([0, 1, 2, 3]);
});

// Names in brackets are label keys. 10,752 is 10.5 times 1024 and is written as 11, while 1536
// keeps its 1.5. The date is made from local parts, so the expected text holds in any time zone.
it.each([
  ['formatMemory', undefined, '0'],
  ['formatMemory', 1023, '1023 [byte_label]'],
  ['formatMemory', 1536, '1.5 k[byte_symbol]'],
  ['formatMemory', 10_752, '11 k[byte_symbol]'],
  ['formatTime', null, '[no_data]'],
  ['formatTime', '9999 ms', '9.999[sec_symbol]'],
  ['formatTime', 86_400_000, '1[day_symbol] 0[hour_symbol] 0[minute_symbol] 0[sec_symbol]'],
  ['formatDate', new Date(2021, 2, 3, 4, 5, 6).getTime(), '03/03/2021 (04:05:06)'],
] as const)('%s writes %s', (name, value, text) => {
  expect(DataTable[name]({ value })).toBe(text);
});
