/*
 * Checks the helpers for tool item records on their own, then the components that draw them,
 * mounted in the page and clicked. `mount` puts a component on a new element of the body and keeps
 * its handle, which the hook after each test uses to destroy it. The menu opens later than the
 * click, so its test waits for the items.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { nextTick, type Component } from 'vue';
import { createComponent, type ComponentHandle } from '@/lib/vue';
import ActionsBtnInline from './ActionsBtnInline.vue';
import BtnDropdownToolItem from './BtnDropdownToolItem.vue';
import BtnToolItem from './BtnToolItem.vue';
import { getToolItemBtnProps, isToolItemDisabled, isToolItemVisible } from './mixins';

let handle: ComponentHandle | undefined;

function mount(component: Component, props: Record<string, unknown>): HTMLElement {
  const place = document.body.appendChild(document.createElement('div'));
  handle = createComponent(component, props);
  handle.mount(place);
  return place;
}

afterEach(() => {
  handle?.destroy();
  document.body.replaceChildren();
});

describe('a tool item', () => {
  it('is shown and enabled unless it says something else', () => {
    // A given `visible` counts by its truth, so `0` and an empty string hide the item; a record
    // without it is shown.
    expect(
      [undefined, {}, { visible: 0 }, { visible: '' }, { visible: true }].map(isToolItemVisible),
    ).toEqual([false, true, false, false, true]);
    expect([undefined, {}, { disabled: 1 }].map(isToolItemDisabled)).toEqual([true, false, true]);
  });

  // The columns are the item, the settings of the bar and the result. An outline keeps `flat` from
  // being added, `round` does the same for `rounded`, and an explicit false stays.
  it.each([
    [{}, undefined, { flat: true, rounded: true }],
    [
      { btnProps: { outline: true, size: 'sm' } },
      { size: 'lg' },
      { outline: true, size: 'lg', rounded: true },
    ],
    [{ btnProps: { flat: false } }, { round: true }, { flat: false, round: true }],
    [undefined, { rounded: false }, { flat: true, rounded: false }],
  ])('%o with %o looks like %o', (item, props, expected) => {
    expect(getToolItemBtnProps(item, props)).toEqual(expected);
  });

  it('shows its label as text or as the name of its icon, and runs its handler', () => {
    const handler = vi.fn();
    const onClick = vi.fn();
    const toolItem = { label: 'Print', icon: 'print', handler };
    const button = mount(BtnToolItem, { toolItem, onClick }).querySelector('button')!;
    expect([button.textContent.trim(), button.getAttribute('aria-label')]).toEqual(['', 'Print']);
    button.click();
    // One call each, without arguments: neither gets the click event.
    expect([handler.mock.calls, onClick.mock.calls]).toEqual([[[]], [[]]]);
    expect(mount(BtnToolItem, { toolItem, showAs: 'button' }).textContent).toContain('Print');
    expect(mount(BtnToolItem, {}).innerHTML).toBe('<span></span>');
  });
});

it('offers the first visible item as a button and the others in a menu, where disabled ones do nothing', async () => {
  const log: string[] = [];
  const item = (name: string, more = {}) => ({ name, label: name, handler: () => log.push(name), ...more });
  // `hidden` is passed over, so `a` becomes the button and two items are left for the menu.
  const toolItems = [item('hidden', { visible: false }), item('a'), item('b'), item('c', { disabled: true })];
  const [first, more] = mount(BtnDropdownToolItem, { toolItems }).querySelectorAll('button');
  first!.click();
  more!.click();
  await vi.waitFor(() => expect(document.querySelectorAll('[role=menuitem]')).toHaveLength(2));
  const [b, c] = document.querySelectorAll<HTMLElement>('[role=menuitem]');
  // The disabled item is pressed while the menu is still open, and must leave no trace in the log.
  c!.click();
  b!.click();
  await nextTick();
  expect(log).toEqual(['a', 'b']);
});

it('runs the functions of a row of buttons, or announces their values', () => {
  const fn = vi.fn();
  const onActionClick = vi.fn();
  // An action with a function is run and not announced, even though it has a value; one with
  // neither announces undefined.
  const actions = [{ icon: 'pencil', fn, value: 1 }, { icon: 'plus', value: 2 }, { icon: 'share' }];
  for (const button of mount(ActionsBtnInline, { actions, onActionClick }).querySelectorAll('button')) {
    button.click();
  }
  expect([fn.mock.calls, onActionClick.mock.calls]).toEqual([[[]], [[2], [undefined]]]);
});
