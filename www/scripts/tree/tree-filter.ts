import { foldText } from '@/lib/helpers/helpers-string';
import { lazy } from '@/lib/lazy';
import type { TreeWidget, WidgetNode } from './tree-widget';

const loadMark = lazy(() => import('mark.js'));

/** One letter is found nearly everywhere: drawing all of a very large tree would stop the page for many seconds. */
export const MOST_ROWS = 400;

/** Leaves in sight what holds the text or is in use, and the way there. Answers whether any name holds it. */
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
    return isWanted || node.isInUse || node.expanded;
  };
  visit(widget.getRoot());
  closeSurplus(widget);
  widget.render();
  return isFound;
}

/** The branches beyond the first rows wait, filtered, until the user opens them. What is in use stays in sight. */
function closeSurplus(widget: TreeWidget): void {
  const nodes = widget.getNodes();
  let rows = 0;
  for (const node of nodes) {
    node.expanded &&= rows < MOST_ROWS;
    if (node.expanded) rows += node.children.filter(({ hidden }) => !hidden).length;
  }
  for (const node of nodes) if (node.isInUse) for (const above of node.ancestors()) above.expanded = true;
}

/** Marks the text in a node's cell. Without its marks the filter still works. */
export function markText(node: WidgetNode, cell: HTMLElement, text: string): void {
  const wanted = foldText(text);
  if (!wanted || !foldText(node.name).includes(wanted)) return;
  const options = { className: 'tm--color-searchTerms', separateWordSearch: false, acrossElements: true };
  loadMark()
    .then((Mark) => new Mark(cell).mark(wanted, { ...options, exclude: ['.tree-count'] }))
    .catch(console.warn);
}
