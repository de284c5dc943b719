/*
 * Publishes the tree view, its JSON variant and section toolbar, together with the page handlers
 * for clicking, selecting and unselecting nodes. The dialog unit, and the tab view beneath it, are
 * evaluated first.
 */
import './qivDialog';
import { publish } from '@classic/shell/publish';
import { jsonTreeView } from '@classic/tree/json-tree-view';
import {
  filterFiltersByRubriqueId,
  getSelectRub,
  myspaceClicked,
  rubClicked,
  rubSelected,
  treeNodeClickController,
  unselectAll,
} from '@classic/tree/page-handlers';
import { TreeViewSectionToolsBar } from '@classic/tree/section-tools';
import { TreeView } from '@classic/tree/tree-view';

export default publish({
  TreeView,
  jsonTreeView,
  TreeViewSectionToolsBar,
  treeNodeClickController,
  rubClicked,
  myspaceClicked,
  rubSelected,
  getSelectRub,
  unselectAll,
  filterFiltersByRubriqueId,
});
