/*
 * Describes the tree for the widget docs with three live examples. Two draw on `load`, which
 * invents sections after a short wait; the third gives its nodes at once and keeps a state of its
 * own beside the tree: an action changes that state, and the row is then drawn again from it.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import Tree, { type TreeNode } from './Tree.view';

const load = async (parent?: TreeNode): Promise<TreeNode[]> => {
  // Keeps a branch waiting for 300 ms, so that its waiting bar can be seen.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // The length of the path limits the depth: at the top 'Section ' has 8 characters, below
  // 'Section 1' it is 'Section 1.' with 10, and below 'Section 1.1' it has 12, which is no longer
  // under 12, so the nodes of the third level have no children.
  const path = parent ? `${parent.name}.` : 'Section ';
  return [1, 2, 3].map((number) => ({
    id: `${path}${number}`,
    name: `${path}${number}`,
    hasChildren: path.length < 12,
    count: number * 4,
  }));
};

export default {
  name: 'Tree',
  set: 'Material look',
  text: 'Nodes with check boxes, each branch loaded when it opens. The arrow keys move and open, the space bar ticks.',
  examples: [
    { title: 'Several can be ticked', view: () => new Tree({ load, multiple: true, label: 'Sections' }) },
    {
      title: 'One below a root',
      text: 'The root itself can’t be ticked.',
      view: () =>
        new Tree({
          load: () => load(),
          root: { id: '0', name: 'All sections', hasChildren: true },
          // The root gets no check box, and a press on its row opens or closes it instead.
          isOpenToChoice: ({ id }) => id !== '0',
          label: 'Sections',
        }),
    },
    {
      title: 'Icons, links and actions',
      text: 'Without check boxes a press selects a node.',
      view: () => {
        // Holds the node objects themselves. That works because `update` changes a node in place
        // and the event hands over the same object.
        const pinned = new Set<TreeNode>();
        // Energy has children and no `expanded`, so it starts open and shows Wind, selected
        // through `values`.
        const tree = new Tree<TreeNode>({
          label: 'Sections',
          checkboxes: false,
          values: { wind: 'Wind' },
          nodes: [
            {
              id: 'energy',
              name: 'Energy',
              icon: 'folder',
              count: 12,
              children: [
                { id: 'wind', name: 'Wind', icon: 'folder', count: 7 },
                { id: 'coal', name: 'Coal', icon: 'lock', disabled: true },
              ],
            },
            { id: 'guides', name: 'Guides', icon: 'link', href: '#/guides' },
          ],
          // Asked again whenever a row is drawn, so `pressed` follows the set.
          actions: (node) => [{ name: 'pin', label: 'Pin', icon: 'star', pressed: pinned.has(node) }],
        });
        return tree.on('action', (_name: string, node: TreeNode) => {
          // `delete` answers true if the node was pinned: a first press adds it, a second takes it
          // out.
          if (!pinned.delete(node)) pinned.add(node);
          // Has to come after the change of the set; without changes to the node it just draws the
          // row again.
          tree.update(node.id);
        });
      },
    },
  ],
  options: [
    {
      name: 'nodes',
      text: 'The nodes at the top, when they are known. A node has id, name, children, count, icon, title, href, className, disabled, expanded.',
    },
    { name: 'checkboxes', text: 'With false, a press selects a node.' },
    {
      name: 'actions(node)',
      text: 'Buttons and links at the end of its row: name, label, icon, href, pressed.',
    },
    { name: 'content(node)', text: 'Markup in place of icon, name and number.' },
    { name: 'drawsLate', text: 'The children of a closed node are drawn when it first opens.' },
    { name: 'isChosen(node)', text: 'The owner keeps the choice, and calls showChoice() when it changes.' },
    { name: 'canToggle(node, willOpen)', text: 'False keeps a branch as it is.' },
    { name: 'load(parent)', text: 'Answers what is below a node, or at the top.' },
    { name: 'root', text: 'A node above all others.' },
    { name: 'values, multiple', text: 'What is ticked at the start, by id; whether several can be.' },
    { name: 'isOpenToChoice(node)', text: 'Whether a node can be ticked.' },
    { name: 'label', text: 'Names the tree for those who hear the page.' },
  ],
  events: [
    { name: 'check', text: 'The names of the ticked nodes by their ids.' },
    { name: 'select', text: 'The node that was pressed.' },
    { name: 'action', text: 'The name of the action, and its node.' },
    { name: 'loaded, open, close', text: 'The node of the branch.' },
  ],
  methods: [
    { name: 'getValues(), setValues(values)', text: 'The names of the ticked nodes by their ids.' },
    { name: 'open(id), close(id)', text: 'A branch.' },
    { name: 'getNode(id), update(id, changes), add(node, parentId), removeNode(id)', text: 'One node.' },
    { name: 'reveal(id), filter(test)', text: 'Opens the way to a node; hides those that fail a test.' },
    { name: 'getCurrent()', text: 'The node that has the focus, or would get it.' },
    { name: 'showFound(search)', text: 'Shows what a search finds; without one, the whole tree again.' },
  ],
} satisfies WidgetDoc;
