/*
 * Loads a tree of sections as JSON, keeps the server's record behind each entry, and draws, marks
 * and counts the entries. A load fetches the answer, reads its settings, converts its data for the
 * controller, makes nodes of the records and then shows them; the later steps read what the
 * earlier ones set. Choices, pins and counts arrive as events of the controller, which this view
 * turns into changes of the entries already drawn. Pressing an entry runs the action that its
 * record or the page's options give.
 */
import { ClassicEvents } from '@classic/shell/events';
import { hub } from '@classic/shell/hub';
import { change, fetchAnswer } from '@classic/shell/io/ask';
import { showFragment } from '@classic/shell/markup/fragments';
import { compileHandler } from '@classic/shell/scripts';
import { loadInto } from '@classic/shell/markup/waiting';
import { byId, one, whenPresent } from '@classic/shell/nodes';
import { Owner } from '@classic/shell/owner';
import { openWindow } from '@classic/shell/windows';
import { getModuleRight, isOn, type Flag } from '@classic/shell/settings';
import { safeUrl, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { diffChannel } from '@/message-channels';
import {
  dataTrackingJsonConverter,
  defaultJsonConverter,
  scenarioJsonConverter,
  type JsonConverter,
} from './converters';
import { buildhtml, counter, countText, getIconClasses } from './entry';
import { dataTrackingSelected, rubClicked, treeNodeClickController, unselectAll } from './page-handlers';
import { isPinned } from './pins';
import { addSection, showAddButton, TreeViewSectionToolsBar } from './section-tools';
import { hostOf, spaceItemIdOf } from './space-host';
import { loadListViews, nodeId, type TreeEvents } from './tree-controller';
import {
  childrenOf,
  idList,
  isRoot,
  keyOf,
  Kind,
  sameId,
  toCount,
  trackingKey,
  type DataNode,
  type TreePayload,
} from './tree-data';
import { TreeView, type TreeOptions } from './tree-view';
import { WidgetNode } from './tree-widget';

declare module '@classic/shell/io/ask' {
  interface Actions {
    'main.save_tree_state': { fields: { type: string; key: Id; state: number } };
  }
}

/** What a click does: a function from our code, a script from the server's pages. Both get the entry's link. */
export type EntryAction = string | ((link: HTMLElement) => void);

export interface JsonTreeOptions extends TreeOptions {
  /** Answers an entry's action, or with `forRss` the address of its feed. */
  onBuildLink?(node: DataNode, forRss?: boolean): EntryAction | false | null | undefined;
  /**
   * Runs after the tree is drawn, and again after a `reload` that brings no callback of its own.
   */
  onLoaded?(tree: jsonTreeView): void;
  /** Runs when a node has opened or closed. */
  onDeploy?(node: WidgetNode, expanded: boolean): void;
  onSectionCreated?(node: DataNode): void;
  /** The selection, unless the answer has one. */
  values?: Id | Id[];
  /** Refuses the first opening or closing. */
  labelClick?: boolean;
  /** 1: every entry has a counter. */
  count?: Flag;
  statsCounts?: unknown;
  toolsbar?: boolean;
  subSections?: boolean;
  /** Where the page shows what is chosen: unsaved input there is asked about before another choice. */
  details?: string;
  /** The search that drives the tree. */
  radioChannelId?: 'diff';
  /**
   * Called with the tree as `this`, once the answer's settings are read.
   */
  jsonConverter?: JsonConverter;
  /** These two hold where the answer says nothing. */
  only_view_rubs?: TreePayload['only_view_rubs'];
  allow_read_only?: Flag;
}

type Positional = [
  jsonUrl: string,
  id: string,
  onBuildLink?: JsonTreeOptions['onBuildLink'],
  onLoaded?: JsonTreeOptions['onLoaded'],
  onDeploy?: JsonTreeOptions['onDeploy'],
  onSectionCreated?: JsonTreeOptions['onSectionCreated'],
  values?: JsonTreeOptions['values'],
];

/**
 * There are two forms of call, with one object or with up to seven values in a row, told apart by
 * a text in first place.
 */
function readOptions(given: [JsonTreeOptions?] | Positional): JsonTreeOptions {
  const [jsonUrl, id, onBuildLink, onLoaded, onDeploy, onSectionCreated, values] = given;
  if (typeof jsonUrl !== 'string') return jsonUrl ?? {};
  return { jsonUrl, id, onBuildLink, onLoaded, onDeploy, onSectionCreated, values };
}

/**
 * Each name is both a key of the answer and a field of the tree. The fields are set anew at each
 * load, even where the answer lacks the key.
 */
const SWITCHES = [
  'check',
  'allow_multiple',
  'selector',
  'allow_create',
  'allow_root',
  'show_dynamic_rss',
  'no_hier_highlight',
  'no_expand',
] as const;

/** Of the trees that wait for one anchor, the newest gets it. */
const waits = new Map<string, Owner>();

/** A tree that the server describes in one answer. Only the entries in sight are drawn. */
export class jsonTreeView extends TreeView {
  static readonly defaultJsonConverter = defaultJsonConverter;
  static readonly scenarioJsonConverter = scenarioJsonConverter;
  static readonly dataTrackingJsonConverter = dataTrackingJsonConverter;
  static readonly dataTrackingSelected = dataTrackingSelected;

  /**
   * `declare` narrows the type alone. A real field would be set up after `super()` and could wipe
   * the options stored there.
   */
  declare readonly options: JsonTreeOptions;
  readonly getIconClasses = getIconClasses;
  readonly buildhtml = buildhtml;
  toolsbar: TreeViewSectionToolsBar | false = false;
  labelclick: boolean;

  // The settings of the answer
  count = 0;
  check = false;
  allow_multiple = false;
  /** It is a picker. */
  selector = false;
  allow_read_only = false;
  allow_create = false;
  allow_root = false;
  show_dynamic_rss = false;
  no_hier_highlight = false;
  no_expand = false;
  include_subsections = true;
  /**
   * False means no limit. An empty list becomes false too, or it would hide everything but the
   * root.
   */
  only_view_rubs: string[] | false = false;
  rss_base: string | false = false;
  save_id?: string;

  /** The server's record behind each entry: the counts are kept there alone. */
  private readonly records = new Map<WidgetNode, DataNode>();

  constructor(...given: [JsonTreeOptions?] | Positional) {
    super(readOptions(given));
    const { controller, options } = this;
    this.labelclick = Boolean(options.labelClick);
    controller.setSelectedIds(options.values);
    // Looked up when it is asked for, so the page may add or replace that element later.
    if (options.details) controller.findDetails = () => one(options.details!);
    // After an event that takes a choice back, or one whose id is an object, the marks are renewed
    // but no entry is opened into view.
    controller.on('list-item-select', ({ id, select = true }) =>
      this.showSelection(select && typeof id !== 'object' && id),
    );
    controller.on('list-item-pin', (change) => this._onPinItemEvent(change));
    controller.on('list-update-stats', () => this.showCounts());
    if (options.jsonUrl) this.loadWhenPresent(options.onLoaded);
  }

  /** It keeps its options and its place in the registry, whoever asks. */
  reload(_noReloadGlobal?: unknown, callbackLoaded = this.options.onLoaded): void {
    if (this.element?.isConnected) void this._loadContent(this.element, callbackLoaded);
  }

  inSpaceItemId(): string | undefined {
    return spaceItemIdOf(this.element);
  }

  /**
   * Valid for nodes that `addnodes` made since the last load: the widget's own root has no record,
   * and a new load drops the old ones.
   */
  recordOf(node: WidgetNode): DataNode {
    return this.records.get(node)!;
  }

  /** Adds a node with all below it. The children of one that the user may not see take its place. */
  addnodes(record: DataNode, parent: WidgetNode): WidgetNode | undefined {
    const { r, i, n, clickable, pinable, statable, finalSource } = record;
    const expanded = !this.no_expand && isOn(record.v);
    const data = {
      r,
      i,
      name: n,
      clickable,
      pinable,
      statable,
      finalSource,
      IDparent: record.parent,
      expanded,
    };
    // For a hidden record `node` is undefined, and the loop below hands `parent` down instead:
    // with B and C under a hidden A, both end up beside A's siblings. A child without a name is
    // left out with all below it.
    const node = this.isShown(record) ? new WidgetNode(parent.tree, data, parent) : undefined;
    if (node) this.records.set(node, record);
    for (const child of childrenOf(record)) if (child.n) this.addnodes(child, node ?? parent);
    return node;
  }

  /** Whether the user's opening or closing may go on; it is remembered if so. */
  deploy(node: WidgetNode, expand: boolean): boolean {
    // The refusal is used up as it is returned: the assignment gives false now, and the next call
    // goes on.
    if (this.labelclick) return (this.labelclick = false);
    const record = this.recordOf(node);
    node.data.v = record.v = Number(expand);
    // With a `count` of 1 even a picker saves the state; otherwise a picker saves nothing. The key
    // differs for 'coll_list' in the second case alone.
    if (this.count === 1) this.savetreestate(record.r, expand);
    else if (!this.selector)
      this.savetreestate(this.save_id === 'coll_list' ? keyOf(record) : record.r, expand);
    return true;
  }

  /** A state that gets lost isn't worth a message. */
  savetreestate(key: Id, state: boolean): void {
    change('main.save_tree_state', { type: this.save_id ?? this.type, key, state: Number(state) }).catch(
      console.warn,
    );
  }

  // Counts

  /** Asks the search that drives the tree for its counts. */
  refreshCounts(): void {
    this.controller.radioChannel?.trigger('controller:refreshTreeStats', { treeId: this.type });
  }

  /** The children of an open node show their counts themselves. */
  _getCountForNode(node: WidgetNode): number {
    // With 2 documents of its own and 7 in total, an open node shows 2, and a closed or childless
    // one 7. Where the total is missing, its own count serves.
    const { lc, rc = lc } = this.recordOf(node);
    return toCount(node.expanded && node.children.length > 0 ? lc : rc);
  }

  _updateNodeCount(id: Id, lc: number, rc: number): void {
    const record = this.controller.getDataNodeById(id);
    if (record) Object.assign(record, { lc, rc });
    this.showCounts();
  }

  _updateTreeNode(node: WidgetNode): void {
    this.treeWidget?.refresh(node);
  }

  /** A document has moved from some sections to others. */
  updateTreeViewCounts(previousRubs: Id[], newRubs: Id[]): void {
    const [before, after] = [idList(previousRubs), idList(newRubs)];
    // A section in both lists stays as it is: in a move from 1 and 2 to 2 and 3, the first loses
    // one document and the last gains one.
    for (const id of before) if (!after.includes(id)) this.updateRubCount(id, false);
    for (const id of after) if (!before.includes(id)) this.updateRubCount(id, true);
  }

  updateRubCount(rub: Id, increment: boolean): void {
    const node = this.treeWidget?.getNodeByProperty('r', rub);
    // A tree without counts must not begin to show some.
    if (!node || (this.count !== 1 && !toCount(this.recordOf(node).rc))) return;
    // Stops at zero, so a count that was out of date can't turn negative.
    const step = (count: unknown) => Math.max(0, toCount(count) + (increment ? 1 : -1));
    // The own count changes on this section alone, the total here and on those above. With 2 and 5
    // here and a total of 9 in the parent, one more document gives 3, 6 and 10.
    this.recordOf(node).lc = step(this.recordOf(node).lc);
    for (const each of [node, ...node.ancestors()]) this.recordOf(each).rc = step(this.recordOf(each).rc);
    this.showCounts();
  }

  /**
   * False for an entry that isn't drawn or has no counter, as well as for an unknown id.
   */
  getRubCountSelectorById(id: Id): HTMLElement | false {
    const cell = this.treeWidget?.getNodeByProperty('r', id)?.getContentEl();
    return cell?.querySelector<HTMLElement>('.tree-count') ?? false;
  }

  // Pins

  /** Shows what is pinned on the buttons of a node and of those below it; without one, on all. */
  autoPin(top?: WidgetNode): void {
    // A node out of sight has no cell, hence the optional steps below. It gets the right button
    // from `contentOf` when it is drawn.
    for (const node of top ? [top, ...top.tree.getNodes(top)] : (this.treeWidget?.getDrawnNodes() ?? [])) {
      const button = node.getContentEl()?.querySelector('.qiv-tree__pin-icon');
      const pinned = this.isPinned(this.recordOf(node).r);
      button?.classList.toggle('toPinSelected', pinned);
      button?.classList.toggle('toPin', !pinned);
      button?.setAttribute('aria-pressed', String(pinned));
    }
  }

  /** A source may stand under several parents. */
  _onPinItemEvent({ id, item }: TreeEvents['list-item-pin']): void {
    const changed = nodeId(item?.id ?? id);
    for (const node of this.treeWidget?.getDrawnNodes() ?? [])
      if (sameId(this.recordOf(node).r, changed)) this.autoPin(node);
  }

  _pinEvent(id: Id): void {
    // This asks for a change and makes none: the button turns on `list-item-pin`, not here.
    this.controller.trigger('list-item-pin-candidate', { pin: !this.isPinned(id), id });
  }

  // Sections

  /** Offers a new section under a node, in pages that have a place for that. */
  newRubButton(node: WidgetNode | undefined): void {
    showAddButton(node && this.recordOf(node).i !== Kind.GHOST ? () => this.addRub(node) : undefined);
  }

  /** Asks in the tree for the name of a new section under a node. */
  addRub(node: WidgetNode): void {
    addSection(this, node);
  }

  offerToolsFor(key: string): void {
    if (this.toolsbar) this.toolsbar.state(key);
    if (this.allow_create) this.newRubButton(this.getNodeByKey(key));
  }

  /** After a change of its nodes. Those who lay drags and drops on the entries hear that these are new. */
  redraw(): void {
    this.show();
    hub.fire(ClassicEvents.ON_DISPLAYED_TREE, this.anchor);
  }

  /** Wherever the page shows a section, here too. */
  placesOf(section: DataNode): [tree: jsonTreeView, node: WidgetNode][] {
    const key = keyOf(section);
    return TreeView.all().flatMap((tree) => {
      // Nodes belong to their own tree, so the section is looked up by its key in each tree of
      // this type.
      const same = tree instanceof jsonTreeView && tree.type === this.type && tree.getNodeByKey(key);
      return same ? [[tree, same]] : [];
    });
  }

  getNodeByKey(key: string): WidgetNode | undefined {
    return this.treeWidget?.getNodes().find((node) => keyOf(this.recordOf(node)) === key);
  }

  // Loading

  private loadWhenPresent(onLoaded: JsonTreeOptions['onLoaded']): void {
    const wait = new Owner();
    // Ends the wait of an earlier tree for this anchor, which would otherwise load into the same
    // element.
    waits.get(this.anchor)?.end();
    waits.set(this.anchor, wait);
    const load = (element: HTMLElement) => {
      this.setElement(element);
      void this._loadContent(element, onLoaded);
    };
    // A quoted attribute value may hold what a `#` selector would need escaped, such as a leading
    // digit or a colon.
    whenPresent(this.options.place ?? `[id=${JSON.stringify(this.anchor)}]`, load, wait.signal);
  }

  private _loadContent(element: HTMLElement, onLoaded: JsonTreeOptions['onLoaded']): Promise<void> {
    const { jsonUrl = '', radioChannelId, quickAccessMode } = this.options;
    // A head start that nothing waits for here: the list views load while the answer is on its
    // way.
    if (quickAccessMode) loadListViews.preload();
    return loadInto(element, async ({ signal }) => {
      // Both run side by side, but a tree driven by a search can't go on before the front end has
      // started, as it uses the channel next.
      const [answer] = await Promise.all([
        fetchAnswer<TreePayload>(jsonUrl, '', { method: 'GET', signal }),
        radioChannelId && loadListViews().then((frontEnd) => frontEnd.whenStarted()),
      ]);
      // The front end's loading isn't given the signal, so a load that was ended may still get
      // here. It must not draw over a newer one.
      if (signal.aborted) return;
      // Set before the answer is read, since `_initJsonParam` may ask the channel for the
      // selection.
      if (radioChannelId) this.controller.setChannel(diffChannel);
      showFragment(element, document.createDocumentFragment());
      this._onJSONDataLoaded(answer.YUIParam);
      onLoaded?.(this);
    });
  }

  private _onJSONDataLoaded(payload: TreePayload): void {
    const { controller, options } = this;
    const {
      jsonConverter = defaultJsonConverter,
      treeMode = true,
      quickAccessMode = false,
      listMode = false,
    } = options;
    // This comes first: a converter may translate the selection that is set here, and `addnodes`
    // checks the settings for what may be seen.
    this._initJsonParam(payload);
    controller.setData(
      jsonConverter.call(this, payload, { tree: treeMode, pin: quickAccessMode, stats: listMode }),
    );
    this._createDOMElements();
    // The nodes are about to be made anew. Old ones left in the map would turn up in
    // `selectedNodes`.
    this.records.clear();
    const root = controller.getData('tree');
    if (root) this.addnodes(root, this.treeWidget!.getRoot());
    const selected = this.selectedNodes();
    for (const node of selected) {
      // A selected root gets no mark unless it may be chosen, but it stays in `selected` and can
      // still decide which tools are offered.
      node.selected = this.allow_root || !isRoot(this.recordOf(node));
      // Set as a plain state before drawing, not through `deploy`: nothing is saved, and the one
      // refusal of `labelClick` isn't used up.
      for (const above of node.ancestors()) above.expanded = true;
    }
    // Adds to the marks set above and takes none away.
    if (this.no_hier_highlight) for (const [node, { h }] of this.records) node.selected ||= isOn(h);
    this.show();
    // In the capture phase, so that it runs before a handler deeper in the tree can stop the
    // click.
    this.treeWidget!.element.addEventListener('click', keepFeedsInPlace, { capture: true });
    if (options.toolsbar) this.toolsbar = new TreeViewSectionToolsBar(this);
    // The highest selected entry, or else the first at the top. An empty tree has neither, and
    // offers no tools.
    const current = selected[0] ?? this.treeWidget!.getRoot().children[0];
    if (current) this.offerToolsFor(keyOf(this.recordOf(current)));
    this.resizeTreeMenu();
    this.refreshCounts();
    hub.fire(ClassicEvents.ON_DISPLAYED_TREE, this.anchor);
  }

  private _initJsonParam(payload: TreePayload): void {
    const { controller, options } = this;
    for (const name of SWITCHES) this[name] = isOn(payload[name]);
    this.allow_read_only = isOn(payload.allow_read_only ?? options.allow_read_only);
    // An option of 0 doesn't switch the counts off: it gives way to the answer's value.
    this.count = Number(options.count) || Number(payload.count) || 0;
    const only = idList(payload.only_view_rubs ?? options.only_view_rubs);
    this.only_view_rubs = only.length > 0 && only;
    this.include_subsections = isOn(payload.include_subsections ?? true);
    this.rss_base = payload.rss_base ?? false;
    this.save_id = payload.save_id;
    controller.setOptions({ allow_multiple: this.allow_multiple });
    // The first source that applies wins: the hidden field, the answer, the search. An empty
    // `rub_select` still counts, as just null and undefined are passed over. With none of them the
    // selection stays as it was, at first the `values` of the options.
    if (payload.id) controller.setSelectedIds(byId<HTMLInputElement>(`hidden_${payload.id}`)?.value);
    else if (payload.rub_select != null) controller.setSelectedIds(payload.rub_select);
    else if (controller.radioChannel)
      controller.setSelectedIds(
        controller.radioChannel.request('controller:getSelectedIdsByType', this.type),
      );
  }

  /**
   * A ghost needs the administrator's right, root or not. A list of sections then hides what it
   * doesn't name, but being named isn't enough for a read-only section: that needs
   * `allow_read_only` as well. The root passes these last two tests.
   */
  private isShown(record: DataNode): boolean {
    const { i, r } = record;
    if (i === Kind.GHOST && !getModuleRight('diff', 'admin')) return false;
    if (this.only_view_rubs && !this.only_view_rubs.includes(String(r))) return isRoot(record);
    return this.allow_read_only || (i !== Kind.READ_ONLY && i !== Kind.GHOST) || isRoot(record);
  }

  /** The entries that the selection names, by any of their keys. */
  private selectedNodes(): WidgetNode[] {
    // A set compares strictly, so the number 12 wouldn't match the text '12'. That is why the
    // record's id is made a text below.
    const ids = new Set<unknown>(this.controller.getSelectedIds());
    if (ids.size === 0) return [];
    const isNamed = (record: DataNode) =>
      [String(record.r), keyOf(record), trackingKey(record), record.attrs?.onto].some((key) => ids.has(key));
    // The map keeps the order in which `addnodes` filled it, from top to bottom, so the first
    // result stands highest.
    return [...this.records].flatMap(([node, record]) => (isNamed(record) ? node : []));
  }

  private showSelection(chosenId: Id | false): void {
    const selected = new Set(this.selectedNodes());
    // Without a choice a search covers the whole plan.
    const isWholePlan = selected.size === 0 && !this.selector && !this.controller.allow_multiple;
    this.markEntries((node) => (isWholePlan ? isRoot(this.recordOf(node)) : selected.has(node)));
    // An id that isn't among the selected entries of this tree opens nothing and leaves the tools
    // alone.
    const chosen =
      chosenId !== false && [...selected].find((node) => sameId(this.recordOf(node).r, chosenId));
    if (!chosen) return;
    // It may have been chosen in one of the lists.
    for (const above of chosen.ancestors().toReversed()) if (!above.expanded) above.expand();
    this.offerToolsFor(keyOf(this.recordOf(chosen)));
  }

  private showCounts(nodes = this.treeWidget?.getDrawnNodes() ?? []): void {
    for (const node of nodes) {
      const label = node.getContentEl()?.querySelector('.hierlist');
      const count = this._getCountForNode(node);
      const shown = label?.querySelector('.tree-count');
      // A missing counter is added above zero only, while one that is there is emptied at zero and
      // kept. Text that hasn't changed isn't written again.
      if (!shown) label?.insertAdjacentHTML('beforeend', count > 0 ? counter(count).text : '');
      else if (shown.textContent !== countText(count)) shown.textContent = countText(count);
    }
  }

  private isPinned(id: Id): boolean {
    return isPinned(this.controller.getData('pin'), id);
  }

  /**
   * The first rule that fits decides. A root that can't be chosen clears the choice. Next comes
   * `lk`, where an empty text means no action. An `onBuildLink` that answers nothing also ends the
   * matter: the search's own action is reached only without that option.
   */
  private actionOf(record: DataNode): EntryAction | undefined {
    const { anchor, options } = this;
    const { lk: query } = record;
    if (isRoot(record) && !this.allow_root) return () => unselectAll(anchor);
    if (query != null) return query ? (link) => rubClicked(link, query, keyOf(record)) : undefined;
    if (options.onBuildLink) return options.onBuildLink(record) || undefined;
    return options.radioChannelId && record.clickable !== false ? treeNodeClickController : undefined;
  }

  private feedOf(record: DataNode): string | undefined {
    // An entry with an `lk` has no feed, and neither has one for which the page answers anything
    // but a text.
    const address = this.show_dynamic_rss && record.lk == null && this.options.onBuildLink?.(record, true);
    return typeof address === 'string' ? address : undefined;
  }

  protected hasCheckboxes(): boolean {
    return this.selector && this.allow_multiple;
  }

  protected contentOf(node: WidgetNode): Html {
    // `onBuildLink` is asked here when an entry is drawn and again when it is pressed, so it
    // should answer without acting itself.
    const record = this.recordOf(node);
    return buildhtml({
      anchor: this.anchor,
      node: record,
      hasAction: Boolean(this.actionOf(record)),
      count: this._getCountForNode(node),
      keepsCounter: this.count === 1,
      rssLink: this.feedOf(record),
      pin: this.options.quickAccessMode
        ? { id: `pinIcon_${node.contentElId}`, isPinned: this.isPinned(record.r) }
        : undefined,
    });
  }

  protected onDrawn(node: WidgetNode, cell: HTMLElement): void {
    // The markup from `buildhtml` carries no mark, so it is set once the cell is filled.
    this.showMark(node, cell);
  }

  protected showMark(node: WidgetNode, cell: HTMLElement): void {
    cell.firstElementChild!.classList.toggle('selected', node.selected);
  }

  protected canPress(node: WidgetNode): boolean {
    return Boolean(this.actionOf(this.recordOf(node)));
  }

  protected press(node: WidgetNode): void {
    const link = node.getContentEl()!.querySelector<HTMLElement>('.treeviewItem__label-container')!;
    const action = this.actionOf(this.recordOf(node));
    // A script finds the link as `this` and gets a new click event; a function gets the link as
    // its argument.
    if (typeof action === 'string') compileHandler(action).call(link, new MouseEvent('click'));
    else action?.(link);
  }

  protected canToggle(node: WidgetNode, expand: boolean): boolean {
    // `deploy` comes second because it has effects: it uses up the refusal and saves the state,
    // which must not happen for a toggle that `super` forbids.
    return super.canToggle(node, expand) && this.deploy(node, expand);
  }

  protected onToggled(node: WidgetNode): void {
    // Opening switches an entry with children from the total to its own count, and closing does
    // the reverse.
    this.showCounts([node]);
    const host = node.expanded && hostOf(this.element);
    // The entries that are drawn below an opened node become places to drop on. Those without a
    // cell are left out.
    const cells = host ? node.tree.getNodes(node).flatMap((below) => below.getContentEl() ?? []) : [];
    if (host) for (const cell of cells) host.addDrop(cell);
    this.options.onDeploy?.(node, node.expanded);
  }

  protected onAction(name: string, node: WidgetNode): void {
    const record = this.recordOf(node);
    // Beside the pin, the feed is the one action that `buildhtml` offers, so another name opens
    // it.
    if (name === 'pin') this._pinEvent(record.r);
    else openWindow({ url: safeUrl(this.feedOf(record)), height: false, width: false });
  }
}

/** A feed opens in a window of its own. */
function keepFeedsInPlace(event: Event): void {
  // The click may land on the icon inside the link, hence `closest`.
  if (event.target instanceof Element && event.target.closest('[data-action="rss"]')) event.preventDefault();
}
