import { foldText } from '@/lib/helpers/helpers-string';
import { lazy } from '@/lib/lazy';
import type { TreeWidget, WidgetNode } from './tree-widget';

const loadMark = lazy(() => import('mark.js'));

/** Leaves in sight what holds the text or is selected, and the way there. Answers whether any name holds it. */
export function filterNodes(widget: TreeWidget, text: string): boolean {
  const wanted = foldText(text);
  let isFound = false;
  const visit = (node: WidgetNode): boolean => {
    const isWanted = node.depth >= 0 && foldText(node.name).includes(wanted);
    const kept = node.children.map(visit);
    node.expanded = kept.includes(true);
    // A branch that stays closed keeps its nodes, so that there is something to see when the user opens it.
    const hidesOthers = node.expanded || node.depth < 0;
    for (const [index, child] of node.children.entries()) child.hidden = hidesOthers && !kept[index];
    isFound ||= isWanted;
    return isWanted || node.selected || node.expanded;
  };
  visit(widget.getRoot());
  widget.render();
  // Without its marks the filter still works.
  if (wanted) markText(widget, wanted).catch(console.warn);
  return isFound;
}

async function markText(widget: TreeWidget, wanted: string): Promise<void> {
  // A newer filter draws new cells, and these are out of the page then.
  const cells = widget
    .getDrawnNodes()
    .flatMap((node) => (foldText(node.name).includes(wanted) && node.getContentEl()) || []);
  const Mark = await loadMark();
  const options = { className: 'tm--color-searchTerms', separateWordSearch: false, acrossElements: true };
  // One at a time: across elements, the time grows faster than the text.
  for (const cell of cells) new Mark(cell).mark(wanted, { ...options, exclude: ['.tree-count'] });
}
