/*
 * Tests overlay panes, with their wrappers and backdrops, and the layers that decide who answers
 * Escape, a press outside and "back". Open layers outlast a test unless they are closed, and the
 * one opened last goes first, so the tests close their layers and destroy their guards before the
 * next begins. Timers are faked because a backdrop fades in only after 10 ms.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { closeCover } from '@/lib/navigation/steps';
import { uiChannel } from '@/message-channels';
import InputGuard from './input-guard';
import { openLayer } from './layers';
import Overlay, { OverlayState } from './overlay';

class Page extends View {
  template() {
    return html`content`;
  }
}

const press = (key: string) => {
  // Without `cancelable`, `preventDefault` would have no effect, and the answer would be false
  // even when a layer took the key.
  const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
  document.body.dispatchEvent(event);
  return event.defaultPrevented;
};

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('stacks overlays with their backdrops, and gives the component back when one is destroyed', () => {
  const home = document.createElement('section');
  document.body.replaceChildren(home);
  const open = () => {
    const ref = Overlay().create(
      new OverlayState({ hasBackdrop: true, positionStrategy: { top: 5, center: 'vertically' } }),
    );
    // `attach` notes the parent that the element has now: that is where `destroy` puts it back.
    const view = new Page({ el: home.appendChild(document.createElement('div')) });
    ref.attach(view);
    return { ref, view };
  };
  const [lower, upper] = [open(), open()];
  // The count goes on for as long as the module lives, so only the difference is certain.
  // 'cdk-overlay-' has 12 characters; the number follows.
  expect(Number(upper.ref.pane.id.slice(12))).toBe(Number(lower.ref.pane.id.slice(12)) + 1);

  // After `home` come the two wrappers, each with its backdrop first and its pane last.
  const [, first, second] = document.body.children;
  expect([first!.lastElementChild, second!.lastElementChild]).toEqual([lower.ref.pane, upper.ref.pane]);
  const backdrop = second!.firstElementChild as HTMLElement;
  expect(backdrop.className).toBe('cdk-overlay-backdrop cdk-overlay-dark-backdrop');
  vi.advanceTimersByTime(10);
  expect(backdrop.classList).toContain('cdk-overlay-backdrop-showing');

  const clicked = vi.fn();
  const reached = vi.fn();
  upper.ref.on('backdrop:click', clicked);
  document.body.addEventListener('click', reached);
  backdrop.click();
  expect(clicked).toHaveBeenCalledWith(expect.any(MouseEvent), upper.ref);
  expect(reached).not.toHaveBeenCalled();

  // `top: 5` is written first and then overruled by the centring, so 5px becomes 50%. Placing the
  // pane again starts from an empty style.
  upper.ref.updatePosition();
  expect(upper.ref.pane.getAttribute('style')).toBe('top: 50%; transform: translateY(-50%);');
  upper.ref.destroy();
  lower.ref.destroy();
  expect(Array.from(document.body.children)).toEqual([home]);
  expect(home.contains(upper.view.el)).toBe(true);
});

it('lets only the layer opened last answer Escape and presses outside', () => {
  document.body.innerHTML = '<main><p></p><menu></menu></main><aside></aside>';
  const [text, menu, message] = ['p', 'menu', 'aside'].map((tag) => document.querySelector(tag)!);
  const log: string[] = [];
  const closeDialog = openLayer({ onEscape: () => log.push('dialog') });
  const closeMenu = openLayer({
    element: menu,
    onEscape: () => log.push('menu'),
    onPressOutside: () => log.push('outside'),
  });
  // Of these three presses, just one is logged as outside.
  for (const target of [menu, message, text]) {
    target!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  }
  expect(press('Escape')).toBe(true);
  closeMenu();
  // Closing twice must not take the dialog's layer with it: the next Escape still has to reach
  // that one.
  closeMenu();
  press('Escape');
  closeDialog();
  expect(press('Escape')).toBe(false);
  expect(log).toEqual(['outside', 'menu', 'dialog']);
});

it('closes what a press beside it closes by "back" on a phone, and nothing else with it', () => {
  // `close` is read when the picker closes, so it ends the layer opened last, not the first one.
  const closePicker = vi.fn(() => close());
  const open = () =>
    openLayer({ element: document.body, onEscape: closePicker, onPressOutside: closePicker });
  let close = open();
  expect(closeCover()).toBe(false);
  close();
  vi.spyOn(globalThis, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
  close = open();
  // The event alone closes nothing here; `closeCover` does, and since the picker then ends its
  // layer, a second call finds none.
  uiChannel.trigger('page:back');
  expect(closePicker).not.toHaveBeenCalled();
  expect([closeCover(), closeCover()]).toEqual([true, false]);
  expect(closePicker).toHaveBeenCalledOnce();
  vi.restoreAllMocks();
});

it('asks nobody about input when a press beside a layer doesn’t close it', () => {
  document.body.innerHTML = '<main></main><menu></menu>';
  const menu = document.querySelector('menu')!;
  const guard = new InputGuard(menu, () => true);
  // There is no `onPressOutside`, so the press has nothing to close, and the click arrives at once
  // without a question.
  const close = openLayer({ element: menu, coversPage: true });
  const hear = vi.fn();
  const main = document.querySelector('main')!;
  main.addEventListener('click', hear);
  main.click();
  expect(hear).toHaveBeenCalledOnce();
  close();
  guard.destroy();
});

it('keeps a press beside a panel from its work while somebody writes there', () => {
  document.body.innerHTML = '<main><button></button></main><aside></aside>';
  const [button, panel] = [document.querySelector('button')!, document.querySelector('aside')!];
  const log: string[] = [];
  button.addEventListener('click', () => log.push('click'));
  const guard = new InputGuard(panel);
  const onPressOutside = () => void log.push('outside');
  const close = openLayer({ element: panel, coversPage: true, onPressOutside });
  // `click()` sends no pointerdown, which is what a press outside is noticed by, so both are sent
  // in the order of a real press.
  const pressButton = () => {
    button.dispatchEvent(new Event('pointerdown', { bubbles: true }));
    button.click();
  };
  guard.noteInput();
  pressButton();
  expect(log).toEqual([]);
  // Once the input counts as saved, the same press is reported as outside first, and then its
  // click gets through.
  guard.noteSave();
  pressButton();
  expect(log).toEqual(['outside', 'click']);
  close();
  guard.destroy();
});

it('leaves Escape to what the component kit has opened above, and keeps it and the focus from what lies below', () => {
  document.body.innerHTML = '<div id="q-portal--dialog--1"><b></b></div><menu tabindex="-1"></menu>';
  const [kit, menu] = [document.querySelector('b')!, document.querySelector('menu')!];
  const heard: string[] = [];
  const hear = ({ type }: Event) => heard.push(type);
  document.body.addEventListener('focusin', hear);
  // The window comes last in bubbling, so it hears just the keys that nobody has stopped on the
  // way.
  window.addEventListener('keydown', hear);
  const onEscape = vi.fn();
  const close = openLayer({ onEscape });
  const pressAt = (element: Element) =>
    element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  pressAt(kit);
  expect([onEscape.mock.calls.length, heard]).toEqual([0, ['keydown']]);
  // `focusin` would bubble to the body, but it is kept from there. The Escape that follows is
  // answered and stopped as well, so `heard` stays as it was.
  menu.focus();
  pressAt(menu);
  expect([onEscape.mock.calls.length, heard]).toEqual([1, ['keydown']]);
  close();
  document.body.removeEventListener('focusin', hear);
  window.removeEventListener('keydown', hear);
});
