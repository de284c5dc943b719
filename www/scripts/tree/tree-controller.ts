import { tellFailure } from '@classic/dialogs/tell-failure';
import type { QuickAccessEntry, QuickAccessEvents } from '@/fenwold/korvane/components/quick-access/entries';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import type { diffChannel } from '@/message-channels';
import InputGuard from '@/ui/core/input-guard';
import { largestNodes, recalcSums, type ChangedCounts, type CountsMap } from './counts';
import type { ListView } from './list-views';
import { isPinned, NB_PIN_MAX, noteAsLatest, quickList, savePins, unpin } from './pins';
import { flatten, idList, sameId, toCount, type DataNode, type PinRecord } from './tree-data';

export const loadListViews = lazy(() => import('./list-views'));

export type TreeMode = 'tree' | 'quick' | 'list';

/** Which type of tree was last shown in which way. */
export interface TreeTab {
  type: string;
  view?: TreeMode;
}

export interface TreeData {
  tree: DataNode | false;
  /** The largest nodes; or counts that came before the nodes. */
  stats: DataNode[] | CountsMap | false;
  pin: PinRecord | false;
}

export interface TreeEvents extends QuickAccessEvents {
  'list-item-select': QuickAccessEvents['list-item-select'] & { level?: string };
  'list-update-stats': ChangedCounts;
  /** The user has added, renamed or deleted a section. */
  'section-changed': { id: Id; isDeleted: boolean };
}

type Listeners = { [Name in keyof TreeEvents]: Set<(payload: TreeEvents[Name]) => void> };

/** A source's id may come with its parent's, as a record or before "_-_". */
export const nodeId = (id: QuickAccessEntry['id']) =>
  typeof id === 'object' ? String(id.value) : String(id).split('_-_').at(-1)!;

/** What a tree and its two lists share: nodes, selection, counts, pins and history. */
export class TreeViewController {
  data: TreeData = { tree: false, stats: false, pin: false };
  selectedIds: string[] = [];
  allow_multiple = false;
  radioChannel?: typeof diffChannel;
  quickAccessView?: ListView;
  listView?: ListView;
  /** Where the lists go, in a tree that has them. */
  areas: { quick?: HTMLElement; list?: HTMLElement } = {};
  /** Finds the place that another choice will fill anew. */
  findDetails?: () => Element | null | undefined;
  private tab?: TreeTab;
  private readonly listeners: Listeners = {
    'list-item-select': new Set(),
    'list-item-pin-candidate': new Set(),
    'list-item-pin': new Set(),
    'list-update-stats': new Set(),
    'section-changed': new Set(),
  };

  constructor(
    readonly anchor: string,
    readonly type = 'section',
  ) {
    this.on('list-item-select', (item) => this._onSelectItemEvent(item));
    this.on('list-item-pin-candidate', (candidate) => this._onPinItemCandidateEvent(candidate));
    this.on('section-changed', ({ id, isDeleted }) => this.onSectionChanged(id, isDeleted));
  }

  on<Name extends keyof TreeEvents>(name: Name, listener: (payload: TreeEvents[Name]) => void): void {
    this.listeners[name].add(listener);
  }

  off<Name extends keyof TreeEvents>(name: Name, listener: (payload: TreeEvents[Name]) => void): void {
    this.listeners[name].delete(listener);
  }

  /** A choice waits until the user has agreed to lose what isn't saved of the last one. */
  trigger<Name extends keyof TreeEvents>(name: Name, payload: TreeEvents[Name]): void {
    const tell = () => {
      for (const listener of Array.from(this.listeners[name])) listener(payload);
    };
    const isChoice = name === 'list-item-select' && !('select' in payload && payload.select === false);
    const details = isChoice && this.findDetails?.();
    if (details) void InputGuard.leave(details, tell);
    else tell();
  }

  setOptions({ allow_multiple = this.allow_multiple }: { allow_multiple?: boolean }): void {
    this.allow_multiple = allow_multiple;
  }

  setChannel(channel: typeof diffChannel | undefined): void {
    this.radioChannel = channel;
  }

  // Nodes and counts

  setData(data: TreeData): void {
    const early = this.data.stats;
    this.data = data;
    if (data.tree && early && !Array.isArray(early)) recalcSums(early, data.tree);
  }

  getData<Part extends keyof TreeData>(part: Part): TreeData[Part] {
    return this.data[part];
  }

  getDataNodeById(id: Id): DataNode | false {
    return this.allNodes().find(({ r }) => sameId(r, id)) ?? false;
  }

  refreshStats(stats: CountsMap): void {
    const { tree } = this.data;
    this.data.stats = stats;
    if (!tree) return;
    const changed = recalcSums(stats, tree);
    const items = this._recalcStats();
    this.trigger('list-update-stats', changed);
    this.listView?.resetItems(items);
  }

  // Selection

  getSelectedIds(): string[] {
    return [...this.selectedIds];
  }

  setSelectedIds(ids: Parameters<typeof idList>[0]): void {
    this.selectedIds = idList(ids);
  }

  selectItem(select: boolean, id: Id): void {
    const node = this.getDataNodeById(id);
    this.trigger('list-item-select', { id, name: (node && node.n) || '', select });
  }

  // The two lists

  /** The search remembers the mode of the trees that it drives; any other tree remembers it itself. */
  getSelectedTab(): TreeTab | undefined {
    return this.radioChannel ? this.radioChannel.request('controller:getDiffCurrentTreeview') : this.tab;
  }

  sendTabStateEvent(view: TreeMode): void {
    this.tab = { type: this.type, view };
    this.radioChannel?.trigger('controller:saveCurrentSelectedTreeView', this.tab);
  }

  showQuickAccessView(): void {
    this.showList(
      'quick',
      () => this._getPinData(),
      (view) => (this.quickAccessView = view),
    );
  }

  showListView(): void {
    this.showList(
      'list',
      () => this._recalcStats(),
      (view) => (this.listView = view),
    );
  }

  /** Lists that were made for former areas have ended with them. */
  setAreas(areas: TreeViewController['areas']): void {
    this.areas = areas;
    this.quickAccessView = this.listView = undefined;
  }

  _onSelectItemEvent({ id: given, name, select = true }: TreeEvents['list-item-select']): void {
    const id = nodeId(given);
    if (!select) return this.setSelectedIds(this.selectedIds.filter((each) => each !== id));
    if (this.selectedIds.includes(id)) return;
    this.selectedIds = this.allow_multiple && id !== '0' ? [...this.selectedIds, id] : [id];
    this.radioChannel?.trigger('controller:addSearchFilter', { type: this.type, label: name, value: id });
    if (!this.data.pin) return;
    const isListed = this._getPinData().some((item) => nodeId(item.id) === id);
    noteAsLatest(this.data.pin, id);
    // With its path and count, which the event doesn't carry. An entry that is there stays under the user's hand.
    if (!isListed) this.quickAccessView?.resetItems(this._getPinData());
    // Nobody has asked for the history, and the search tells by itself what is wrong.
    savePins(this.type, this.data.pin).catch(console.warn);
  }

  _onPinItemCandidateEvent(candidate: TreeEvents['list-item-pin-candidate']): void {
    const id = nodeId(candidate.id);
    const record = (this.data.pin ||= { pinnedR: [], latestR: [] });
    if (!this.getDataNodeById(id) || (candidate.pin && isPinned(record, id))) return;
    if (candidate.pin && record.pinnedR.length >= NB_PIN_MAX)
      return void loadListViews().then((lists) => lists.refuseFurtherPins(), tellFailure);
    this.pin(record, candidate);
    savePins(this.type, record).catch((error: unknown) => {
      // The next press tries the same again.
      this.pin(record, { ...candidate, pin: !candidate.pin });
      tellFailure(error);
    });
  }

  private pin(record: PinRecord, candidate: TreeEvents['list-item-pin-candidate']): void {
    const id = nodeId(candidate.id);
    const node = this.getDataNodeById(id);
    if (!node) return;
    const when = Date.now();
    if (candidate.pin) record.pinnedR.push({ id, t: when });
    else unpin(record, id);
    this.trigger('list-item-pin', { ...candidate, item: { ...this._nodeToItem(node), when } });
  }

  _nodeToItem({ r: id, n: name = '', breadCrumb, rc }: DataNode): QuickAccessEntry {
    const selected = this.selectedIds.includes(String(id));
    const type = isPinned(this.data.pin, id) ? 'pin' : undefined;
    return { id, name, breadCrumb, count: toCount(rc), selected, type };
  }

  /** The entries of the quick access. */
  _getPinData(): QuickAccessEntry[] {
    if (!this.data.pin) return [];
    const nodes = new Map(
      this.allNodes()
        .toReversed()
        .map((node) => [String(node.r), node]),
    );
    return quickList(this.data.pin, (id) => nodes.has(String(id))).map(({ id, t, type }) => ({
      ...this._nodeToItem(nodes.get(String(id))!),
      type,
      when: t,
    }));
  }

  /** The entries of the list by count. */
  _recalcStats(): QuickAccessEntry[] {
    if (!this.data.tree) return [];
    this.data.stats = largestNodes(this.data.tree);
    return this.data.stats.map((node) => this._nodeToItem(node));
  }

  private allNodes(): DataNode[] {
    return this.data.tree ? flatten(this.data.tree) : [];
  }

  private onSectionChanged(id: Id, isDeleted: boolean): void {
    if (isDeleted && this.selectedIds.includes(String(id))) this.selectItem(false, id);
    // Nobody could take the pin from a section that is gone.
    if (isDeleted && this.data.pin && isPinned(this.data.pin, id)) {
      unpin(this.data.pin, id);
      savePins(this.type, this.data.pin).catch(console.warn);
    }
    this.quickAccessView?.resetItems(this._getPinData());
    this.listView?.resetItems(this._recalcStats());
  }

  private showList(mode: 'quick' | 'list', items: () => QuickAccessEntry[], keep: (view: ListView) => void) {
    const area = this.areas[mode];
    if (!area) return;
    area.hidden = false;
    const isQuick = mode === 'quick';
    const create = (lists: Awaited<ReturnType<typeof loadListViews>>) => {
      if (area.childElementCount > 0 || !area.isConnected) return;
      const sortMode = isQuick ? 'pin' : 'count';
      const options = { sortMode, items: items(), updateStats: isQuick, controller: this } as const;
      lists.createListView(area, this.anchor + mode, options, (view) => {
        keep(view);
        // Counts or pins may have changed while it was on its way.
        view.resetItems(items());
      });
    };
    loadListViews().then(create, tellFailure);
  }
}
