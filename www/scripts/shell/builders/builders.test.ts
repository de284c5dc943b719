/*
 * Checks the pane builders on elements that never enter the page. The first test follows the mark
 * of a selector from entry to entry, the second looks for a header's action by nested classes and
 * id.
 */
import { expect, it, vi } from 'vitest';
import { Fieldset } from './fieldset';
import { FieldsetSelector } from './fieldset-selector';
import { HeaderMenu } from './header-menu';
import { MenuAction } from './menu-action';

it('a selector marks what is pressed, also an entry that came later, unless it is told not to', () => {
  const fn = vi.fn();
  const selector = new FieldsetSelector('k', 'Title', 'a');
  selector.add({ key: 'a', label: 'A' });
  const node = selector.Build();
  // Comes after `Build`, so the entry must reach the element that already stands.
  selector.add({ key: 'b', label: 'B', fn, args: [1] });
  const marked = () => Array.from(node.querySelectorAll('.selected'), ({ id }) => id);
  expect(marked()).toEqual(['fieldset_item_a']);
  node.querySelector('#fieldset_item_b')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  // Without a `scope`, `fn` runs with the selector as `this`, and `args` of `[1]` arrive as its
  // one argument.
  expect([marked(), fn.mock.calls, fn.mock.contexts]).toEqual([['fieldset_item_b'], [[1]], [selector]]);
  selector.setManageSelection(false);
  expect(marked()).toEqual([]);
});

it('a header holds its actions under the names that pages look for', () => {
  const fn = vi.fn();
  const header = new HeaderMenu('Title');
  header.left_menu = new MenuAction('k');
  header.left_menu.add({ key: 'csv', label: 'Export', icon_class: 'csv32', fn });
  header
    .Build()
    .querySelector<HTMLElement>('.menu-gauche > .menu-droit #menu_item_csv .icon-a_export_csv')!
    .click();
  expect(fn).toHaveBeenCalledOnce();
  // A title of `false` leaves the header a bare div without class or content.
  expect(new Fieldset('k', false).Build().firstElementChild!.outerHTML).toBe('<div></div>');
});
