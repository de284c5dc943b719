/*
 * Runs the menus in a real document, with a button as the reference and a region in which the view
 * under test is shown. The tests click, press keys and then read the events, the focus and the
 * page's elements, mostly without waiting, so they also hold the menus to answering within the
 * same call. Opening moves a menu out of the region into a layer at the page's end; for this
 * reason rows are often looked up in the document and not in the region.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Region, type AnyView } from '@/lib/mvc';
import ListItem from '@/ui/List/ListItem.view';
import ActionMenu from './ActionMenu.view';
import DropdownMenu from './DropdownMenu.view';
import Menu from './Menu.view';
import MenuItem from './MenuItem.view';
import MenuOld from './MenuOld.view';

let reference: HTMLElement;
let region: Region;

beforeEach(() => {
  // Replacing the whole body also drops the layer container that an earlier test left at its end.
  document.body.innerHTML = '<button>Open</button><main></main>';
  reference = document.querySelector('button')!;
  region = new Region({ el: document.querySelector('main')! });
});
// Destroying the view closes a menu that is still open, which gives back its scroll lock and its
// layer before the next test.
afterEach(() => region.empty());

function show<V extends AnyView>(view: V): V {
  region.show(view);
  return view;
}

/**
 * The default target is looked up at each call, so a key goes to whatever has the focus then. It
 * must bubble, because the menu listens on its own element and not on its rows.
 */
const press = (key: string, target: Element | null = document.activeElement) =>
  target!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
const focused = () => document.activeElement!.textContent.trim();
const items = (...names: string[]) => names.map((primaryText) => new ListItem({ primaryText }));

describe('a menu', () => {
  it('opens above the page, and leaves nothing behind when it closes', () => {
    reference.focus();
    const before = document.body.className;
    const menu = show(new Menu({ content: items('One', 'Two'), referenceElement: reference }));
    const log: string[] = [];
    // One opening logs twice: the state's change:opened is passed on by the menu, and opened
    // follows with the same state.
    menu.on('opened closed change:opened', (state: { get?(name: 'opened'): boolean }) =>
      log.push(String(state.get!('opened'))),
    );
    menu.openMenu();
    // Setting the same value again changes nothing, so the log has two trues and not four.
    menu.openMenu();
    expect(menu.el.closest('.cdk-overlay-pane')).not.toBeNull();
    expect(document.body.classList).toContain('cdk-overlay-body-no-scroll');
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    expect(log).toEqual(['true', 'true', 'false', 'false']);
    // A comment node keeps the menu's place while it is open, so closing puts it back into the
    // region.
    expect([menu.el.parentElement, document.body.className]).toEqual([region.el, before]);
    expect(document.activeElement).toBe(reference);

    // Drawing again detaches the row views first; without that they would be destroyed and the two
    // rows missing.
    menu.render().openMenu();
    expect(menu.el.querySelectorAll('.listItem')).toHaveLength(2);
    // The menu is open at this point, so its destruction has to clear the pane, the backdrop and
    // the body's class. The empty container stays for the next menu.
    region.empty();
    expect(document.querySelectorAll('.cdk-overlay-container')).toHaveLength(1);
    expect([document.querySelector('.cdk-overlay-container > *'), document.body.className]).toEqual([
      null,
      before,
    ]);
  });

  it('is walked through by arrow keys and first letters, and left by Escape', () => {
    const [disabled] = items('Mail');
    disabled!.set('clickable', false);
    const content = [...items('Export', 'Éditer'), disabled!, ...items('Move', 'Merge')];
    const menu = show(new Menu({ content, referenceElement: reference }));
    menu.openMenu();
    const walk = (...keys: string[]) =>
      keys.map((key) => {
        press(key);
        return focused();
      });
    // The third ArrowDown goes from Éditer to Move, past the disabled Mail. After End, ArrowDown
    // wraps round to Export and ArrowUp wraps back to Merge.
    expect(walk('ArrowDown', 'ArrowDown', 'ArrowDown', 'End', 'ArrowDown', 'ArrowUp', 'Home')).toEqual([
      'Export',
      'Éditer',
      'Move',
      'Merge',
      'Export',
      'Merge',
      'Export',
    ]);
    // Mail is skipped here too. The e typed after the two m leaves the focus on Merge, though
    // Export and Éditer begin with it.
    expect(walk('m', 'm', 'e')).toEqual(['Move', 'Merge', 'Merge']);
    press('Escape');
    expect(menu.get('opened')).toBe(false);
  });

  it('of actions runs them and stays open', () => {
    const callback = vi.fn();
    const menu = show(
      new ActionMenu({ options: { edit: { label: '<b>Edit</b>', callback }, copy: { label: 'Copy' } } }),
    );
    const button = menu.el.querySelector('button')!;
    button.click();
    const rows = document.querySelectorAll<HTMLElement>('.cdk-overlay-pane .listItem');
    expect([...rows].map((row) => row.textContent.trim())).toEqual(['Edit', 'Copy']);
    rows[0]!.click();
    // One call with an empty list of arguments: the click event isn't handed on.
    expect(callback.mock.calls).toEqual([[]]);
    expect(button.getAttribute('aria-expanded')).toBe('true');
    button.click();
    expect(document.querySelector('.cdk-overlay-pane')).toBeNull();
    menu.render();
    menu.openMenu();
    expect(document.querySelectorAll('.cdk-overlay-pane .listItem')).toHaveLength(2);
  });
});

describe('a drop-down menu', () => {
  const choices = () => [
    new MenuItem({ primaryText: 'New', value: 1, menuItemSelectable: true }),
    new MenuItem({ primaryText: 'Old', value: 2, menuItemSelectable: true }),
    new MenuItem({ primaryText: 'Heading', value: 3 }),
  ];

  it('tells a choice after it has closed, and shows it', () => {
    const menu = new MenuOld({ children: choices() });
    const field = show(new DropdownMenu({ menu, placeholder: 'Order' }));
    const log: unknown[] = [];
    // Each event adds two entries, its name and its first argument, which is undefined for the
    // menu events.
    field.on('all', (name: string, state: unknown) => {
      if (/^(menu|state):/.test(name)) log.push(name, state);
    });
    const select = field.el.querySelector<HTMLElement>('.dropdownMenu_select')!;
    expect([select.textContent, menu.getDisplayValue()]).toEqual(['Order', null]);
    const [, old, heading] = menu.el.querySelectorAll<HTMLElement>('.listItem');
    select.click();
    // Heading isn't selectable, so this click neither closes the menu nor changes the choice; the
    // log's single menu:closed belongs to the next click.
    heading!.click();
    old!.click();
    expect(log).toEqual([
      'menu:opened',
      undefined,
      'menu:closed',
      undefined,
      'state:change',
      { menuItemSelectable: true, value: 2 },
    ]);
    expect([select.textContent, old!.getAttribute('aria-selected')]).toEqual(['Old', 'true']);
    field.render();
    expect(field.el.querySelector('.dropdownMenu_select')!.textContent).toBe('Old');
  });

  it('closes when the user turns to something else', () => {
    const field = show(new DropdownMenu({ menu: new MenuOld({ children: choices() }), value: 1 }));
    const closed = vi.fn();
    field.on('menu:closed', closed);
    field.openMenu();
    reference.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
    // Opened a second time so that Escape has something to close: one menu:closed from the pointer
    // and one from the key make two.
    field.openMenu({ silent: true });
    press('Escape');
    expect(closed).toHaveBeenCalledTimes(2);
    expect(field.el.querySelector('.dropdownMenu_select')!.textContent).toBe('New');
  });

  it('needs a menu', () => {
    expect(() => new DropdownMenu({ menu: null })).toThrow(
      'The menu option is required and must contain a UI.Menu object',
    );
  });
});
