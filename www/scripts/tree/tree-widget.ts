import { armHandlers, disarmHandlers } from '@classic/shell/markup/handlers';
import { html, serverHtml, type Html } from '@/lib/html';
import Tree from '@/ui/Tree/Tree.view';
import type { DataNode } from './tree-data';

/** What a node is made from. Screens find it again by any of these fields. */
export interface NodeData extends Partial<DataNode> {
  name?: string;
  expanded?: boolean;
  IDparent?: DataNode['parent'];
}

const CELL = '.qiv-tree__cell';

let nodeCount = 0;

/** A node of a classic tree. It has elements once the branches above it have been open. */
export class WidgetNode {
  readonly id = ++nodeCount;
  readonly children: WidgetNode[] = [];
  /** -1 for the widget's root, which isn't drawn. */
  readonly depth: number;
  expanded: boolean;
  selected = false;
  hidden = false;
  /** While a name is being typed below its row: puts the field back, since drawing the row anew takes it away. */
  showEditor: (() => void) | undefined;

  constructor(
    readonly tree: TreeWidget,
    readonly data: NodeData,
    readonly parent?: WidgetNode,
  ) {
    this.depth = parent ? parent.depth + 1 : -1;
    this.expanded = data.expanded ?? false;
    parent?.children.push(this);
  }

  /** What is read aloud and what the filter searches. */
  get name(): string {
    return this.data.n ?? this.data.name ?? '';
  }

  get contentElId(): string {
    return `tree_cell_${this.id}`;
  }

  /** The user works with it: no search takes it out of sight. */
  get isInUse(): boolean {
    return this.selected || this.showEditor !== undefined;
  }

  /** The names of its ancestors, each after a slash. */
  get breadCrumb(): string {
    return this.ancestors().reduce((path, { name }) => `/${name}${path}`, '');
  }

  getElId(): string {
    return `tree_node_${this.id}`;
  }

  getEl(): HTMLElement | null {
    return this.getContentEl()?.closest('li') ?? null;
  }

  getContentEl(): HTMLElement | null {
    return this.tree.cellOf(this);
  }

  /** The nearest first. */
  ancestors(): WidgetNode[] {
    return this.parent && this.depth > 0 ? [this.parent, ...this.parent.ancestors()] : [];
  }

  expand(): void {
    this.tree.setExpanded(this, true);
  }

  collapse(): void {
    this.tree.setExpanded(this, false);
  }

  /** Its elements go when the tree is next drawn. */
  remove(): void {
    this.parent?.children.splice(this.parent.children.indexOf(this), 1);
  }
}

export interface WidgetOptions {
  label: string;
  content(node: WidgetNode): Html;
  onDrawn(node: WidgetNode, cell: HTMLElement): void;
  canPress(node: WidgetNode): boolean;
  onPress(node: WidgetNode): void;
  /** A button in a row, by its `data-action`. */
  onAction(name: string, node: WidgetNode): void;
  /** Before the user opens or closes a node; false refuses. */
  canToggle(node: WidgetNode, expand: boolean): boolean;
  /** After a node has opened or closed, whoever did it. */
  onToggled(node: WidgetNode): void;
  multiple: boolean;
  checkboxes: boolean;
}

/** The kit's tree behind the nodes that classic screens know. */
export class TreeWidget {
  private readonly root: WidgetNode = new WidgetNode(this, { expanded: true });
  private readonly view: Tree<WidgetNode>;
  private readonly cells = new Map<WidgetNode, HTMLElement>();

  constructor(
    readonly element: HTMLElement,
    private readonly options: WidgetOptions,
  ) {
    const cell = (node: WidgetNode) =>
      html`<div class="qiv-tree__cell" id="${node.contentElId}">
        ${serverHtml(disarmHandlers(options.content(node).text))}
      </div>`;
    this.view = new Tree<WidgetNode>({
      nodes: this.root.children,
      drawsLate: true,
      label: options.label,
      multiple: options.multiple,
      checkboxes: options.checkboxes,
      content: cell,
      isChosen: (node) => node.selected,
      isOpenToChoice: (node) => options.canPress(node),
      canToggle: (node, expand) => options.canToggle(node, expand),
    });
    const toggled = (expanded: boolean) => (node: WidgetNode) =>
      options.onToggled(Object.assign(node, { expanded }));
    this.view.on('open', toggled(true));
    this.view.on('close', toggled(false));
    this.view.on('select', (node: WidgetNode) => options.onPress(node));
    this.view.on('action', (name: string, node: WidgetNode) => options.onAction(name, node));
    this.view.on('drawn', (drawn: Element) => this.adopt(drawn));
  }

  getRoot(): WidgetNode {
    return this.root;
  }

  /** All nodes, or all below one, depth first. */
  getNodes(top = this.root, found: WidgetNode[] = []): WidgetNode[] {
    for (const child of top.children) {
      found.push(child);
      this.getNodes(child, found);
    }
    return found;
  }

  /** Values are compared as texts. */
  getNodeByProperty(name: string, value: string | number): WidgetNode | null {
    return this.getNodes().find(({ data }) => String(Reflect.get(data, name)) === String(value)) ?? null;
  }

  isDrawn(): boolean {
    return this.view.isRendered();
  }

  cellOf(node: WidgetNode): HTMLElement | null {
    return this.cells.get(node) ?? null;
  }

  /** The nodes that have elements. */
  getDrawnNodes(): WidgetNode[] {
    return [...this.cells.keys()];
  }

  /** Draws all that is in sight anew. */
  render(): void {
    this.cells.clear();
    this.view.render();
    if (!this.view.el.parentNode) this.element.append(this.view.el);
  }

  /** Draws the row of one node anew. */
  refresh(node: WidgetNode): void {
    if (this.cells.has(node)) this.view.update(node.id);
  }

  showSelection(): void {
    this.view.showChoice();
  }

  setExpanded(node: WidgetNode, expanded: boolean): void {
    node.expanded = expanded;
    if (!this.cells.has(node)) return;
    if (expanded) void this.view.open(node.id);
    else this.view.close(node.id);
  }

  destroy(): void {
    this.view.destroy();
    this.cells.clear();
  }

  private adopt(drawn: Element): void {
    armHandlers(drawn);
    for (const cell of drawn.querySelectorAll<HTMLElement>(CELL)) {
      const item = cell.closest('li')!;
      const node = this.view.getNode(item.dataset.id!)!;
      item.id = node.getElId();
      this.cells.set(node, cell);
      this.options.onDrawn(node, cell);
      node.showEditor?.();
    }
  }
}
