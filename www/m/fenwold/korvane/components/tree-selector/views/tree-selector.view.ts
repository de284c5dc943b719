/*
 * Shows one classic tree per tab and keeps them in step with the search behind diffChannel.
 * Opening a tab creates its tree once, keeps the promise of it, and asks the controller for
 * counts. Counts come back through refreshCounts(), which hands them to the trees and notes per
 * type whether they are current. The choice itself belongs to the controller: markChosen() copies
 * it into a tree after loading and whenever showSelection() is called.
 */
import type { jsonTreeView, JsonTreeOptions } from '@classic/tree/json-tree-view';
import { loadClassicUnit } from '@/lib/classic';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { diffChannel } from '@/message-channels';
import '@/fenwold/korvane/components/diff-controller/diff.controller';

export interface TreeSelectorOptions {
  /** The trees in the order of their tabs: "section", "scenario" and "source", as far as the platform has them. */
  trees: (JsonTreeOptions & { type: string; label: string })[];
}

const CACHE = { INVALID: 'invalid', PENDING: 'pending', VALID: 'valid' } as const;
type CacheState = (typeof CACHE)[keyof typeof CACHE];

/**
 * The names under which refreshCounts() finds a tree's counts. A type without an entry is looked
 * up by its own name.
 */
const FACETS: Record<string, string> = {
  section: 'rubrique',
  scenario: 'qiv:scenarioid',
  source: 'sourcekey',
};

/**
 * The template and createTree() both need this id, the one to draw the place and the other to find
 * it. For "source" it is diff_tree_selector_trees_source.
 */
const anchorOf = (type: string) => `diff_tree_selector_trees_${type}`;

/** Tabs over the classic trees that narrow the dissemination's search. A tree is loaded when its tab first shows. */
export default class TreeSelectorView extends View<TreeSelectorOptions> {
  declare currentTree: string;
  declare private caches: Map<string, CacheState>;
  declare private trees: Map<string, Promise<jsonTreeView>>;

  /**
   * The maps must exist before initialize() registers the view, since the controller can call its
   * cache methods from then on.
   */
  preinitialize() {
    this.caches = new Map();
    this.trees = new Map();
  }

  initialize({ trees }: TreeSelectorOptions) {
    const last = diffChannel.request('controller:getDiffCurrentTreeview')?.type;
    // Falls back to the first tree if the remembered type isn't among those offered, so the list
    // must hold at least one.
    this.currentTree = (trees.find(({ type }) => type === last) ?? trees[0]!).type;
    diffChannel.trigger('controller:registerTreeSelector', this);
  }

  get status() {
    return CACHE;
  }

  className() {
    return 'tree-selector';
  }

  events() {
    return { 'click [data-tab]': 'onClickTab', 'keydown [data-tab]': 'onKeyTab' };
  }

  template() {
    const { trees } = this.options;
    const tab = ({ type, label }: (typeof trees)[number]) =>
      html`<button type="button" class="tree-selector__tab" role="tab" data-tab="${type}">${label}</button>`;
    const panel = ({ type, label }: (typeof trees)[number]) =>
      html`<div role="tabpanel" aria-label="${label}" data-panel="${type}">
        <div id="${anchorOf(type)}"></div>
      </div>`;
    return html`<div
        class="tree-selector__tabs"
        role="tablist"
        aria-label="${t('korvane:diff-search.trees')}"
      >
        ${trees.map(tab)}
      </div>
      ${trees.map(panel)}`;
  }

  onRender() {
    this.showTree(this.currentTree);
  }

  onClickTab({ currentTarget }: JQuery.ClickEvent): void {
    this.showTree((currentTarget as HTMLElement).dataset.tab!);
  }

  onKeyTab({ key, currentTarget }: JQuery.KeyDownEvent): void {
    const tab = currentTarget as HTMLElement;
    // At either end the sibling is null, and for other keys the lookup gives undefined, so nothing
    // happens: the arrows don't wrap around. Otherwise the click below opens the tab in the same
    // way as the mouse does.
    const next = { ArrowLeft: tab.previousElementSibling, ArrowRight: tab.nextElementSibling }[key];
    if (!(next instanceof HTMLElement)) return;
    next.focus();
    next.click();
  }

  showTree(type: string): void {
    const options = this.options.trees.find((tree) => tree.type === type);
    if (!options) return;
    // Compared before currentTree is overwritten. The first rendering shows the current tree
    // itself and so reports no change.
    if (type !== this.currentTree) diffChannel.trigger('controller:saveCurrentSelectedTreeView', { type });
    this.currentTree = type;
    for (const tab of this.el.querySelectorAll<HTMLElement>('[data-tab]')) {
      tab.ariaSelected = String(tab.dataset.tab === type);
      // Only the open tab can be reached with the Tab key; the arrow keys lead to the others.
      tab.tabIndex = tab.dataset.tab === type ? 0 : -1;
    }
    for (const panel of this.el.querySelectorAll<HTMLElement>('[data-panel]'))
      panel.hidden = panel.dataset.panel !== type;
    // Stores the promise, not the finished tree, so that showing the tab again during loading
    // doesn't create a second one. The panel is already visible by now.
    if (!this.trees.has(type)) this.trees.set(type, this.createTree(options));
    diffChannel.trigger('controller:refreshTreeStats', { treeId: type });
  }

  /** Marks in the trees what the search has chosen. */
  showSelection(): void {
    for (const tree of this.trees.values()) void tree.then(markChosen);
  }

  setAllCaches(state: CacheState): void {
    for (const { type } of this.options.trees) this.setCacheStatus(type, state);
  }

  setCacheStatus(treeId: string, state: CacheState): void {
    this.caches.set(treeId, state);
  }

  isCacheValid(treeId: string): boolean {
    return this.caches.get(treeId) === CACHE.VALID;
  }

  isCachePending(treeId: string): boolean {
    return this.caches.get(treeId) === CACHE.PENDING;
  }

  getTreeNameByFacet(treeId: string): string {
    return FACETS[treeId] ?? treeId;
  }

  refreshCounts(stats: Record<string, Record<string, number>>): void {
    for (const { type } of this.options.trees) {
      // For "source" the counts are taken from stats.sourcekey. A type that the answer leaves out
      // keeps its cache state.
      const counts = stats[this.getTreeNameByFacet(type)];
      const tree = this.trees.get(type);
      if (!counts) continue;
      // Counts for a tree that doesn't exist yet reach nobody, so its state is invalid and they
      // have to be asked for again. A tree that is still loading gets them once its promise
      // resolves.
      this.setCacheStatus(type, tree ? CACHE.VALID : CACHE.INVALID);
      void tree?.then(({ controller }) => controller.refreshStats(counts));
    }
  }

  private async createTree(options: JsonTreeOptions & { type: string }): Promise<jsonTreeView> {
    const { jsonTreeView: Tree } = await loadClassicUnit('qivTreeView');
    // False for the first load, whose counts showTree() asks for. From the second load on,
    // onLoaded asks for them itself and has the caches cleared.
    let isReload = false;
    const onLoaded = (tree: jsonTreeView) => {
      markChosen(tree);
      // Its new nodes have no counts.
      if (isReload)
        diffChannel.trigger('controller:refreshTreeStats', { treeId: tree.type, clearCaches: true });
      isReload = true;
    };
    // Spread before the options, so a converter given there wins. The id, place and onLoaded come
    // after them and can't be overridden.
    const converter = options.type === 'scenario' && { jsonConverter: Tree.scenarioJsonConverter };
    return new Tree({
      ...converter,
      ...options,
      id: anchorOf(options.type),
      place: this.el.querySelector<HTMLElement>(`#${anchorOf(options.type)}`)!,
      radioChannelId: 'diff',
      onLoaded,
    });
  }
}

function markChosen(tree: jsonTreeView): void {
  const { controller, type } = tree;
  // No answer and an empty list differ: both leave nothing chosen, but only the missing answer
  // leads to markEntries() at the end.
  const ids = diffChannel.request('controller:getSelectedIdsByType', type);
  const chosen = ids?.map(String) ?? [];
  // Takes away what is no longer chosen before adding the rest. If the tree holds 3 and 7 and the
  // search has 7 and 9, then 0 and 3 are deselected, and 7 and 9 are set and selected. Ids are
  // compared as strings, hence the map(String) above.
  for (const id of new Set(['0', ...controller.getSelectedIds()]))
    if (!chosen.includes(id)) controller.selectItem(false, id);
  // What the tree holds already it doesn't report to the search.
  controller.setSelectedIds(chosen);
  for (const id of chosen) controller.selectItem(true, id);
  // No choice stands for the whole tree, but a basket isn't in it.
  if (!ids) tree.markEntries(() => false);
}
