import { beforeEach, expect, it, vi } from 'vitest';
import { widgetManager } from '@classic/shell/widget-manager';
import { DataTable, type DataTableOptions } from './data-table';
import { pageWindow } from './pager';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'info').mockImplementation(() => {});
  document.body.innerHTML = '<div id="place"></div>';
});

const press = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
const ids = () => [...document.querySelectorAll('td.id')].map((cell) => Number(cell.textContent));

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

it('keeps five page numbers around the current one', () => {
  expect([0, 2, 5, 8, 9].map((page) => pageWindow(page, 10)[0])).toEqual([0, 0, 3, 5, 5]);
  expect(pageWindow(3, 4)).toEqual([0, 1, 2, 3]);
});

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
