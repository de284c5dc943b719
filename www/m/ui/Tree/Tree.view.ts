import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import { actionButton, nodeContent, type TreeAction, type TreeNode } from './tree-node';

export type { TreeAction, TreeNode };

export interface TreeOptions<N extends TreeNode = TreeNode> {
  /** The nodes at the top, when they are known: they are drawn at once. */
  nodes?: readonly N[];
  /** What is below a node, or at the top. */
  load?(parent?: N): PromiseLike<readonly N[]>;
  /** A node above all others, which is open from the start. */
  root?: N;
  /** `false` shows no check boxes: a press selects a node, and `values` are the selected ones. */
  checkboxes?: boolean;
  /** The ticked nodes at the start: their names by their ids. */
  values?: Readonly<Record<string, string>>;
  /** Otherwise ticking one takes the tick from the others. */
  multiple?: boolean;
  /** For an owner who keeps the choice himself: a press only triggers "select", and `showChoice` shows a change. */
  isChosen?(node: N): boolean;
  /** For very many nodes: the `children` of a closed one are drawn when it first opens, and aren't there until then. */
  drawsLate?: boolean;
  /** Whether a node can be ticked. */
  isOpenToChoice?(node: N): boolean;
  actions?(node: N): readonly TreeAction[];
  /** In place of a node's icon, name and number. Enter presses the first link in it. */
  content?(node: N): Html;
  /** `false` keeps a branch as it is when the user wants to open or close it. */
  canToggle?(node: N, willOpen: boolean): boolean;
  label?: string;
}

const ITEM = '[role="treeitem"]';

/**
 * Nodes to tick or select, each branch loaded when it opens. The arrow keys move and open, the space bar and Enter
 * press. Triggers "check" with the names of the ticked nodes by their ids, "select" with the pressed node, "action"
 * with the action's name and its node, "loaded", "open" and "close" with the node of a branch, and "drawn" with an
 * element whose rows are new.
 */
export default class Tree<N extends TreeNode = TreeNode> extends View<TreeOptions<N>> {
  declare private nodes: Map<string, N>;
  declare private ticked: Map<string, string>;
  declare private search?: () => Promise<readonly N[]>;
  /** What each branch waits for. */
  declare private requests: WeakMap<HTMLElement, PromiseLike<readonly N[]>>;

  preinitialize({ values = {} }: TreeOptions<N>) {
    this.nodes = new Map();
    this.ticked = new Map(Object.entries(values));
    this.requests = new WeakMap();
  }

  tagName() {
    return 'ul';
  }

  className() {
    return 'tree';
  }

  attributes() {
    const { label, multiple } = this.options;
    return { role: 'tree', 'aria-label': label, 'aria-multiselectable': String(Boolean(multiple)) };
  }

  events() {
    return {
      'click .tree__toggle': 'onToggle',
      'click .tree__action': 'onActionClick',
      'click .tree__row': 'onPress',
      'click .js-retry': 'onRetry',
      keydown: 'onKey',
    };
  }

  template() {
    const { root, nodes = [] } = this.options;
    return this.branch(root ? [root] : nodes);
  }

  onRender() {
    const { root, nodes } = this.options;
    this.finishDrawing(this.el);
    if (root) void this.open(root.id);
    else if (!nodes) void this.fill(this.el);
  }

  /** The names of the ticked nodes by their ids. */
  getValues(): Record<string, string> {
    return Object.fromEntries(this.ticked);
  }

  setValues(values: Readonly<Record<string, string>>): void {
    this.ticked = new Map(Object.entries(values));
    this.showChoice();
  }

  showChoice(): void {
    for (const item of this.el.querySelectorAll<HTMLElement>(ITEM)) this.showTick(item);
  }

  getNode(id: Id): N | undefined {
    return this.nodes.get(String(id));
  }

  /** Changes a node and draws its row again; its branch stays. */
  update(id: Id, changes: Partial<N> = {}): void {
    const item = this.item(id);
    if (!item) return;
    const node = Object.assign(this.getNode(id)!, changes);
    const row = item.firstElementChild!;
    const focused = [...row.querySelectorAll('.tree__action')].indexOf(document.activeElement!);
    row.outerHTML = this.row(node).text;
    item.ariaLabel = node.name;
    this.triggerMethod('drawn', item.firstElementChild);
    if (focused < 0) return;
    item.focus();
    item.firstElementChild!.querySelectorAll<HTMLElement>('.tree__action')[focused]?.focus();
  }

  /** Adds a node at the end of a branch that is there, or of the top. */
  add(node: N, parentId?: Id): void {
    const parent = parentId === undefined ? undefined : this.item(parentId);
    const group = parent?.lastElementChild ?? this.el;
    if (parent) parent.ariaExpanded ??= 'true';
    group.querySelector(':scope > .tree__message')?.remove();
    group.insertAdjacentHTML('beforeend', this.branch([node]).text);
    this.finishDrawing(group.lastElementChild!);
  }

  removeNode(id: Id): void {
    this.item(id)?.remove();
    this.nodes.delete(String(id));
    this.ticked.delete(String(id));
    this.prepareFocus();
  }

  /** Opens the branches above a node that is there. */
  reveal(id: Id): void {
    for (const item of this.above(this.item(id))) this.setOpen(item, true);
  }

  /** Shows, of the nodes that are there, those that pass a test and the way to them; without a test, all again. */
  filter(test?: (node: N) => boolean): void {
    const items = [...this.el.querySelectorAll<HTMLElement>(ITEM)];
    for (const item of items) item.hidden = test?.(this.nodeAt(item)) === false;
    if (test) {
      const found = items.filter(({ hidden }) => !hidden);
      for (const item of found.flatMap((each) => [...this.above(each)])) {
        item.hidden = false;
        this.setOpen(item, true);
      }
    }
    this.prepareFocus();
  }

  /** The node that has the focus, or would get it. */
  getCurrent(): N | undefined {
    const item = this.el.querySelector<HTMLElement>(`${ITEM}[tabindex="0"]`);
    return item ? this.nodes.get(item.dataset.id!) : undefined;
  }

  /** Shows what a search finds, with all that is below it; without a search, the whole tree again. */
  showFound(search?: () => Promise<readonly N[]>): void {
    this.search = search;
    if (search) void this.fill(this.el);
    else this.render();
  }

  /** Opens a node; settled once its branch is there. */
  async open(id: Id): Promise<void> {
    const item = this.item(id);
    if (!item || item.ariaExpanded !== 'false') return;
    this.setOpen(item, true);
    const group = item.querySelector<HTMLElement>(':scope > ul')!;
    if (!group.childElementCount) await this.fill(group, this.nodes.get(String(id)));
    this.triggerMethod('open', this.nodes.get(String(id)));
  }

  close(id: Id): void {
    const item = this.item(id);
    if (item?.ariaExpanded !== 'true') return;
    this.setOpen(item, false);
    this.prepareFocus();
    this.triggerMethod('close', this.nodeAt(item));
  }

  onToggle(event: JQuery.ClickEvent) {
    event.stopPropagation();
    this.toggle(this.itemAt(event.target as Element));
  }

  onPress({ target }: JQuery.ClickEvent) {
    const item = this.itemAt(target as Element);
    this.focusItem(item);
    const link = this.linkOf(item);
    // The whole row leads where its link does; the link's click comes back here.
    if (link && !(target as Element).closest('a, button')) link.click();
    else if (this.options.isChosen && this.canChoose(this.nodeAt(item)))
      this.triggerMethod('select', this.nodeAt(item));
    else if (item.ariaChecked) this.tick(item);
    else if (item.ariaSelected) this.select(item);
    else if (!link) this.toggle(item);
  }

  onActionClick(event: JQuery.ClickEvent) {
    event.stopPropagation();
    const button = event.currentTarget as HTMLElement;
    this.triggerMethod('action', button.dataset.action, this.nodeAt(this.itemAt(button)));
  }

  onRetry({ target }: JQuery.ClickEvent) {
    const group = (target as Element).closest('ul')!;
    const item = group.closest<HTMLElement>(ITEM);
    void this.fill(group, item ? this.nodes.get(item.dataset.id!) : undefined);
  }

  onKey(event: JQuery.KeyDownEvent) {
    const item = (event.target as Element).closest<HTMLElement>(ITEM);
    if (!item || (event.target as Element).matches('a, button')) return;
    const items = [...this.el.querySelectorAll<HTMLElement>(ITEM)].filter((each) => !this.isHidden(each));
    const place = items.indexOf(item);
    const isOpen = item.ariaExpanded === 'true';
    const press = () => item.querySelector<HTMLElement>('.tree__row')!.click();
    const steps: Record<string, () => void> = {
      ArrowDown: () => this.focusItem(items[place + 1]),
      ArrowUp: () => this.focusItem(items[place - 1]),
      Home: () => this.focusItem(items[0]),
      End: () => this.focusItem(items.at(-1)),
      ArrowRight: () => (isOpen ? this.focusItem(items[place + 1]) : this.toggle(item)),
      ArrowLeft: () =>
        isOpen ? this.toggle(item) : this.focusItem(item.parentElement!.closest<HTMLElement>(ITEM)),
      ' ': press,
      Enter: press,
    };
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    step();
  }

  private branch(nodes: readonly N[]): Html {
    for (const node of nodes) this.nodes.set(String(node.id), node);
    return html`${nodes.map((node) => !node.hidden && this.node(node))}`;
  }

  private node(node: N): Html {
    const { id, name, children, className, disabled, expanded = Boolean(children?.length) } = node;
    const { hasChildren = Boolean(children?.length) } = node;
    const isOpen = expanded && Boolean(children?.length);
    const state = this.options.checkboxes === false ? 'aria-selected' : 'aria-checked';
    // What was ticked by its id alone has a name now.
    if (this.ticked.has(String(id))) this.ticked.set(String(id), name);
    return html`<li
      role="treeitem"
      tabindex="-1"
      data-id="${id}"
      aria-label="${name}"
      ${className && html`class="${className}"`}
      ${disabled && html`data-disabled`}
      ${this.canChoose(node) && html`${state}="${String(this.isTicked(node))}"`}
      ${hasChildren && html`aria-expanded="${String(isOpen)}"`}
    >
      ${this.row(node)}
      <ul role="group">
        ${children && (isOpen || !this.options.drawsLate) && this.branch(children)}
      </ul>
    </li>`;
  }

  private row(node: N): Html {
    const { checkboxes = true, content = nodeContent, actions } = this.options;
    const isTicked = this.isTicked(node);
    return html`<div class="tree__row" ${node.title && html`title="${node.title}"`}>
      <span class="tree__toggle"><i class="icon icon-angle-right"></i></span>
      ${checkboxes && this.canChoose(node) && html`<input type="checkbox" tabindex="-1" aria-hidden="true" ${isTicked && html`checked`} />`}
      ${content(node)} ${actions?.(node).map(actionButton)}
    </div>`;
  }

  private isTicked(node: N): boolean {
    return this.options.isChosen?.(node) ?? this.ticked.has(String(node.id));
  }

  private finishDrawing(element: Element): void {
    this.prepareFocus();
    this.triggerMethod('drawn', element);
  }

  private canChoose(node: N): boolean {
    return !node.disabled && (this.options.isOpenToChoice?.(node) ?? true);
  }

  private message(text: string, canRetry = false): Html {
    return html`<li class="tree__message" role="none">
      ${text}
      ${canRetry && html`<button class="btn btn-flat js-retry" type="button">${t('main:tree.retry')}</button>`}
    </li>`;
  }

  private async fill(group: HTMLElement, parent?: N): Promise<void> {
    group.ariaBusy = 'true';
    group.innerHTML = html`<li role="none">${waitingBar()}</li>`.text;
    const request =
      !parent && this.search ? this.search() : (this.options.load?.(parent) ?? Promise.resolve([]));
    this.requests.set(group, request);
    let content: Html;
    try {
      const nodes = await request;
      content = nodes.length ? this.branch(nodes) : this.message(t('main:tree.nothing'));
    } catch {
      content = this.message(t('main:tree.error'), true);
    }
    // Meanwhile something else may have been asked for.
    if (this.isDestroyed() || this.requests.get(group) !== request) return;
    group.innerHTML = content.text;
    group.ariaBusy = null;
    this.finishDrawing(group);
    this.triggerMethod('loaded', parent);
  }

  private toggle(item: HTMLElement): void {
    const willOpen = item.ariaExpanded === 'false';
    if (!item.ariaExpanded || this.options.canToggle?.(this.nodeAt(item), willOpen) === false) return;
    if (willOpen) void this.open(item.dataset.id!);
    else this.close(item.dataset.id!);
  }

  private setOpen(item: HTMLElement, isOpen: boolean): void {
    if (item.ariaExpanded === String(isOpen)) return;
    item.ariaExpanded = String(isOpen);
    const group = item.lastElementChild!;
    const { children } = this.nodeAt(item);
    if (!isOpen || group.childElementCount || !children?.length) return;
    group.innerHTML = this.branch(children).text;
    this.finishDrawing(group);
  }

  /** Where only one can be selected, a second press keeps it. */
  private select(item: HTMLElement): void {
    if (this.options.multiple || item.ariaSelected === 'false') this.tick(item);
    this.triggerMethod('select', this.nodeAt(item));
  }

  private tick(item: HTMLElement): void {
    const id = item.dataset.id!;
    const wasTicked = this.ticked.delete(id);
    if (!this.options.multiple) this.setValues({});
    if (!wasTicked) this.ticked.set(id, this.nodes.get(id)!.name);
    this.showTick(item);
    this.triggerMethod('check', this.getValues());
  }

  private showTick(item: HTMLElement): void {
    const isTicked = this.isTicked(this.nodeAt(item));
    if (item.ariaSelected) item.ariaSelected = String(isTicked);
    if (!item.ariaChecked) return;
    item.ariaChecked = String(isTicked);
    item.querySelector('input')!.checked = isTicked;
  }

  /** One of the items can be reached by the Tab key. */
  private prepareFocus(): void {
    const current = this.el.querySelector<HTMLElement>(`${ITEM}[tabindex="0"]`);
    if (current && !this.isHidden(current)) return;
    if (current) current.tabIndex = -1;
    const first = this.el.querySelector<HTMLElement>(`${ITEM}:not([hidden])`);
    if (first) first.tabIndex = 0;
  }

  private focusItem(item?: HTMLElement | null): void {
    if (!item) return;
    const former = this.el.querySelector<HTMLElement>(`${ITEM}[tabindex="0"]`);
    if (former) former.tabIndex = -1;
    item.tabIndex = 0;
    item.focus();
  }

  private isHidden(item: HTMLElement): boolean {
    return Boolean(item.hidden) || item.parentElement!.closest(`${ITEM}[aria-expanded="false"]`) !== null;
  }

  private *above(item?: HTMLElement): Iterable<HTMLElement> {
    let above = item?.parentElement?.closest<HTMLElement>(ITEM);
    while (above) {
      yield above;
      above = above.parentElement?.closest<HTMLElement>(ITEM);
    }
  }

  private linkOf(item: HTMLElement): HTMLElement | null {
    return item.firstElementChild!.querySelector('a:not(.tree__action)');
  }

  private nodeAt(item: HTMLElement): N {
    return this.nodes.get(item.dataset.id!)!;
  }

  private item(id: Id): HTMLElement | undefined {
    return this.el.querySelector<HTMLElement>(`${ITEM}[data-id=${JSON.stringify(String(id))}]`) ?? undefined;
  }

  private itemAt(element: Element): HTMLElement {
    return element.closest<HTMLElement>(ITEM)!;
  }
}
