/*
 * Opens the dialog for ticking sections and works it by mouse and keyboard, covering confirmation,
 * dismissal, a failed branch and the search. Creating a `TreeviewDialog` opens it at once, and
 * each test leaves it closed, because the helpers search the whole document and would otherwise
 * find an older dialog's rows.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import TreeviewDialog from './views/treeview-dialog.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
  document.body.innerHTML = '<main></main>';
});
afterAll(() => platform.close());

/**
 * Gives `null` for a row that isn't drawn, despite the type; inside `vi.waitFor` the resulting
 * error just means another try.
 */
const item = (id: number | string) =>
  document.querySelector<HTMLElement>(`[role="treeitem"][data-id="${id}"]`)!;
const names = () => Array.from(document.querySelectorAll('.tree__name'), ({ textContent }) => textContent);
const confirm = () => document.querySelector<HTMLElement>('.dialog_confirm button')!.click();
const press = (element: HTMLElement, key: string) =>
  element.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));

it('shows what is ticked wherever it is, and hands over ids with names once the user confirms', async () => {
  const onCheck = vi.fn();
  // `true` is no name, so "Offshore wind" in the result has to come from the loaded tree. Section
  // 2 has no entry in the counts and shows none.
  new TreeviewDialog({ values: { 101: true }, onCheck, customCounts: { globalCount: 9, 1: 4 }, count: 1 });
  await vi.waitFor(() => expect(item(101).ariaChecked).toBe('true'));
  expect([item(0), item(1), item(2)].map((each) => each.querySelector('.tree__count')?.textContent)).toEqual([
    '9',
    '4',
    undefined,
  ]);
  const ticked = () => [0, 2, 101].filter((id) => item(id).ariaChecked === 'true');
  // The root stands for all sections, and gives way to a choice among them.
  press(item(0), ' ');
  expect(ticked()).toEqual([0]);
  // Ticking the root had replaced 101, so both are clicked: the ticks go from 101 to 0, then to 2
  // and 101.
  for (const id of [2, 101]) item(id).querySelector<HTMLElement>('.tree__row')!.click();
  expect(ticked()).toEqual([2, 101]);
  expect(onCheck).not.toHaveBeenCalled();
  confirm();
  expect(onCheck.mock.calls).toEqual([[{ 2: 'Mobility', 101: 'Offshore wind' }]]);
  expect(document.querySelector('.dialog')).toBeNull();
});

it('ticks that weren’t confirmed are dropped without a question', async () => {
  new TreeviewDialog();
  await vi.waitFor(() => expect(item(2)).not.toBeNull());
  press(item(2), ' ');
  press(item(2), 'Escape');
  expect(document.querySelector('.dialog')).toBeNull();
});

it('a branch that failed can be loaded again, and a search shows the way to what it finds', async () => {
  const dialog = new TreeviewDialog();
  await vi.waitFor(() => expect(item(3)).not.toBeNull());
  // Set up after the first level has loaded, so that the failure hits the branch of section 3.
  await platform.fail({ path: '/rest/rubriques', status: 500 });
  press(item(3), 'ArrowRight');
  await vi.waitFor(() => expect(item(3).querySelector('.js-retry')).not.toBeNull());
  item(3).querySelector<HTMLElement>('.js-retry')!.click();
  await vi.waitFor(() => expect(item(3).querySelectorAll('[role="treeitem"]').length).toBeGreaterThan(2));

  const search = document.querySelector<HTMLInputElement>('[type="search"]')!;
  search.value = 'offshore';
  search.dispatchEvent(new Event('input', { bubbles: true }));
  // Energy is listed as the way to the find. The wait also spans the pause after typing before the
  // search starts.
  await vi.waitFor(() => expect(names()).toEqual(['Energy', 'Offshore wind']));
  dialog.close();
});
