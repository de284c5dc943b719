import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import Tree, { type TreeNode, type TreeOptions } from './Tree.view';

afterEach(() => document.body.replaceChildren());

function show(options: TreeOptions = {}) {
  const children = [
    { id: 'wind', name: 'Wind', href: '#wind' },
    { id: 'coal', name: 'Coal', disabled: true },
  ];
  const nodes = [
    { id: 1, name: 'Energy', children, expanded: false },
    { id: 2, name: 'Health' },
  ];
  const tree = new Tree<TreeNode>({ nodes, checkboxes: false, ...options }).render();
  document.body.append(tree.el);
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
  press('wind', 'Enter');
  press('coal', 'Enter');
  item(2).querySelector('button')!.click();
  expect([heard, tree.getValues()]).toEqual([[2, 'wind', 'pin 2'], { wind: 'Wind' }]);
  await vi.waitFor(() => expect(location.hash).toBe('#wind'));
});

it('a filter opens the way to what it finds, and rows of their own follow their branches', () => {
  const { tree, item, press } = show({
    content: ({ name }, isOpen) => html`<b>${name} ${isOpen ? 'open' : 'closed'}</b>`,
    canToggle: (_node, willOpen) => willOpen,
  });
  tree.filter(({ name }) => name === 'Wind');
  expect([1, 2, 'wind', 'coal'].map((id) => item(id).hidden)).toEqual([false, true, false, true]);
  press(1, 'ArrowLeft');
  expect(item(1).querySelector('b')!.textContent).toBe('Energy open');
  tree.filter();
  tree.close(1);
  expect([item(1).querySelector('b')!.textContent, item(2).hidden]).toEqual(['Energy closed', false]);
});
