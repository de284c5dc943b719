import type { ClassicEvents } from '@classic/shell/events';
import type { TreeView } from '@classic/tree/tree-view';
import { getClassicController, loadClassicUnit } from '@/lib/classic';
import type { Id } from '@/lib/mvc';

/* The classic tree of sections, beside which the rules of documents stand in the dissemination module. */

const ANCHOR = 'tree_rub_menu';
const DISPLAYED: typeof ClassicEvents.ON_DISPLAYED_TREE = 'qiv:displayedTree';

/** The tree, in a page that has one. */
export async function findSectionTree(): Promise<TreeView | undefined> {
  if (!getClassicController()?.one(`#${ANCHOR}`)) return undefined;
  return (await loadClassicUnit('qivTreeView')).TreeView.find(ANCHOR);
}

/** Its counts are those of the rules. */
export function reloadSectionTree(): void {
  findSectionTree().then((tree) => tree?.reload(), console.error);
}

/** Runs once, when the next tree is drawn. Answers how to stop waiting. */
export function onceTreeIsDisplayed(run: () => void): () => void {
  const subscription = getClassicController()?.getY().once(DISPLAYED, run);
  return () => subscription?.detach();
}

const entryOf = (id: Id) =>
  getClassicController()
    ?.all(`#${ANCHOR} [data-tree-id]`)
    .find(({ dataset }) => dataset.treeId === String(id));

/** The name of a section whose entry is in sight, without the count behind it. */
export function sectionNameInTree(id: Id): string {
  return entryOf(id)?.dataset.label?.trim() ?? '';
}

/** Turns to a section as the user does. */
export function pressSectionInTree(id: Id): void {
  entryOf(id)?.click();
}
