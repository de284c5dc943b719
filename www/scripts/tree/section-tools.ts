/*
 * Changes sections on the server and then carries the result into the trees that show them. A
 * toolbar button or the picker's add button starts an action, the name editor or a dialog gets the
 * user's answer, and a request follows. Only after that request succeeds do the records and widget
 * nodes change, so a failed one leaves the trees as they were. Each changed tree is then redrawn
 * and its controller told, which refreshes its pins and lists. The toolbar keeps the chosen node
 * between clicks and enables what fits it.
 */
import { showConfirmDialog } from '@classic/dialogs/messages';
import { change } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { getModuleRight, type Right } from '@classic/shell/settings';
import { html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { iconButton } from '@/ui/core/icon-button';
import type { jsonTreeView } from './json-tree-view';
import { editName } from './name-editor';
import { childrenOf, isRoot, keyOf, Kind, subtree, type DataNode } from './tree-data';
import type { WidgetNode } from './tree-widget';

/**
 * Types only: these entries tell `change` which fields each action takes and what its answer
 * holds.
 */
declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.add_rub': { fields: { id_parent: Id; name: string }; payload: { id: Id } };
    'main.rename_rub': { fields: { id_rubrique: Id; name: string } };
    'main.delete_rub': { fields: { id_rubrique: Id } };
  }
}

/**
 * Call it after the records have changed: the controller rebuilds its lists from them while it
 * handles the event, and drops a deleted id from selection and pins.
 */
function showChange(tree: jsonTreeView, id: Id, isDeleted = false): void {
  tree.redraw();
  tree.controller.trigger('section-changed', { id, isDeleted });
}

function insert(tree: jsonTreeView, parent: WidgetNode, record: DataNode): void {
  const above = tree.recordOf(parent);
  // A new array is stored because `s` may be absent or an object with keys: `{ a: x }` becomes
  // `[x, record]`. Pushing onto what `childrenOf` returns could be lost.
  above.s = [...childrenOf(above), record];
  if (tree.only_view_rubs) tree.only_view_rubs.push(String(record.r));
  tree.addnodes(record, parent);
  showChange(tree, record.r);
}

function takeOut(tree: jsonTreeView, node: WidgetNode): void {
  const record = tree.recordOf(node);
  // The entry above it may not be its parent, which can be one that the user doesn't see.
  const root = tree.controller.getData('tree');
  // `includes` compares objects, not ids, so this needs the very record that the data tree holds.
  const parent = root && subtree(root).find((each) => childrenOf(each).includes(record));
  if (parent) parent.s = childrenOf(parent).filter((each) => each !== record);
  node.remove();
  showChange(tree, record.r, true);
  // Without the section, the tree may have marked its root.
  const marked = tree.treeWidget?.getNodes().find(({ selected }) => selected);
  tree.offerToolsFor(marked ? keyOf(tree.recordOf(marked)) : '');
}

export function addSection(tree: jsonTreeView, parent: WidgetNode): void {
  const above = tree.recordOf(parent);
  editName(parent, {
    label: T('main_tree_new_name'),
    async save(name) {
      const { YUIParam } = await change('main.add_rub', { id_parent: above.r, name });
      const record: DataNode = { r: YUIParam.id, n: name, i: Kind.WRITABLE };
      parent.expanded = true;
      // The tree in which the user works always gets the section, others only if they include
      // subsections. Each gets its own copy, because lookups write a breadcrumb into records and a
      // rename changes them tree by tree.
      for (const [each, node] of tree.placesOf(above))
        if (each === tree || each.include_subsections) insert(each, node, { ...record });
      tree.options.onSectionCreated?.(record);
      // The new entry is taken to be the last child of its parent.
      return parent.children.at(-1);
    },
  });
}

function renameSection(tree: jsonTreeView, node: WidgetNode): void {
  const record = tree.recordOf(node);
  editName(node, {
    label: T('main_tree_name'),
    name: record.n,
    async save(name) {
      await change('main.rename_rub', { id_rubrique: record.r, name });
      for (const [each, same] of tree.placesOf(record)) {
        // The widget's data and that tree's record both take the name: the controller's lists read
        // the record, not the widget.
        same.data.name = each.recordOf(same).n = name;
        showChange(each, record.r);
      }
      return node;
    },
  });
}

function deleteSection(tree: jsonTreeView, node: WidgetNode): void {
  const record = tree.recordOf(node);
  const remove = async () => {
    await change('main.delete_rub', { id_rubrique: record.r });
    // Every tree that shows the section loses it, not just the one where the user confirmed.
    for (const place of tree.placesOf(record)) takeOut(...place);
    return true;
  };
  showConfirmDialog(
    htmlLabel('main_tree_delete_question', node.name),
    remove,
    htmlLabel('main_tree_delete'),
    {
      validateLabel: htmlLabel('main_delete'),
    },
  );
}

function toolButton(icon: string, label: string, onClick: () => void): HTMLButtonElement {
  const button = createNode<HTMLButtonElement>(iconButton(icon, label));
  button.addEventListener('click', onClick);
  return button;
}

/** Fills the place that a picker's page has for adding a section; without anything to do, it stays empty. */
export function showAddButton(add?: () => void): void {
  const button =
    add && Object.assign(toolButton('icon-plus', T('main_tree_add'), add), { id: 'treebuttonaddid' });
  // The empty text matters: `replaceChildren(undefined)` would write the word "undefined" into the
  // page.
  byId('add_rub_tree')?.replaceChildren(button ?? '');
}

/**
 * `right` depends on the user and is checked once, when the bar is built; `fits` depends on the
 * entry and is checked at each choice.
 */
interface Tool {
  icon: string;
  label: string;
  right: Right;
  fits(record: DataNode): boolean;
  run(tree: jsonTreeView, node: WidgetNode): void;
}

const isWritable = ({ i }: DataNode) => i === Kind.WRITABLE;
/**
 * The root can take new sections, but can't be renamed or deleted itself.
 */
const isOwnSection = (record: DataNode) => isWritable(record) && !isRoot(record);

/**
 * A function, so that labels are looked up when a bar is built and not when the module loads.
 */
const tools = (): Tool[] => [
  { icon: 'icon-plus', label: T('main_tree_add'), right: 'add', fits: isWritable, run: addSection },
  {
    icon: 'icon-pencil',
    label: T('main_tree_rename'),
    right: 'edit',
    fits: isOwnSection,
    run: renameSection,
  },
  {
    icon: 'icon-trash',
    label: T('main_tree_delete'),
    right: 'delete',
    fits: isOwnSection,
    run: deleteSection,
  },
];

/** Adds to, renames and deletes the section that the user chose last. */
export class TreeViewSectionToolsBar {
  private node?: WidgetNode;
  private readonly buttons = new Map<Tool, HTMLButtonElement>();

  constructor(private readonly tree: jsonTreeView) {
    const bar = createNode(
      html`<div class="qiv-tree__tools" role="group" aria-label="${T('main_tree_tools')}"></div>`,
    );
    for (const tool of tools().filter(({ right }) => getModuleRight('diff', right))) {
      // The node is read at the click, so one listener serves whichever entry is chosen by then.
      const run = () => this.node && tool.run(tree, this.node);
      this.buttons.set(tool, bar.appendChild(toolButton(tool.icon, tool.label, run)));
    }
    // Where the page has no place for it, it stands above the entries.
    const place = byId(`${tree.anchor}_treetoolsbar`);
    if (place) showFragment(place, bar);
    else tree.treeWidget?.element.before(bar);
    // Has to follow the loop above, since it disables the buttons that are already in the map.
    this.state('');
  }

  /** Takes a node's key, or its id and its kind. */
  state(key: Id, kind?: Id): void {
    // Must give the same form as `keyOf`: id 12 of kind 1 becomes "1_12", while a key given alone
    // is used as it is.
    this.node = this.tree.getNodeByKey(kind === undefined ? String(key) : `${kind}_${key}`);
    const record = this.node && this.tree.recordOf(this.node);
    // Without a node all buttons are disabled. For a writable root only adding stays enabled.
    for (const [tool, button] of this.buttons) button.disabled = !record || !tool.fits(record);
  }
}
