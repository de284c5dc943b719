import type { WidgetDoc } from '@/ui/core/widget-doc';
import Tree, { type TreeNode } from './Tree.view';

const load = async (parent?: TreeNode): Promise<TreeNode[]> => {
  await new Promise((resolve) => setTimeout(resolve, 300));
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
          isOpenToChoice: ({ id }) => id !== '0',
          label: 'Sections',
        }),
    },
  ],
  options: [
    { name: 'load(parent)', text: 'Answers what is below a node, or at the top.' },
    { name: 'root', text: 'A node above all others.' },
    { name: 'values, multiple', text: 'What is ticked at the start, by id; whether several can be.' },
    { name: 'isOpenToChoice(node)', text: 'Whether a node can be ticked.' },
    { name: 'label', text: 'Names the tree for those who hear the page.' },
  ],
  events: [
    { name: 'check', text: 'The names of the ticked nodes by their ids.' },
    { name: 'loaded, open', text: 'The node of the branch.' },
  ],
  methods: [
    { name: 'getValues(), setValues(values)', text: 'The names of the ticked nodes by their ids.' },
    { name: 'open(id), close(id)', text: 'A branch.' },
    { name: 'getCurrent()', text: 'The node that has the focus, or would get it.' },
    { name: 'showFound(search)', text: 'Shows what a search finds; without one, the whole tree again.' },
  ],
} satisfies WidgetDoc;
