/*
 * Builds a row of icon buttons with ready elements among them, in the order in which they were
 * added. Items are kept as given and turned into nodes when the row is built, or at once if it
 * already stands. A press hands the item to `runAction` with this menu as the fallback for `this`.
 */
import { html, textOf } from '@/lib/html';
import { createNode } from '@classic/shell/markup/fragments';
import { runAction, type Action } from './action';

export interface IconAction extends Action {
  /**
   * A name from `ICONS`, or else a class that is used as it stands.
   */
  icon_class: string;
}

/** The names that older pages give to icons. */
const ICONS: Record<string, string> = {
  add_source32: 'icon-plus',
  add_nlyz32: 'icon-plus',
  csv32: 'icon-a_export_csv',
  del_nlyz32: 'icon-trash',
  del_source32: 'icon-trash',
  refresh_nlyz32: 'icon-arrows-cw',
  reset_source32: 'icon-arrows-cw',
  load_nlyz32: 'icon-eye',
  xls32: 'icon-a_xls',
  // These keep their names too, which a platform's style sheet knows.
  add16: 'add16 icon-plus',
  add32: 'add32 icon-plus',
  delete16: 'delete16 icon-trash',
  edit16: 'edit16 icon-pencil',
  minus16: 'minus16 icon-minus',
};

/** A row of icon buttons, and of ready elements between them. */
export class MenuAction {
  private readonly items: (IconAction | Node)[] = [];
  private node?: HTMLElement;

  constructor(readonly key: string) {}

  add(item: IconAction | Node): void {
    this.items.push(item);
    this.node?.append(this.CreateItemNode(item));
  }

  Build(): HTMLElement {
    this.node = createNode(html`<div id="menu_actions_${this.key}" class="menu_actions"></div>`);
    // Each call makes new buttons, but a ready element exists once and moves from an earlier row
    // into the new one.
    this.node.append(...this.items.map((item) => this.CreateItemNode(item)));
    return this.node;
  }

  getNode(): HTMLElement {
    // Builds only when there is no row yet; an existing one stays in its place.
    return this.node ?? this.Build();
  }

  CreateItemNode(item: IconAction | Node): Node {
    if (item instanceof Node) return item;
    // The button shows an icon alone, so its label serves as tooltip and as name for screen
    // readers. Both are attributes and need plain text, while a label may hold markup.
    const name = textOf(String(item.label));
    const button = createNode(
      html`<button
        type="button"
        id="menu_item_${item.key}"
        class="mdc-button mdc-button--secondary mdc-button--icon-only"
        title="${name}"
        aria-label="${name}"
      >
        <div class="mdc-button__icon ${ICONS[item.icon_class] ?? item.icon_class}"></div>
      </button>`,
    );
    // The item is read at the press, not copied: an `fn` that is replaced later is the one that
    // runs.
    button.addEventListener('click', () => runAction(item, this));
    return button;
  }
}
