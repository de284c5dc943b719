/*
 * Drives a menu inside a small host view with real DOM events and checks what it reports, where
 * the focus goes and what closes it. A test calls open, which draws the host, puts it in the
 * document and shows its menu at once. Choices and dismissals land in the shared log, which is
 * emptied before each test, while the host of the latest call is destroyed after it. Timers are
 * fake, so that a test can step past a shake.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { uiChannel } from '@/message-channels';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';
import MDCMenu, { type MDCMenuOptions, type MenuChoice } from './mdc-menu.view';

let log: unknown[];
let host: Host;

class Host extends View<MDCMenuOptions> {
  declare uiComponents: { menu: MDCMenu };
  /**
   * The menu looks for its closest ancestor with this class and is placed against it; presses
   * inside it do not count as outside.
   */
  className() {
    return 'mdc-menu-anchor';
  }
  behaviors() {
    const { options } = this;
    // The attribute makes a menu without options: this one has some.
    class Special extends MDCMenu {
      constructor(given?: MDCMenuOptions) {
        // The options of the host come last and so win over those given to the constructor.
        super({ ...given, ...options });
      }
    }
    return { ui: { behaviorClass: AutoInstanciateUi, customViews: { 'mdc-menu': Special } } };
  }
  template() {
    return html`<button>Open</button>
      <div mdc-menu data-ui-name="menu">
        <li mdc-menu-item data-menu-item-name="edit"><b>Edit</b></li>
        <li mdc-list-divider></li>
        <li mdc-menu-item>Share</li>
      </div>`;
  }
}

function open(options: MDCMenuOptions = {}) {
  host = new Host(options).render();
  // The aside lies outside the anchor, so that a press on it counts as one beside the menu.
  document.body.replaceChildren(document.createElement('aside'), host.el);
  // Focused before the menu opens, so that there is a place to which the focus can return.
  host.el.querySelector('button')!.focus();
  const { menu } = host.uiComponents;
  const { SELECTED_EVENT, CANCEL_EVENT } = menu.strings;
  menu.on(SELECTED_EVENT, ({ detail }: MenuChoice) => log.push(detail.index, detail.key));
  menu.on(CANCEL_EVENT, () => log.push('cancel'));
  menu.show();
  return { menu, item: (index: number) => menu.getItems()[index]! };
}

const pressAside = () =>
  document.querySelector('aside')!.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
const press = (key: string) =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
  );

beforeEach(() => {
  log = [];
  vi.useFakeTimers();
});
afterEach(() => {
  host.destroy();
  vi.useRealTimers();
});

it('completes its markup once', () => {
  const { menu } = open();
  const before = menu.el.innerHTML;
  menu.render();
  expect(menu.el.innerHTML).toBe(before);
  const [container] = menu.el.children;
  // The regular expression drops the first data attribute of each child, here the name of the
  // first item. The divider gets a role but no item class, so Share has index 1 and not 2.
  expect([...container!.children].map((child) => child.outerHTML.replace(/ data-\S+/, ''))).toEqual([
    '<li mdc-menu-item="" class="mdc-list-item" role="menuitem" tabindex="0"><b>Edit</b></li>',
    '<li mdc-list-divider="" class="mdc-list-divider" role="separator" tabindex="0"></li>',
    '<li mdc-menu-item="" class="mdc-list-item" role="menuitem" tabindex="0">Share</li>',
  ]);
});

it('reports one choice or one dismissal, and gives the focus back', () => {
  const { menu, item } = open();
  expect(document.activeElement).toBe(item(0));
  item(0).querySelector('b')!.click();
  expect([menu.isOpen(), document.activeElement]).toEqual([false, host.el.querySelector('button')]);
  menu.show();
  press('ArrowDown');
  press('Enter');
  menu.show();
  press('Escape');
  press('Escape');
  menu.show();
  pressAside();
  // The click gives 0 and "edit"; ArrowDown and Enter give 1 and no name, as Share carries none.
  // The second Escape meets a closed menu and adds nothing, so the two cancels come from the first
  // Escape and the aside.
  expect(log).toEqual([0, 'edit', 1, undefined, 'cancel', 'cancel']);
});

it('can be opened and closed by its anchor', () => {
  const { menu } = open();
  const button = host.el.querySelector('button')!;
  const pressButton = () => {
    button.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
    button.click();
  };
  // Nothing listens to the button's click yet, so the menu closes itself by the one-time listener
  // that the pointerdown put on its anchor.
  pressButton();
  expect([menu.isOpen(), log]).toEqual([false, ['cancel']]);
  // This runs before the click reaches the anchor. When it hides the menu, the one-time listener
  // there is aborted with it.
  button.addEventListener('click', () => menu.setOpen(!menu.isOpen()));
  pressButton();
  expect(menu.isOpen()).toBe(true);
  pressButton();
  expect(menu.isOpen()).toBe(false);
});

it.each([
  [{ persistent: true }, [true, true]],
  [{ noBackdropDismiss: true }, [false, true]],
  [{ noEscDismiss: true }, [true, false]],
])('refuses what %o rules out, and shakes', (options, expected) => {
  const { menu } = open(options);
  const refused = [() => press('Escape'), pressAside].map((leave) => {
    // Opens the menu again if the first way has closed it, and does nothing if it was refused.
    menu.show();
    leave();
    const shakes = menu.el.classList.contains('q-animate--scale');
    vi.advanceTimersByTime(170);
    return menu.isOpen() && shakes;
  });
  expect(refused).toEqual(expected);
  // A closed menu no longer hears presses outside, so it must not shake either.
  menu.hide();
  pressAside();
  expect(menu.el.classList).not.toContain('q-animate--scale');
});

// The option that refuses a press aside also marks the layer as kept, and that spares the second
// menu.
it('goes when the user goes back, but for one that a press aside leaves open', () => {
  const { menu } = open();
  menu.show();
  uiChannel.trigger('page:back');
  expect(menu.isOpen()).toBe(false);
  const { menu: picker } = open({ noBackdropDismiss: true });
  picker.show();
  uiChannel.trigger('page:back');
  expect(picker.isOpen()).toBe(true);
});

it('leaves the keyboard to a view that it holds', () => {
  const { menu, item } = open({ onlyContainer: true });
  expect(document.activeElement).toBe(menu.el);
  item(0).focus();
  press('ArrowDown');
  expect(document.activeElement).toBe(item(0));
  // The arrow keys are left alone, but a click on an item is still a choice.
  item(1).click();
  expect(log).toEqual([1, undefined]);
});

it('can close when the pointer leaves it', () => {
  const { menu } = open({ closeOnMouseLeave: true });
  menu.hide();
  menu.show();
  menu.el.dispatchEvent(new MouseEvent('mouseleave'));
  // The mouseleave has already closed the menu and aborted its wheel listener, so only one cancel
  // is logged. The earlier hide is silent.
  document.body.dispatchEvent(new WheelEvent('wheel'));
  expect(log).toEqual(['cancel']);
});
