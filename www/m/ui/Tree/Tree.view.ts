import { html, type Html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View, type Id } from '@/lib/mvc';

export interface TreeNode {
  id: Id;
  name: string;
  hasChildren?: boolean;
  /** They are loaded when the node opens, unless they are here. */
  children?: readonly TreeNode[];
  /** A number beside the name. */
  count?: number;
}

export interface TreeOptions {
  /** What is below a node, or at the top. */
  load(parent?: TreeNode): PromiseLike<readonly TreeNode[]>;
  /** A node above all others, which is open from the start. */
  root?: TreeNode;
  /** The ticked nodes at the start: their names by their ids. */
  values?: Readonly<Record<string, string>>;
  /** Otherwise ticking one takes the tick from the others. */
  multiple?: boolean;
  /** Whether a node can be ticked. */
  isOpenToChoice?(node: TreeNode): boolean;
  label?: string;
}

const ITEM = '[role="treeitem"]';

/**
 * Nodes with check boxes, each branch loaded when it opens. The arrow keys move and open, the space bar ticks. Triggers
 * "check" with the names of the ticked nodes by their ids, and "loaded" and "open" with the node of a branch.
 */
export default class Tree extends View<TreeOptions> {
  declare private nodes: Map<string, TreeNode>;
  declare private ticked: Map<string, string>;
  declare private search?: () => Promise<readonly TreeNode[]>;
  /** What each branch waits for. */
  declare private requests: WeakMap<HTMLElement, PromiseLike<readonly TreeNode[]>>;

  preinitialize({ values = {} }: TreeOptions) {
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
      'click .tree__row': 'onPress',
      'click .js-retry': 'onRetry',
      keydown: 'onKey',
    };
  }

  template() {
    const { root } = this.options;
    return root ? this.branch([root]) : html``;
  }

  onRender() {
    const { root } = this.options;
    if (root) void this.open(root.id);
    else void this.fill(this.el);
  }

  /** The names of the ticked nodes by their ids. */
  getValues(): Record<string, string> {
    return Object.fromEntries(this.ticked);
  }

  setValues(values: Readonly<Record<string, string>>): void {
    this.ticked = new Map(Object.entries(values));
    for (const item of this.el.querySelectorAll<HTMLElement>(ITEM)) this.showTick(item);
  }

  /** The node that has the focus, or would get it. */
  getCurrent(): TreeNode | undefined {
    const item = this.el.querySelector<HTMLElement>(`${ITEM}[tabindex="0"]`);
    return item ? this.nodes.get(item.dataset.id!) : undefined;
  }

  /** Shows what a search finds, with all that is below it; without a search, the whole tree again. */
  showFound(search?: () => Promise<readonly TreeNode[]>): void {
    this.search = search;
    if (search) void this.fill(this.el);
    else this.render();
  }

  /** Opens a node; settled once its branch is there. */
  async open(id: Id): Promise<void> {
    const item = this.item(id);
    if (!item || item.ariaExpanded !== 'false') return;
    item.ariaExpanded = 'true';
    const group = item.querySelector<HTMLElement>(':scope > ul')!;
    if (!group.childElementCount) await this.fill(group, this.nodes.get(String(id)));
    this.triggerMethod('open', this.nodes.get(String(id)));
  }

  close(id: Id): void {
    const item = this.item(id);
    if (item?.ariaExpanded) item.ariaExpanded = 'false';
  }

  onToggle(event: JQuery.ClickEvent) {
    event.stopPropagation();
    this.toggle(this.itemAt(event.target as Element));
  }

  onPress({ target }: JQuery.ClickEvent) {
    const item = this.itemAt(target as Element);
    this.focusItem(item);
    if (item.ariaChecked) this.tick(item);
    else this.toggle(item);
  }

  onRetry({ target }: JQuery.ClickEvent) {
    const group = (target as Element).closest('ul')!;
    const item = group.closest<HTMLElement>(ITEM);
    void this.fill(group, item ? this.nodes.get(item.dataset.id!) : undefined);
  }

  onKey(event: JQuery.KeyDownEvent) {
    const item = (event.target as Element).closest<HTMLElement>(ITEM);
    if (!item || (event.target as Element).matches('button')) return;
    const items = [...this.el.querySelectorAll<HTMLElement>(ITEM)].filter((each) => !this.isHidden(each));
    const place = items.indexOf(item);
    const isOpen = item.ariaExpanded === 'true';
    const steps: Record<string, () => void> = {
      ArrowDown: () => this.focusItem(items[place + 1]),
      ArrowUp: () => this.focusItem(items[place - 1]),
      Home: () => this.focusItem(items[0]),
      End: () => this.focusItem(items.at(-1)),
      ArrowRight: () => (isOpen ? this.focusItem(items[place + 1]) : void this.open(item.dataset.id!)),
      ArrowLeft: () =>
        isOpen
          ? this.close(item.dataset.id!)
          : this.focusItem(item.parentElement!.closest<HTMLElement>(ITEM)),
      ' ': () => (item.ariaChecked ? this.tick(item) : this.toggle(item)),
    };
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    step();
  }

  private branch(nodes: readonly TreeNode[]): Html {
    for (const node of nodes) this.nodes.set(String(node.id), node);
    return html`${nodes.map((node) => this.node(node))}`;
  }

  private node(node: TreeNode): Html {
    const { isOpenToChoice = () => true } = this.options;
    const { id, name, hasChildren, children, count } = node;
    const isTicked = this.ticked.has(String(id));
    const canTick = isOpenToChoice(node);
    // What was ticked by its id alone has a name now.
    if (isTicked) this.ticked.set(String(id), name);
    return html`<li
      role="treeitem"
      tabindex="-1"
      data-id="${id}"
      ${canTick && html`aria-checked="${String(isTicked)}"`}
      ${hasChildren && html`aria-expanded="${String(Boolean(children?.length))}"`}
    >
      <div class="tree__row">
        <span class="tree__toggle"><i class="icon icon-angle-right"></i></span>
        ${canTick && html`<input type="checkbox" tabindex="-1" aria-hidden="true" ${isTicked && html`checked`} />`}
        <span class="tree__name">${name}</span>
        ${count !== undefined && html`<span class="tree__count">${count}</span>`}
      </div>
      <ul role="group">
        ${children && this.branch(children)}
      </ul>
    </li>`;
  }

  private message(text: string, canRetry = false): Html {
    return html`<li class="tree__message" role="none">
      ${text}
      ${canRetry && html`<button class="btn btn-flat js-retry" type="button">${t('main:tree.retry')}</button>`}
    </li>`;
  }

  private async fill(group: HTMLElement, parent?: TreeNode): Promise<void> {
    group.ariaBusy = 'true';
    group.innerHTML = '<li class="mat-progress-bar" role="none"><div class="indeterminate"></div></li>';
    const request = !parent && this.search ? this.search() : this.options.load(parent);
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
    this.prepareFocus();
    this.triggerMethod('loaded', parent);
  }

  private toggle(item: HTMLElement): void {
    if (item.ariaExpanded === 'true') this.close(item.dataset.id!);
    else void this.open(item.dataset.id!);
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
    if (!item.ariaChecked) return;
    const isTicked = this.ticked.has(item.dataset.id!);
    item.ariaChecked = String(isTicked);
    item.querySelector('input')!.checked = isTicked;
  }

  /** One of the items can be reached by the Tab key. */
  private prepareFocus(): void {
    if (this.el.querySelector(`${ITEM}[tabindex="0"]`)) return;
    const first = this.el.querySelector<HTMLElement>(ITEM);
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
    return item.parentElement!.closest(`${ITEM}[aria-expanded="false"]`) !== null;
  }

  private item(id: Id): HTMLElement | undefined {
    return [...this.el.querySelectorAll<HTMLElement>(ITEM)].find((item) => item.dataset.id === String(id));
  }

  private itemAt(element: Element): HTMLElement {
    return element.closest<HTMLElement>(ITEM)!;
  }
}
