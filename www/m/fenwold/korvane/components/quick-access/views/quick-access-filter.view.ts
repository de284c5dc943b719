/*
 * Keeps a short list of nodes in step with the controller of a classic tree. The items given are
 * sorted into a collection, and from then on the controller's events change its entries, whose
 * rows redraw themselves. Clicks only go to the controller; the list changes when the event comes
 * back. In "pin" mode events can also add entries and reorder them, while in "count" mode they
 * only change entries already there.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, CollectionView } from '@/lib/mvc';
import {
  composedIdOf,
  Entry,
  nodeIdOf,
  type QuickAccessController,
  type QuickAccessEntry,
  type QuickAccessEvents,
} from '@/fenwold/korvane/components/quick-access/entries';
import QuickAccessItemView from './quick-access-item.view';

export interface QuickAccessFilterOptions {
  /** "pin": what is pinned, then what was used last. "count": what has the most documents. */
  sortMode: 'pin' | 'count';
  items: readonly QuickAccessEntry[];
  /** Follows the changes of the tree's counts. */
  updateStats?: boolean;
  controller: QuickAccessController;
}

/**
 * Limits the entries that aren't pinned; pins don't count towards it.
 */
const MOST_LATELY_USED = 10;

const ORDERS = {
  // A pin comes before anything else, even if older: with `when` 1 it precedes an unpinned entry
  // with 5. Among equals the first difference is 0, and the later `when` decides.
  pin: (one: QuickAccessEntry, other: QuickAccessEntry) =>
    Number(other.type === 'pin') - Number(one.type === 'pin') || (other.when ?? 0) - (one.when ?? 0),
  count: (one: QuickAccessEntry, other: QuickAccessEntry) => (other.count ?? 0) - (one.count ?? 0),
};

/** A short list of a classic tree's nodes, in the place of the whole tree. */
export default class QuickAccessFilterView extends CollectionView<
  QuickAccessFilterOptions,
  never,
  Collection<Entry>
> {
  static childView = QuickAccessItemView;

  className() {
    return 'quick-access';
  }

  childViewContainer() {
    return 'ul';
  }

  childViewOptions() {
    const { controller } = this.options;
    const onClick = ({ attributes }: Entry) =>
      controller.trigger('list-item-select', { ...attributes, select: true });
    return { controller, onClick };
  }

  initialize() {
    // Has to exist before `resetItems` fills it.
    this.collection = new Collection<Entry>();
    this.resetItems(this.options.items);
    // The controller hears its own event first or last: either way it knows the selection a moment later.
    this.follow('list-item-select', (item) => queueMicrotask(() => this.showSelection(item)));
    this.follow('list-item-pin', (change) => this.showPin(change));
    if (this.options.updateStats) this.follow('list-update-stats', (counts) => this.showCounts(counts));
  }

  template() {
    const isQuick = this.options.sortMode === 'pin';
    return html`<ul class="quick-access__list"></ul>
      <p class="quick-access__empty">
        ${isQuick ? t('korvane:quick-access.no-pins') : t('korvane:quick-access.no-documents')}
      </p>`;
  }

  resetItems(items: readonly QuickAccessEntry[]): void {
    // `toSorted` makes a new array, so the caller's read-only items keep their order.
    this.collection.reset(items.toSorted(ORDERS[this.options.sortMode]).map((item) => new Entry(item)));
  }

  private follow<N extends keyof QuickAccessEvents>(name: N, hear: (payload: QuickAccessEvents[N]) => void) {
    const { controller } = this.options;
    // `off` is optional, so a controller without it goes on calling after the list is gone. The
    // check keeps such calls from reaching a destroyed view.
    const listener = (payload: QuickAccessEvents[N]) => {
      if (!this.isDestroyed()) hear(payload);
    };
    controller.on(name, listener);
    this.own(() => controller.off?.(name, listener));
  }

  private findEntry(item: Pick<QuickAccessEntry, 'id'>): Entry | undefined {
    const id = String(composedIdOf(item));
    // An entry with value 5 and parent 3 is found by '3_-_5' as well as by 5 or '5', but not by
    // '4_-_5'. If a bare id occurs under several parents, the first entry is taken.
    return this.collection.find(({ attributes }) =>
      [composedIdOf(attributes), nodeIdOf(attributes)].map(String).includes(id),
    );
  }

  private showSelection({ select = true, ...item }: QuickAccessEvents['list-item-select']): void {
    // With `select` false nothing is added, but the marks below are still brought up to date.
    if (select && this.options.sortMode === 'pin' && !this.findEntry(item)) {
      this.collection.add(new Entry({ ...item, type: 'lat', when: Date.now() }));
      this.putInOrder();
    }
    // Taken from the controller and not from the event, so that several selected nodes, or none,
    // are shown correctly.
    const selected = new Set(this.options.controller.getSelectedIds().map(String));
    for (const entry of this.collection.models)
      entry.set('selected', selected.has(String(nodeIdOf(entry.attributes))));
  }

  private showPin({ pin, id, item }: QuickAccessEvents['list-item-pin']): void {
    const isQuick = this.options.sortMode === 'pin';
    // An unknown node joins only in "pin" mode and only if the event brings its `item`; otherwise
    // there is nothing to change.
    const entry = this.findEntry({ id }) ?? (isQuick && item && this.collection.add(new Entry(item)));
    if (!entry) return;
    // Without a time of its own the change counts as made now. An entry thus goes to the top of
    // the pins or, when unpinned, to the top of those lately used.
    entry.set({ type: pin ? 'pin' : 'lat', when: item?.when ?? Date.now() });
    if (isQuick) this.putInOrder();
  }

  private showCounts(counts: QuickAccessEvents['list-update-stats']): void {
    for (const entry of this.collection.models) {
      // Looked up by the bare node id. A node that isn't named keeps its count, and one named
      // without `rc` falls to 0.
      const changed = counts[nodeIdOf(entry.attributes)];
      if (changed) entry.set('count', changed.rc ?? 0);
    }
  }

  private putInOrder(): void {
    const focused = document.activeElement;
    const entries = this.collection.models.toSorted((one, other) =>
      ORDERS.pin(one.attributes, other.attributes),
    );
    const pins = entries.filter((entry) => entry.get('type') === 'pin');
    // The pins stand first, so this cut keeps all of them and the next ten: of 2 pins and 14
    // others, 12 entries remain.
    this.collection.set(entries.slice(0, pins.length + MOST_LATELY_USED));
    this.sort();
    // A row that is moved loses the focus.
    if (focused instanceof HTMLElement && this.el.contains(focused)) focused.focus();
  }
}
