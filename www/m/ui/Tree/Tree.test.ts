/*
 * Drives a small rendered tree by keys and clicks and reads the outcome from events, ARIA
 * attributes and `hidden`. The tests share the same nodes, Energy with two children and Health,
 * and differ in their options.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import Tree, { type TreeNode, type TreeOptions } from './Tree.view';

afterEach(() => document.body.replaceChildren());

function show(options: TreeOptions = {}) {
  const children = [
    { id: 'wind', name: 'Wind', href: '#wind' },
    { id: 'coal', name: 'Coal', disabled: true },
  ];
  // Energy starts closed, yet its children are in the page unless `drawsLate` is set, so `item`
  // finds them.
  const nodes = [
    { id: 1, name: 'Energy', children, expanded: false },
    { id: 2, name: 'Health' },
  ];
  const tree = new Tree<TreeNode>({ nodes, checkboxes: false, ...options }).render();
  document.body.append(tree.el);
  // Null for a node that isn't drawn, in spite of the `!`; the test of `drawsLate` relies on that.
  const item = (id: string | number) => tree.el.querySelector<HTMLElement>(`[data-id="${id}"]`)!;
  const press = (id: string | number, key: string) =>
    item(id).dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  return { tree, item, press };
}

it('a press selects a node once and follows its link; an action does neither', async () => {
  const { tree, item, press } = show({ actions: () => [{ name: 'pin', label: 'Pin', icon: 'star' }] });
  const heard: unknown[] = [];
  tree.on('select', ({ id }: TreeNode) => heard.push(id));
  tree.on('action', (name: string, { id }: TreeNode) => heard.push(`${name} ${id}`));
  press(2, ' ');
  // The key clicks the row, the row clicks its link, and that click bubbles back to the row: only
  // this second one selects.
  press('wind', 'Enter');
  press('coal', 'Enter');
  item(2).querySelector('button')!.click();
  expect([heard, tree.getValues()]).toEqual([[2, 'wind', 'pin 2'], { wind: 'Wind' }]);
  await vi.waitFor(() => expect(location.hash).toBe('#wind'));
});

it('a filter opens the way to what it finds, and a branch may refuse to close', () => {
  const { tree, item, press } = show({ canToggle: (_node, willOpen) => willOpen });
  tree.filter(({ name }) => name === 'Wind');
  // Energy fails the test itself but leads to Wind, so it stays visible.
  expect([1, 2, 'wind', 'coal'].map((id) => item(id).hidden)).toEqual([false, true, false, true]);
  press(1, 'ArrowLeft');
  expect(item(1).ariaExpanded).toBe('true');
  tree.filter();
  // `canToggle` is asked for keys and presses, not for this call, so the branch closes.
  tree.close(1);
  expect([item(1).ariaExpanded, item(2).hidden]).toEqual(['false', false]);
});

it('draws a branch when it opens, with rows and a choice that are its owner’s', () => {
  let chosen = 'wind';
  const { tree, item, press } = show({
    drawsLate: true,
    content: ({ name }) => html`<b>${name}</b>`,
    isChosen: ({ id }) => String(id) === chosen,
  });
  expect(item('wind')).toBeNull();
  press(1, 'ArrowRight');
  // With `isChosen` this only triggers "select"; `chosen` is still 'wind', so Health stays
  // unselected until the owner changes it and calls `showChoice`.
  press(2, 'Enter');
  expect([item('wind').querySelector('b')!.textContent, item(2).ariaSelected]).toEqual(['Wind', 'false']);
  chosen = '2';
  tree.showChoice();
  expect([item('wind').ariaSelected, item(2).ariaSelected]).toEqual(['false', 'true']);
});
