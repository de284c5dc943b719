import { T } from '@classic/shell/labels';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import { ownerOf, removeNode, type Owner } from '@classic/shell/owner';
import { html, textOf, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { TreeViewController, type TreeMode } from './tree-controller';
import { sameId, subtree, toCount } from './tree-data';
import { filterNodes, markText } from './tree-filter';
import { buildModeSwitch, buildSearchBox, buildTitle } from './tree-header';
import { TreeWidget, WidgetNode, type NodeData } from './tree-widget';

export const DEFAULT_ANCHOR = 'tree_rub_menu';

export interface TreeOptions {
  /** The anchor: the id of the element that holds the tree. */
  id?: string;
  /** The anchor itself, for a tree that may come while another view shows, which may have the same. */
  place?: HTMLElement;
  /** Pins and search filters are kept by it. */
  type?: string;
  /** A tree that has one draws itself when its answer is there. */
  jsonUrl?: string;
  /** Its title. Without one there is no switch between the modes. */
  mainLabel?: string;
  treeMode?: boolean;
  quickAccessMode?: boolean;
  listMode?: boolean;
  inlineSearch?: boolean;
  /** They run before the user opens or closes a node; false refuses. */
  onExpand?(node: WidgetNode): unknown;
  onCollapse?(node: WidgetNode): unknown;
}

/** A node that a screen adds by hand. */
export interface NodeConfig extends NodeData {
  html?: Markup;
  onclick?(...args: never[]): unknown;
  context?: unknown;
  args?: unknown[];
  /** It is clicked once it is drawn. */
  selected?: boolean;
}

const byElement = new WeakMap<Element, TreeView>();

/** The base of all classic trees, and by itself a tree that a screen builds node by node. */
export class TreeView {
  private static readonly _registry = new Map<string, TreeView>();

  /** Where two contexts have a tree of that anchor, the one in sight. */
  static find(anchor: string): TreeView | undefined {
    const element = byId(anchor);
    return (element && byElement.get(element)) ?? TreeView._registry.get(anchor);
  }

  /** Those of the page, in all of its contexts and dialogs. */
  protected static all(): TreeView[] {
    return [...document.querySelectorAll('.qiv-tree')].flatMap((element) => byElement.get(element) ?? []);
  }

  readonly anchor: string;
  readonly type: string;
  readonly controller: TreeViewController;
  /** The anchor's element, once the tree has found it. */
  element: HTMLElement | null = null;
  treeWidget?: TreeWidget;
  searchbox?: HTMLInputElement;
  protected _lastnode?: WidgetNode;
  private area?: HTMLElement;
  /** The text by which the entries in sight are filtered. */
  private filtered = '';
  private readonly configs = new WeakMap<WidgetNode, NodeConfig>();
  private clickedAtStart: WidgetNode[] = [];

  constructor(readonly options: TreeOptions = {}) {
    this.anchor = options.id ?? DEFAULT_ANCHOR;
    this.type = options.type ?? 'section';
    this.controller = new TreeViewController(this.anchor, this.type);
    TreeView._registry.set(this.anchor, this);
    if (options.jsonUrl) return;
    this.setElement(byId(this.anchor));
    this._createDOMElements();
  }

  hasData(): boolean {
    return Boolean(this.controller.getData('tree'));
  }

  /** The ids of a section and of all below it; "0" stands for the whole plan. */
  getSubRubsIds(idToFind: Id): Id[] {
    if (sameId(idToFind, 0)) return ['0'];
    const node = this.controller.getDataNodeById(toCount(idToFind));
    return node ? subtree(node).map(({ r }) => r) : [];
  }

  /** A tree built by hand has nothing to load. */
  reload(): void {}

  /** Tells the tree's tools, if it has any, which entry the user has turned to. */
  offerToolsFor(_key: string): void {}

  _createDOMElements(): void {
    const { element, anchor } = this;
    if (!element) return;
    this.filtered = '';
    // Those of an earlier tree in this place.
    element.querySelectorAll(':scope > .qiv-tree__area').forEach(removeNode);
    this.area = createNode(
      html`<div id="${anchor}_treeAccess" class="qiv-tree__area left_content_menu">
        <div id="${anchor}_ytree"></div>
        <p class="qiv-tree__nothing" role="status"></p>
      </div>`,
    );
    const owner = ownerOf(this.area);
    const widget = new TreeWidget(this.area.querySelector('div')!, {
      label: this.options.mainLabel ?? T('main_tree_label'),
      multiple: this.controller.allow_multiple,
      checkboxes: this.hasCheckboxes(),
      content: (node) => this.contentOf(node),
      onDrawn: (node, cell) => {
        this.onDrawn(node, cell);
        markText(node, cell, this.filtered);
      },
      canPress: (node) => this.canPress(node),
      onPress: (node) => this.press(node),
      onAction: (name, node) => this.onAction(name, node),
      canToggle: (node, expand) => this.canToggle(node, expand),
      onToggled: (node) => this.onToggled(node),
    });
    owner.onEnd(() => widget.destroy());
    this.treeWidget = widget;
    this._lastnode = widget.getRoot();
    this._buildHeader(element, this.area, owner);
  }

  show(): void {
    this.treeWidget?.render();
    for (const node of this.clickedAtStart.splice(0)) this.press(node);
  }

  selectMenu(mode: TreeMode): void {
    const areas = { ...this.controller.areas, tree: this.area };
    for (const [name, area] of Object.entries(areas)) if (area) area.hidden = name !== mode;
    if (mode === 'quick') this.controller.showQuickAccessView();
    if (mode === 'list') this.controller.showListView();
  }

  /** Without a parent it goes under the node that was added last. It shows with the next `show`. */
  addHTMLNode(config: NodeConfig, target = this._lastnode): WidgetNode | undefined {
    if (!this.treeWidget) return undefined;
    // Its `name` is a key to find it by, not what it says.
    const n = config.n ?? textOf(asHtml(config.html).text).replace(/\s+/g, ' ');
    const node = new WidgetNode(this.treeWidget, { ...config, n }, target);
    this.configs.set(node, config);
    if (config.selected && config.onclick) {
      for (const above of node.ancestors()) above.expanded = true;
      this.clickedAtStart.push(node);
    }
    return (this._lastnode = node);
  }

  addTextNode(
    { label, href, ...config }: NodeConfig & { label: Markup; href?: string },
    target?: WidgetNode,
  ) {
    const markup = href ? html`<a href="${href}" tabindex="-1">${asHtml(label)}</a>` : label;
    return this.addHTMLNode({ ...config, html: markup }, target);
  }

  /** Marks a node as the one chosen, without running its click. */
  markNode(chosen: WidgetNode | null): void {
    this.markEntries((node) => node === chosen);
  }

  /** Marks entries; the controller keeps the selection. */
  selectItem(selected: boolean, id?: Id): void {
    const isSingle = !this.controller.allow_multiple;
    const isMeant = ({ data: { r } }: WidgetNode, meant: Id) => r !== undefined && sameId(r, meant);
    if (id === undefined || id === '') this.markEntries((node) => selected && node.selected);
    else if (selected)
      this.markEntries((node) => isMeant(node, id) || (node.selected && !(isSingle && id !== 0)));
    else this.markEntries((node) => (isSingle && isMeant(node, 0)) || (node.selected && !isMeant(node, id)));
  }

  itemIsSelected(id: Id): boolean {
    return this.treeWidget?.getNodeByProperty('r', id)?.selected ?? false;
  }

  /** Shows as selected the entries that pass a test, and no others. */
  markEntries(test: (node: WidgetNode) => boolean): void {
    for (const node of this.treeWidget?.getNodes() ?? []) node.selected = test(node);
    for (const node of this.treeWidget?.getDrawnNodes() ?? []) this.showMark(node, node.getContentEl()!);
    this.treeWidget?.showSelection();
  }

  onFilterTreeview(): void {
    if (!this.treeWidget) return;
    this.filtered = this.searchbox?.value ?? '';
    const isFound = filterNodes(this.treeWidget, this.filtered);
    this.area!.lastElementChild!.textContent = isFound ? '' : T('main_tree_nothing_found');
  }

  /** The tree's style fits it to its pane; what is left to do is to show the selected entry. */
  resizeTreeMenu(): void {
    this.treeWidget?.element.classList.add('tree_scroll');
    if (!this.element?.closest('#left_content, .classic-explorer')) return;
    const selected = this.treeWidget?.getDrawnNodes().find((node) => node.selected);
    const page = this.element.closest('.classic-page');
    if (!selected || !page) return;
    // On a phone, the pane that the user sees stays in view.
    const { scrollLeft } = page;
    selected.getContentEl()?.scrollIntoView({ block: 'nearest', behavior: 'instant' });
    page.scrollLeft = scrollLeft;
  }

  protected setElement(element: HTMLElement | null): void {
    this.element = element;
    if (element) byElement.set(element, this);
  }

  protected _buildHeader(place: HTMLElement, area: HTMLElement, owner: Owner): void {
    const { anchor, controller } = this;
    const { mainLabel, inlineSearch, treeMode = true, quickAccessMode, listMode } = this.options;
    const holder = mainLabel && buildTitle(place, anchor, mainLabel);
    const addArea = (suffix: string) =>
      place.appendChild(createNode(html`<div id="${anchor}${suffix}" class="qiv-tree__area" hidden></div>`));
    controller.setAreas({
      quick: mainLabel && quickAccessMode ? addArea('_quickAccess') : undefined,
      list: mainLabel && listMode ? addArea('_list') : undefined,
    });
    place.classList.add('qiv-tree');
    place.append(area);
    if (inlineSearch) this.searchbox = buildSearchBox(area, anchor, owner, () => this.onFilterTreeview());

    const isOn = { tree: treeMode, quick: quickAccessMode, list: listMode };
    const modes = (['tree', 'quick', 'list'] as const).filter((mode) => isOn[mode]);
    if (!holder || modes.length < 2) return;
    const saved = controller.getSelectedTab();
    const first = modes.find((mode) => saved?.type === this.type && saved.view === mode) ?? 'tree';
    buildModeSwitch(holder, { modes, first, owner }, (mode, hasChanged) => {
      this.selectMenu(mode);
      if (hasChanged) controller.sendTabStateEvent(mode);
    });
    this.selectMenu(first);
  }

  // What differs between a tree built by hand and one that the server describes

  protected hasCheckboxes(): boolean {
    return false;
  }

  protected contentOf(node: WidgetNode): Html {
    return asHtml(this.configs.get(node)?.html);
  }

  protected onDrawn(node: WidgetNode, cell: HTMLElement): void {
    cell.classList.toggle('tree_clickable', this.canPress(node));
    this.showMark(node, cell);
  }

  protected showMark(node: WidgetNode, cell: HTMLElement): void {
    cell.classList.toggle('tree_selection', node.selected);
  }

  protected canPress(node: WidgetNode): boolean {
    return Boolean(this.configs.get(node)?.onclick);
  }

  protected press(node: WidgetNode): void {
    const { onclick, context = this, args = [] } = this.configs.get(node) ?? {};
    this.markNode(node);
    if (onclick) Reflect.apply(onclick, context, args);
  }

  protected canToggle(node: WidgetNode, expand: boolean): boolean {
    return (expand ? this.options.onExpand?.(node) : this.options.onCollapse?.(node)) !== false;
  }

  protected onToggled(_node: WidgetNode): void {}

  protected onAction(_name: string, _node: WidgetNode): void {}
}
