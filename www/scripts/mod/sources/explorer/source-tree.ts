/*
 * Draws nested branches as a classic tree and remembers each drawn node under the key of its
 * filter. That map serves three ends: it carries the open state from one drawing to the next,
 * tells whether a filter has a node, and finds the node to mark. Clicks go out through the
 * callback given to the constructor.
 */
import { T } from '@classic/shell/labels';
import { TreeView } from '@classic/tree/tree-view';
import type { WidgetNode } from '@classic/tree/tree-widget';
import type { FilterInput, SourceFilter } from '@/corvex/helpers/source-catalogue';
import { html, safeUrl } from '@/lib/html';
import type { Branch } from './branches';
import { keyOf } from './filter';

const row = ({ label, count, icon }: Branch) =>
  html`<div class="source_node ${count === 0 && 'source_node--empty'}">
    ${icon && html`<img class="source_node_icon" src="${safeUrl(icon)}" alt="" />`}
    <span class="source_node_label">${label}</span>
    ${count !== undefined && html`<span class="source_node_count">(${count})</span>`}
  </div>`;

/** Draws branches as a classic tree, and keeps open what was when it draws them again. */
export class SourceTree {
  private view?: TreeView;
  /**
   * Belongs to the latest drawing only. Branches with equal keys share one entry, and the last one
   * drawn holds it.
   */
  private nodes = new Map<string, WidgetNode>();

  constructor(
    private readonly area: HTMLElement,
    private readonly choose: (filter: FilterInput) => void,
  ) {}

  draw(root: Branch): void {
    const former = this.nodes;
    const view = new TreeView({ id: this.area.id });
    this.nodes = new Map();
    const add = (branch: Branch, parent: WidgetNode | undefined, isFirst: boolean) => {
      const key = keyOf(branch.filter);
      // A node known from the former drawing keeps its state. A new one starts open only if it
      // comes first among its siblings and its parent's depth is below 1, so the first child of a
      // depth 0 node opens and that of a depth 1 node stays closed.
      const node = view.addHTMLNode(
        {
          name: branch.name,
          html: row(branch),
          expanded: former.get(key)?.expanded ?? (isFirst && (parent?.depth ?? -1) < 1),
          onclick: () => this.choose(branch.filter),
        },
        parent,
      );
      if (node) this.nodes.set(key, node);
      for (const [index, child] of branch.children?.entries() ?? []) add(child, node, index === 0);
    };
    add(root, view.treeWidget?.getRoot(), true);
    view.show();
    this.area.querySelector('[role="tree"]')?.setAttribute('aria-label', T('bq_sources'));
    this.view = view;
  }

  has(filter: SourceFilter): boolean {
    return this.nodes.has(keyOf(filter));
  }

  /** Shows which node the list belongs to. */
  mark(filter: SourceFilter): void {
    const node = this.nodes.get(keyOf(filter));
    // A filter without a node expands nothing, and the view then gets null as the node to mark.
    for (const above of node?.ancestors().toReversed() ?? []) above.expand();
    this.view?.markNode(node ?? null);
  }
}
