/*
 * Tests the grid from the outside: each case shows a real grid in the page, acts on its elements
 * or its collection, and reads back the table, the models and the messages on the channel.
 * `rowsOf` and `show` set the scene, while `listen`, `texts` and `boxes` read the result. The
 * channels and the document are shared by the cases, so they are emptied after each one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { Collection, MnObject, PageableCollection, Region, type Model } from '@/lib/mvc';
import { fakeServer } from '@/lib/mvc/fake-server';
import { gridListChannel, mainChannel } from '@/message-channels';
import ActionCell from './cells/action-cell.view';
import CheckCell from './cells/check-cell.view';
import HeaderCheckCell from './cells/header-check-cell.view';
import InlineActionCell from './cells/inline-action-cell.view';
import SelectionCell from './cells/selection-cell.view';
import ToggleCell from './cells/toggle-cell.view';
import GenericGrid, { type GridColumn } from './generic-grid.view';
import GridSearchView from './grid-search.view';

type Row = Model<{ id: number; name: string; status: unknown; detectionLevel: number }>;

// No translations are given, so texts come out as their keys.
beforeEach(() => i18next.init({ lng: 'en', ns: ['main'] }));
// Listeners left on the channel would hear the next case's messages, and a print mode left on
// would hide its menus.
afterEach(() => {
  gridListChannel.off();
  mainChannel.stopReplying('states:isInPrintMode');
  document.body.replaceChildren();
});

/**
 * Ids count from 1. A status of 1 keeps the rows switched on, and level 0 selects the first
 * option.
 */
const rowsOf = (...names: string[]) =>
  new Collection<Row>(names.map((name, index) => ({ id: index + 1, name, status: 1, detectionLevel: 0 })));

/**
 * The grid must hang in the document, since an element outside it can't take the focus.
 */
function show(collection: Collection<Row>, columns: GridColumn<Row>[]) {
  const grid = new GenericGrid<Row>({ collection, columns });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(grid);
  return grid;
}

/** What the channel said, in its order. */
function listen() {
  // Call this after `show`, so that only what the user's actions cause is recorded. The array goes
  // on filling after it is returned.
  const heard: unknown[][] = [];
  // An "all" listener gets the message's name first and its arguments after it.
  new MnObject().listenTo(gridListChannel, 'all', (...message: unknown[]) => {
    if (message[0] !== 'row:rendered') heard.push(message);
  });
  return heard;
}

/**
 * An empty list gives one entry, the text that says there is nothing.
 */
const texts = (grid: GenericGrid<Row>, column = 0) =>
  [...grid.el.querySelectorAll('tbody tr')].map((row) => row.children[column]!.textContent.trim());
/**
 * In document order: a check box in the head comes before those of the rows. Switches count too.
 */
const boxes = ({ el }: GenericGrid<Row>) => [...el.querySelectorAll<HTMLInputElement>('[type=checkbox]')];

it('a grid writes its rows safely, follows them, and says when there is none', () => {
  const collection = rowsOf('<b>Press</b>', 'Board');
  const grid = show(collection, [
    { name: 'name', expand: '33%' },
    { name: 'status', formatter: (row) => html`<i>${row.get('name').length}</i>` },
  ]);
  // The name comes back as text with its tags, so it wasn't read as markup.
  expect(texts(grid)).toEqual(['<b>Press</b>', 'Board']);
  expect(grid.el.querySelector('td')!.outerHTML).toContain('class="tableCell--expand" style="width: 33%;"');
  collection.at(1)!.set('name', 'Committee');
  collection.add({ id: 9, name: 'New', status: 1 });
  // The second column is called `status` but shows the length of the name. "Board" turning into
  // "Committee" must therefore redraw it too, from 5 to 9; the 12 counts the tags of
  // "<b>Press</b>".
  expect([texts(grid), texts(grid, 1)]).toEqual([
    ['<b>Press</b>', 'Committee', 'New'],
    ['12', '9', '3'],
  ]);
  collection.reset([]);
  expect(texts(grid)).toEqual(['main:common:grid:grid-no-result']);
});

it('the focus stays with its row when the rows are read again, and goes on to the next when it is deleted', () => {
  const collection = rowsOf('a', 'b', 'c');
  const { el } = show(collection, [
    { name: 'name', formatter: (row) => html`<a href="#">${row.get('name')}</a>` },
  ]);
  // The link of "b", in the second row.
  el.querySelectorAll('a')[1]!.focus();
  const focus = vi.spyOn(HTMLElement.prototype, 'focus');
  // The same models come back with "b" first. Had the focus kept its place instead of its row, it
  // would now be on "a".
  collection.reset(['b', 'a', 'c'].map((name) => collection.findWhere({ name })!));
  expect(document.activeElement!.textContent).toBe('b');
  // Whoever has scrolled on isn't taken back.
  expect(focus).toHaveBeenLastCalledWith({ preventScroll: true });
  // This removes the focused "b", and "a" is the row that follows it.
  collection.remove(collection.at(0)!);
  expect(document.activeElement!.textContent).toBe('a');
});

// A plain test for falsy values would fail twice here: the text "0" is truthy but means off, and a
// missing status is falsy but doesn't.
it.each([
  ['0', true],
  [0, true],
  [false, true],
  ['1', false],
  [true, false],
  [undefined, false],
])('a row whose status is %j looks switched off: %s', (status, isOff) => {
  const collection = rowsOf('Press');
  collection.at(0)!.set({ status });
  const row = show(collection, [{ name: 'name' }]).el.querySelector('tbody tr')!;
  expect(row.classList.contains('disabled')).toBe(isOff);
});

it('check boxes select rows, show what is selected, and tell the screen how many are', () => {
  const collection = rowsOf('a', 'b', 'c');
  const columns: GridColumn<Row>[] = [
    { name: 'demo-check', cell: CheckCell, headerCell: HeaderCheckCell },
    { name: 'name' },
  ];
  const grid = show(collection, columns);
  const heard = listen();
  const selection = collection.selection();
  // The list keeps its three rows throughout, so only the selected number varies.
  const counts = (selectedLength: number) => ({ collectionLength: 3, selectedLength });

  // Four boxes: the head's, then one for each row; the second row's is skipped.
  const [head, first, , last] = boxes(grid);
  head!.click();
  expect(boxes(grid).map(({ checked }) => checked)).toEqual([true, true, true, true]);
  // `splice(0)` empties the record as it reads it, so the next comparison sees only new messages.
  expect(heard.splice(0)).toEqual([
    ['demo-check:toggle-select-mode', counts(3)],
    ['demo-check:change'],
    ['demo-check:select', counts(3)],
  ]);

  first!.click();
  // Taking one of three away leaves 2 and 3, and the head goes from checked to indeterminate.
  expect(selection.models.map(({ id }) => id)).toEqual([2, 3]);
  expect([head!.checked, head!.indeterminate]).toEqual([false, true]);
  // This time the change began in a row, so `toggle-header` comes first and no `select` follows.
  expect(heard.splice(0)).toEqual([
    ['demo-check:toggle-header', counts(2)],
    ['demo-check:toggle-select-mode', counts(2)],
    ['demo-check:change'],
  ]);

  // A selection outlives the grid that shows it.
  expect(boxes(show(collection, columns)).map(({ checked }) => checked)).toEqual([false, false, true, true]);
  // Both grids show this one selection, and the first still follows it after the second was drawn.
  selection.deselectAll();
  expect([head!.indeterminate, last!.checked]).toEqual([false, false]);
  expect(grid.el.classList.contains('table--selecting')).toBe(false);
});

it('cells offer what is permitted, and tell the screen what the user did', async () => {
  const collection = rowsOf('a');
  const row = collection.at(0)!;
  const grid = show(collection, [
    {
      name: 'inline',
      cell: InlineActionCell,
      actions: [
        { action: 'edit', label: 'Edit' },
        { action: 'delete', label: 'Delete', permission: false },
      ],
    },
    { name: 'detectionLevel', cell: SelectionCell, optionValues: ['Title', 'Text'] },
    { name: 'active', cell: ToggleCell, customEvent: 'row:toggle' },
    { name: 'frozen', cell: ToggleCell, disabled: true },
  ]);
  const heard = listen();
  const buttons = grid.el.querySelectorAll('button');
  buttons[0]!.click();
  const select = grid.el.querySelector('select')!;
  // "Delete" isn't permitted, which leaves one button. Level 0 shows as option "1".
  expect([buttons.length, select.value]).toEqual([1, '1']);
  select.value = '2';
  // Setting a value from code fires no event. It has to bubble because the cell listens on its own
  // element, above the select.
  select.dispatchEvent(new Event('change', { bubbles: true }));
  const [toggle, frozen] = boxes(grid);
  // A status of 1 counts as on. Both switches read `status`, since neither column names a field.
  expect([toggle!.checked, frozen!.disabled]).toEqual([true, true]);
  toggle!.click();
  // The switch was on, so the click reports `false`. The clicks on the locked switch and the
  // missing action have no counterpart here.
  expect(heard).toEqual([
    ['contextMenu:edit', row],
    ['selectedCell:change', { changed: { selectedValue: 2 } }, row],
    ['row:toggle', { model: [row], status: false }],
  ]);
  expect(grid.el.querySelector('tbody tr')!.classList.contains('disabled')).toBe(true);
  // The screen couldn't save it.
  row.trigger('change:status', row);
  // Nobody has written the attribute, so it is still 1 and `showState` turns switch and row back
  // on.
  expect(toggle!.checked).toBe(true);
  expect(grid.el.querySelector('tbody tr')!.classList.contains('disabled')).toBe(false);
});

it('a row’s menu is left out on paper', () => {
  const columns = [{ name: 'menu', cell: ActionCell, actions: [{ action: 'edit', label: 'Edit' }] }];
  expect(show(rowsOf('a'), columns).el.querySelectorAll('button')).toHaveLength(1);
  // The first grid stays in the page as it was; only the one drawn after this is without the
  // button.
  mainChannel.reply('states:isInPrintMode', () => true);
  expect(show(rowsOf('a'), columns).el.querySelectorAll('button')).toHaveLength(0);
});

const sortButton = ({ el }: GenericGrid<Row>) => el.querySelector<HTMLButtonElement>('.table__sort')!;
/**
 * Null when the first column doesn't order the rows.
 */
const sorting = ({ el }: GenericGrid<Row>) => el.querySelector('th')!.ariaSort;

it('a click on the head orders the rows, and the next one turns them round', async () => {
  const grid = show(rowsOf('b10', 'B9', 'a'), [{ name: 'name', label: 'Name' }]);
  sortButton(grid).click();
  await vi.waitFor(() => expect(sorting(grid)).toBe('ascending'));
  // Capitals don't matter and figures compare by their size: 9 comes before 10. By character codes
  // "B9" would come first.
  expect(texts(grid)).toEqual(['a', 'B9', 'b10']);
  sortButton(grid).click();
  await vi.waitFor(() => expect(sorting(grid)).toBe('descending'));
  expect(texts(grid)).toEqual(['b10', 'B9', 'a']);
});

it.each([
  ['plain', (rows: object[]) => new Collection<Row>(rows)],
  [
    'paged',
    (rows: object[]) => {
      const list = new PageableCollection<Row>([], { mode: 'client' });
      // In client mode the full collection holds all rows and the list shows a page of them.
      list.fullCollection!.reset(rows);
      return list;
    },
  ],
])(
  'a %s list is ordered by the value that the column gives, and a third click takes that back',
  async (_kind, make) => {
    // The unit makes each name a text, so `sortValue` has to cut out the figure for -10 to come
    // before -5.
    const rows = make([2.5, -5, 3, -10].map((figure, id) => ({ id, name: `${figure} kg` })));
    const grid = show(rows, [
      { name: 'name', label: 'Weight', sortValue: (row) => Number.parseFloat(row.get('name')) },
    ]);
    // The third click clears the mark and restores 2.5 -5 3 -10, the order in which the rows came.
    for (const [mark, order] of [
      ['ascending', '-10 -5 2.5 3'],
      ['descending', '3 2.5 -5 -10'],
      [null, '2.5 -5 3 -10'],
    ]) {
      sortButton(grid).click();
      // The paged list awaits its sorting before the head is marked, so the mark tells when the
      // rows can be read.
      await vi.waitFor(() => expect(sorting(grid)).toBe(mark));
      expect(texts(grid).join(' ').replaceAll(' kg', '')).toBe(order);
    }
  },
);

it('an editable cell changes its row when the edit is committed', () => {
  const rows = rowsOf('Ada', 'Grace');
  const grid = show(rows, [
    { name: 'name', editable: (row) => row.id === 1 },
    { name: 'detectionLevel', editable: true, numeric: true },
  ]);
  // The first row has two inputs. The second has only the level, because its id isn't 1, and that
  // is the one in `others`.
  const [name, level, ...others] = grid.el.querySelectorAll('input');
  // Returns what the input shows next to what the first row holds, so that a refused text is seen
  // to stay in the one and out of the other.
  const type = (input: HTMLInputElement, value: string, key: string) => {
    input.value = value;
    input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    return [input.value, rows.at(0)!.get('name'), rows.at(0)!.get('detectionLevel')];
  };
  expect(others).toHaveLength(1);
  expect(type(name!, 'Alan', 'Escape')).toEqual(['Ada', 'Ada', 0]);
  expect(type(name!, ' Alan ', 'Enter')).toEqual(['Alan', 'Alan', 0]);
  expect(type(level!, 'many', 'Enter')).toEqual(['many', 'Alan', 0]);
  // The comma is read as a decimal point, and the input is rewritten from the stored number.
  expect(type(level!, '2,5', 'Enter')).toEqual(['2.5', 'Alan', 2.5]);
});

it('a list by pages is ordered by the server; when that fails, it stays as it is and the user is told', async () => {
  const collection = new PageableCollection<Row>([{ id: 1, name: 'a' }]);
  // The server knows the column as "title", so the state must hold that name and not "name".
  const grid = show(collection, [{ name: 'name', label: 'Name', sortKey: 'title' }]);
  collection.url = () => '/rest/rows';
  fakeServer(({ url }) => {
    // Only the descending order is refused. This relies on the order standing last in the address.
    if (url.endsWith('desc')) throw Object.assign(new Error('refused'), { status: 500 });
    return [{ id: 1, name: 'a' }];
  });
  const alert = vi.fn();
  mainChannel.once('controller:handleHTTPGlobalErrors', alert);
  sortButton(grid).click();
  await vi.waitFor(() => expect(sorting(grid)).toBe('ascending'));
  sortButton(grid).click();
  await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
  // A failed request leaves the mark alone, and the state is back at the order that last worked.
  expect([sorting(grid), collection.state]).toEqual([
    'ascending',
    expect.objectContaining({ sortKey: 'title', order: 'asc' }),
  ]);
});

it('the copy of the list holds what a filter hides', () => {
  const collection = rowsOf('a', 'b');
  const grid = show(collection, [{ name: 'name' }]);
  // Read after each step, the copy goes from "ab" to "abc" to "d".
  const names = () => grid.shadowCollection.map((row) => row.get('name')).join('');
  // A reset without options counts as a filter: the list loses "b", the copy keeps it.
  collection.reset([collection.at(0)!]);
  expect(names()).toBe('ab');
  collection.add({ id: 3, name: 'c' });
  // `from` and `to` both null announce a new content, so the copy is replaced as well.
  collection.reset([{ id: 4, name: 'd' }], { from: null, to: null });
  expect(names()).toBe('d');
});

it('of thousands of rows only those near the window are drawn', () => {
  // Does nothing until the grid creates its observer; from then on it reports that the end of the
  // drawn rows has come near.
  let reach = () => {};
  // Must be in place before the grid is shown, since the grid creates its observer from the global
  // class.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: (entries: { isIntersecting: boolean }[]) => void) {
        reach = () => callback([{ isIntersecting: true }]);
      }
      observe() {}
      disconnect() {}
    },
  );
  const collection = rowsOf(...Array.from({ length: 1000 }, (_, index) => `${index}`));
  const grid = show(collection, [{ name: 'name' }]);
  const drawn = () => texts(grid).length;
  const before = drawn();
  expect(before).toBeLessThan(100);
  reach();
  // Each report adds as many rows as were drawn at first.
  expect(drawn()).toBe(2 * before);
  // Paper can't be scrolled, so printing needs all the rows at once.
  window.dispatchEvent(new Event('beforeprint'));
  expect(drawn()).toBe(1000);
  vi.unstubAllGlobals();
});

it('the search asks at each Enter or, where it is told to wait, once after a pause', () => {
  vi.useFakeTimers();
  const search = vi.fn();
  // Types a text, presses a key if one is given, and lets a second pass, which is longer than the
  // 500 ms that the second view waits.
  const type = (view: GridSearchView, text: string, key?: string) => {
    (view.el as HTMLInputElement).value = text;
    view.$el.trigger('input');
    if (key) view.el.dispatchEvent(new KeyboardEvent('keydown', { key }));
    vi.advanceTimersByTime(1000);
  };
  const patient = new GridSearchView({ search }).render() as GridSearchView;
  type(patient, 'a');
  type(patient, ' ab ', 'Enter');
  patient.$el.trigger('search');
  // "a" was never confirmed with Enter. " ab " is trimmed, and the browser's own "search" event
  // for the same text asks nothing more.
  expect(search.mock.calls).toEqual([['ab']]);
  // The last try may have failed.
  type(patient, 'ab', 'Enter');
  expect(search).toHaveBeenCalledTimes(2);
  const eager = new GridSearchView({ search, wait: 500 }).render() as GridSearchView;
  type(eager, 'c');
  type(eager, 'c', 'Enter');
  // The first two calls belong to the other view. Here the pause has already asked for "c", and
  // Enter on the same text doesn't repeat it.
  expect(search.mock.calls.slice(2)).toEqual([['c']]);
  vi.useRealTimers();
});
