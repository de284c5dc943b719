/*
 * Mounts the two action menus into the test document and drives them by clicks, keys and focus,
 * then reads the outcome from the page and from what the callbacks got. Entries are looked up in
 * the whole document, because the kit puts an open menu in the body and not beside its button.
 * Opening and closing take time, so the tests let the rows appear or go before they act on them.
 * Each test destroys its own menu, and the body is emptied after it.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { h } from 'vue';
import { createComponent } from '@/lib/vue';
import ActionsBtnMenu from './ActionsBtnMenu.vue';
import ActionsMenu from './ActionsMenu.vue';

afterEach(() => document.body.replaceChildren());

/**
 * Separators count too, so an index here is the index in the list of actions.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('.q-menu .q-item, .q-menu .q-separator')];

it('opens from its button without pressing what lies around it, and runs or announces a choice', async () => {
  const log: unknown[] = [];
  const actions = [
    { label: 'Edit', value: 'unheard', fn: () => log.push('edit') },
    { separator: true, label: 'unseen' },
    { customContent: '<b onclick="x()">Custom</b>', label: 'unseen' },
    { label: '<i>Share</i>', value: 7, itemClass: 'bg-warning' },
  ];
  const row = document.body.appendChild(document.createElement('div'));
  row.addEventListener('click', () => log.push('row'));
  const menu = createComponent(ActionsBtnMenu, {
    actions,
    btnProps: { size: 'md' },
    onShow: () => log.push('show'),
    onActionClick: (value: unknown) => log.push(value),
  });
  menu.mount(row);
  const button = row.querySelector('button')!;
  expect(button.className).toMatch(/q-btn--round.*print-hide/);

  // Opens the menu afresh and waits for all four rows, since a click before that would find
  // nothing to press.
  const choose = async (index: number) => {
    button.click();
    await vi.waitFor(() => expect(rows()).toHaveLength(4));
    rows()[index]!.click();
  };
  // Custom content is no choice: the click logs nothing and leaves the menu open, so "Edit" can be
  // pressed below without opening it again.
  await choose(2);
  expect(rows()[2]!.querySelector('b')!.outerHTML).toBe('<b>Custom</b>');
  expect([rows()[1]!.textContent, rows()[3]!.textContent, rows()[3]!.className]).toEqual([
    '',
    '<i>Share</i>',
    expect.stringContaining('bg-warning'),
  ]);
  rows()[0]!.click();
  await vi.waitFor(() => expect(rows()).toHaveLength(0));
  await choose(3);
  // "row" is missing although the button sits inside it, so its clicks stop there. "unheard" is
  // missing because an action with fn doesn't announce its value.
  expect(log).toEqual(['show', 'edit', 'show', 7]);
  menu.destroy();
});

it('stays open after a double click on its button, which the first entry has come over', async () => {
  const run = vi.fn();
  const menu = createComponent(ActionsBtnMenu, { actions: [{ label: 'Edit', fn: run }] });
  menu.mount(document.body.appendChild(document.createElement('div')));
  // The detail of a click is its count in a row: 2 marks the second half of a double click, which
  // the entry has to ignore.
  const press = (element: Element, detail: number) =>
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  press(document.querySelector('button')!, 1);
  await vi.waitFor(() => expect(rows()).toHaveLength(1));
  press(rows()[0]!, 2);
  expect(run).not.toHaveBeenCalled();
  press(rows()[0]!, 1);
  expect(run).toHaveBeenCalledOnce();
  menu.destroy();
});

it('gives the focus back to its button after a key, not to what can be focused around it', async () => {
  const card = document.body.appendChild(document.createElement('div'));
  // Makes the card a nearer candidate for the focus than the body, so the test fails if the button
  // isn't marked as focusable when the menu opens.
  card.tabIndex = 0;
  const button = card.appendChild(document.createElement('button'));
  const menu = createComponent(ActionsMenu, { actions: [{ label: 'Edit' }] });
  menu.mount(button);
  button.focus();
  button.click();
  await vi.waitFor(() => expect(rows()).toHaveLength(1));
  // Key code 27 is Escape. Both halves of the press go to whatever has the focus at that moment.
  for (const type of ['keydown', 'keyup'])
    document.activeElement!.dispatchEvent(new KeyboardEvent(type, { keyCode: 27, bubbles: true }));
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
  menu.destroy();
});

it('leaves the focus to the field that whoever chooses at once goes on to', async () => {
  vi.useFakeTimers();
  const button = document.body.appendChild(document.createElement('button'));
  const field = document.body.appendChild(document.createElement('input'));
  const menu = createComponent(ActionsMenu, { actions: [{ label: 'Edit' }] });
  menu.mount(button);
  button.focus();
  button.click();
  await vi.advanceTimersByTimeAsync(50);
  rows()[0]!.click();
  await vi.advanceTimersByTimeAsync(50);
  expect(document.activeElement).toBe(button);
  field.focus();
  // Runs the timers that closing has left behind; none of them may pull the focus back from the
  // field.
  await vi.advanceTimersByTimeAsync(1000);
  expect(document.activeElement).toBe(field);
  menu.destroy();
  vi.useRealTimers();
});

it('opens by hand, at the element on which it is mounted', async () => {
  const onShow = vi.fn();
  const anchor = document.body.appendChild(document.createElement('div'));
  let opened: { show(): void; hide(): void } | undefined;
  const component = () =>
    h(ActionsMenu, {
      actions: [{ label: 'One' }],
      end: true,
      onShow,
      ref: (instance) => (opened = instance as unknown as typeof opened),
    });
  const menu = createComponent(component, {});
  menu.mount(anchor);
  opened!.show();
  await vi.waitFor(() => expect(rows()).toHaveLength(1));
  expect(onShow).toHaveBeenCalledOnce();
  menu.destroy();
  // Checked without waiting: destroying an open menu takes its rows away at once.
  expect(rows()).toHaveLength(0);
});
