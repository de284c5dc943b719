/*
 * Shows a tree with a root for all types, the types below it and their categories below those, and
 * tells its owner which node was chosen. The store's answer becomes tree nodes in toNode, whose
 * ids are built by nodeIdOf and can be read back by chosenOf. The tree calls loadTypes to fill
 * itself. When the grid list changes, the same loading runs again, but its result is merged into
 * the nodes on show, so that the tree isn't rebuilt.
 */
import type { EntityType } from '@/corvex/models/entity.model';
import type { TypesTreeNode } from '@/corvex/stores/entity.store';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { gridListChannel, mainChannel } from '@/message-channels';
import Tree, { type TreeNode } from '@/ui/Tree/Tree.view';

export type ObjectType = 'entities' | 'entity-link-types' | 'custom-fields';

export interface ChosenNode {
  nodeType: 'root' | TypesTreeNode['nodeType'];
  parentEntityTypeId?: EntityType;
}

interface TypeNode extends TreeNode {
  chosen: ChosenNode & { id?: Id };
}

const ROOT = 'all';

/** Names a node of the tree, also for the next visit. */
export function nodeIdOf(id: Id | undefined, { nodeType, parentEntityTypeId }: ChosenNode): string {
  // The root has a fixed name, whatever id is given.
  if (nodeType === 'root') return ROOT;
  // A type 'Person' is named "Person", its category 5 "Person/5", and its group without a category
  // "Person/". The slash is kept even then, as it tells that group from the type itself.
  return nodeType === 'entityType' ? String(id) : `${parentEntityTypeId}/${id ?? ''}`;
}

/**
 * Reads back what nodeIdOf wrote. "Person/a/b" splits into the type "Person" and the category
 * "a/b", while "Person/" leaves an empty category, which becomes an undefined id.
 */
export function chosenOf(nodeId: string): ChosenNode & { id?: Id } {
  // The name that users gave a category may hold a slash, too.
  const [type, ...category] = nodeId.split('/');
  // This has to come before the test for a missing category, since the root's name holds no slash
  // and would pass for a type.
  if (nodeId === ROOT) return { nodeType: 'root' };
  if (category.length === 0) return { nodeType: 'entityType', id: type };
  return {
    nodeType: 'entityCategory',
    parentEntityTypeId: type as EntityType,
    id: category.join('/') || undefined,
  };
}

/**
 * Works down through the children. They are kept as soon as one of them has an id, and then the
 * one without a category is kept too.
 */
function toNode(given: TypesTreeNode): TypeNode {
  const { id, nodeType, name, count, children = [] } = given;
  const isType = nodeType === 'entityType';
  return {
    id: nodeIdOf(id, given),
    name: isType ? t(`main:entity.entity-types.${id}`) : name || t('main:entity.admin.text.no-category'),
    count,
    chosen: given,
    expanded: false,
    // Where nothing has a category there is nothing to choose.
    ...(children.some((child) => child.id) && { children: children.map(toNode) }),
  };
}

/**
 * Puts a node before its descendants, in one list.
 */
const flat = (nodes: readonly TypeNode[]): TypeNode[] =>
  nodes.flatMap((node) => [node, ...flat(node.children ?? [])]);

interface TypesMenuOptions {
  objectType?: ObjectType;
  /** The node that is chosen at first. */
  chosen?: string;
}

/** The types of entities, with how much there is of each. Triggers "selected" with id and node, and "entities:count". */
export default class TypesMenuView extends View<TypesMenuOptions> {
  declare private tree: Tree<TypeNode>;

  initialize() {
    this.listenTo(gridListChannel, 'list:change', () => this.refreshCounts().catch(console.warn));
  }

  regions() {
    return { tree: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  onRender() {
    const name = t('main:entity.admin.text.all-types');
    this.tree = new Tree<TypeNode>({
      root: { id: ROOT, name, hasChildren: true, chosen: { nodeType: 'root' } },
      load: () => this.loadTypes(),
      checkboxes: false,
      values: { [this.options.chosen ?? ROOT]: name },
      label: t('main:entity.admin.text.types'),
    });
    this.listenTo(this.tree, 'select', ({ chosen }: TypeNode) =>
      this.triggerMethod('selected', chosen.id, chosen),
    );
    this.showChildView('tree', this.tree);
  }

  private async loadTypes(): Promise<TypeNode[]> {
    const types = await mainChannel.request('store:entity:getTypesTree', {
      objectType: this.options.objectType,
    });
    // Without a choice the root counts as chosen, and then no type starts open.
    const { chosen = ROOT } = this.options;
    // A type starts open when the choice lies beneath it: "Person/5" begins with "Person/" and
    // opens Person, while "Person" alone doesn't.
    const nodes = types
      .map(({ attributes }) => toNode(attributes))
      .map((node) => ({ ...node, expanded: chosen.startsWith(`${node.id}/`) }));
    // Adds up the types alone. Their categories are parts of them and would be counted twice:
    // types with 3 and 4 give 7.
    const count = nodes.reduce((sum, node) => sum + node.count!, 0);
    // The view may have been destroyed during the request, and then there is no tree to update and
    // nobody to tell.
    if (!this.isDestroyed()) {
      this.tree.update(ROOT, { count });
      this.triggerMethod('entities:count', count);
    }
    return nodes;
  }

  /** What is open and chosen stays so. */
  private async refreshCounts(): Promise<void> {
    // Loading also brings the root's total up to date, so the steps below deal with types and
    // categories alone.
    const nodes = await this.whileAlive(this.loadTypes());
    const counts = new Map(flat(nodes).map(({ id, count }) => [id, count]));
    // Takes the tree's own nodes, not the loaded ones, because the new counts must land on the
    // objects that the tree shows. A type that the tree doesn't know is left out.
    const shown = flat(nodes.flatMap(({ id }) => this.tree.getNode(id) ?? []));
    for (const node of shown) {
      // A category that is missing from the new answer stays in the tree with a count of 0.
      node.count = counts.get(node.id) ?? 0;
      this.tree.update(node.id);
    }
    for (const type of nodes) this.addNewCategories(type);
  }

  private addNewCategories({ id, children = [] }: TypeNode): void {
    const type = this.tree.getNode(id);
    if (!type) return;
    const known = type.children ?? [];
    // Compared by id: with 1 and 2 known and 2 and 3 loaded, 3 alone is added.
    const added = children.filter((category) => !known.some((other) => other.id === category.id));
    // Set even if nothing is drawn below, so that the new categories are there when the branch is
    // opened and count as known at the next refresh.
    type.children = [...known, ...added];
    // A branch is drawn when it is first opened; a type without categories has none to open.
    if (!known[0] || this.tree.getNode(known[0].id))
      for (const category of added) this.tree.add(category, id);
  }
}
