/*
 * Builds a list of entries that can be pressed, and keeps the mark of the selected one in step
 * with `selection`. Each entry gets its element as soon as it is added, before `Build`, and the
 * base class holds these elements until there is a place for them. A press first moves the
 * selection and then runs the entry's action. Whatever changes the selection or the entries ends
 * in `markSelection`, which sets the marks of all entries anew.
 */
import { html } from '@/lib/html';
import { asHtml, createNode, type Markup } from '@classic/shell/markup/fragments';
import { runAction, type Action } from './action';
import { Fieldset } from './fieldset';

type Entry = (Action & { type: 'element' }) | { type: 'separator'; label: Markup };

/** The menu of a left pane: a titled list of entries, of which one may be the selected one. */
export class FieldsetSelector extends Fieldset {
  readonly items: Entry[] = [];
  manage_selection = true;
  /**
   * Separators have no key and stay out of this map, so they are never marked or hidden by key.
   */
  private readonly itemNodes = new Map<string, HTMLElement>();

  constructor(
    key: string,
    title: Markup | Node,
    public selection: string | false = false,
  ) {
    super(key, title);
  }

  add(action: Action): void {
    // Copies the action: a field that the caller replaces in his object later doesn't reach the
    // entry.
    this.addEntry({ ...action, type: 'element' });
  }

  addSeparator(label: Markup = ''): void {
    this.addEntry({ type: 'separator', label });
  }

  setManageSelection(manage: boolean): void {
    // `selection` stays as it is, so switching this on again brings the mark back.
    this.manage_selection = manage;
    this.markSelection();
  }

  selectItem(key: string | false): void {
    this.selection = key;
    this.markSelection();
  }

  GetItemNode(key: string): HTMLElement | undefined {
    return this.itemNodes.get(String(key));
  }

  SetVisibleItem(key: string, visible: boolean): void {
    this.GetItemNode(key)?.classList.toggle('hidden', !visible);
  }

  CreateItemNode(entry: Entry): HTMLElement {
    if (entry.type === 'separator')
      return createNode(html`<div class="h_fieldset_separator">${asHtml(entry.label)}</div>`);
    const node = createNode(
      html`<div
        id="fieldset_item_${entry.key}"
        class="h_fieldset_item mdc-list-item"
        role="button"
        tabindex="0"
      >
        ${asHtml(entry.label)}
      </div>`,
    );
    node.addEventListener('click', () => {
      // Comes before the action, so that `fn` finds the new selection and may still choose
      // another.
      if (this.manage_selection) this.selectItem(entry.key);
      runAction(entry, this);
    });
    node.addEventListener('keydown', (event) => {
      // Keys pressed in something inside the label, such as a field, are left to that.
      if (event.target !== node || (event.key !== 'Enter' && event.key !== ' ')) return;
      // Keeps the space bar from scrolling the page.
      event.preventDefault();
      node.click();
    });
    return node;
  }

  private addEntry(entry: Entry): void {
    const node = this.CreateItemNode(entry);
    this.items.push(entry);
    if (entry.type === 'element') this.itemNodes.set(String(entry.key), node);
    this.addNode(node);
    // The selection may name an entry before it exists; it gets its mark here once it is added.
    this.markSelection();
  }

  private markSelection(): void {
    for (const [key, node] of this.itemNodes) {
      const isSelected = this.manage_selection && key === String(this.selection);
      node.classList.toggle('selected', isSelected);
      node.setAttribute('aria-current', String(isSelected));
    }
  }
}
