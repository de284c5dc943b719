/*
 * Checks the select from outside, by clicks, keys and its public methods. Each test makes a fresh
 * one in the document and collects its changes as pairs of index and value. The menu items are
 * looked up in the whole document at each call, so an empty list means that no menu is there.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import MDCSelect, { type SelectChange } from './mdc-select.view';

class Level extends MDCSelect {
  template() {
    return html`<option value="all">All &amp; everything</option>
      <option value="mine">Mine</option>
      <option value="gone" disabled>Gone</option>`;
  }
}

function make() {
  const select = new Level().render();
  document.body.replaceChildren(select.el);
  const changes: unknown[] = [];
  select.on('change', ({ detail }: SelectChange) => changes.push([detail.index, detail.value]));
  return { select, changes };
}
const items = () => [...document.querySelectorAll<HTMLElement>('.mdc-list-item')];

afterEach(() => document.body.replaceChildren());

it('offers its options in a fresh menu each time, and tells a new choice only', () => {
  const { select, changes } = make();
  select.el.click();
  expect(items().map((item) => item.textContent)).toEqual(['All & everything', 'Mine', 'Gone']);
  expect(items().map((item) => [item.ariaDisabled, item.matches('.mdc-list-item--selected')])).toEqual([
    [null, true],
    [null, false],
    ['true', false],
  ]);
  // The first option is chosen already, so picking it again changes nothing.
  items()[0]!.click();
  expect(changes).toEqual([]);

  const native = select.el.querySelector('select')!;
  // Added after the first opening: the fourth item shows that the menu reads the native options
  // anew each time.
  native.append(new Option('New', 'new'));
  native.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', cancelable: true }));
  expect(items()).toHaveLength(4);
  items()[3]!.click();
  expect(changes).toEqual([[3, 'new']]);
  expect(document.querySelectorAll('.mdc-select__menu')).toHaveLength(1);
});

it('follows its screen, which hears of values but not of indexes', () => {
  const { select, changes } = make();
  select.setValue('mine');
  select.setValue('mine');
  select.setSelectedIndex(0);
  // Two equal calls of setValue give one change, and setSelectedIndex moves back to "all" without
  // any.
  expect([select.getValue(), changes]).toEqual(['all', [[1, 'mine']]]);
  select.setDisabled(true);
  select.el.click();
  expect(items()).toEqual([]);
});

it('is drawn again and destroyed with its menu open', () => {
  const { select, changes } = make();
  select.el.click();
  select.render();
  expect(items()).toEqual([]);
  select.setValue('mine');
  // One change and not two: drawing again must not leave the value reported twice.
  expect(changes).toHaveLength(1);
  select.el.click();
  expect(items()).toHaveLength(3);
  // Destroying the select must also close its open menu, which shows in the key listener taken off
  // the document.
  const removed = vi.spyOn(document, 'removeEventListener');
  select.destroy();
  expect(removed).toHaveBeenCalledWith('keydown', expect.anything());
});
