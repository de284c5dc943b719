import { T, TF } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { jsonTreeView, type JsonTreeOptions } from '@classic/tree/json-tree-view';
import { keyOf, type DataNode } from '@classic/tree/tree-data';
import type { WidgetNode } from '@classic/tree/tree-widget';
import { html } from '@/lib/html';
import { isMovable } from './protocol';

interface CollectionTreeOptions extends JsonTreeOptions {
  /** Given, subjects and scenarios have a button that does without dragging. */
  onTransfer?(record: DataNode): void;
}

/** Accounts, subscriptions, subjects and scenarios. Their ids overlap, so all goes by kind and id. */
export class CollectionTree extends jsonTreeView {
  declare readonly options: CollectionTreeOptions;

  // oxlint-disable-next-line no-useless-constructor -- it takes more options than its base
  constructor(options: CollectionTreeOptions) {
    super(options);
  }

  /** Without a key, the root. */
  select(key: string | false): void {
    this.markEntries((node) => (key ? keyOf(this.recordOf(node)) === key : node.depth === 0));
  }

  /** Opens the branches down to a node. */
  reveal(key: string): WidgetNode | undefined {
    const node = this.getNodeByKey(key);
    for (const above of node?.ancestors().toReversed() ?? []) if (!above.expanded) above.expand();
    return node;
  }

  protected onDrawn(node: WidgetNode, cell: HTMLElement): void {
    super.onDrawn(node, cell);
    if (!this.options.onTransfer || !isMovable(node.data.i)) return;
    const button = html`<button
      type="button"
      class="tree__action"
      data-action="transfer"
      title="${T('coll_transfer')}"
      aria-label="${TF('coll_transfer_title', node.name)}"
    >
      <i class="icon icon-move" aria-hidden="true"></i>
    </button>`;
    cell.firstElementChild!.append(createNode(button));
  }

  protected onAction(_name: string, node: WidgetNode): void {
    this.options.onTransfer?.(this.recordOf(node));
  }
}
