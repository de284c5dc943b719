/*
 * Chooses in the browser's list by hand and checks what the select reports.
 */
import { expect, it, vi } from 'vitest';
import Select, { type SelectState } from './Select.view';

it('a select tells the chosen value in the kind in which it got the first one', () => {
  const select = new Select({ selectedValue: 2, options: { 1: 'Title', 2: 'Text' } }).render();
  const heard = vi.fn();
  select.on('change:selectedValue', (state: SelectState, value: unknown) => heard(state.changed, value));
  const { el } = select.getMenu();
  // The element holds strings only, so the number 2 reads as '2' here, while the event below
  // carries the number 1.
  expect(el.value).toBe('2');
  el.value = '1';
  el.dispatchEvent(new Event('change', { bubbles: true }));
  expect(heard.mock.calls).toEqual([[{ selectedValue: 1 }, 1]]);
});
