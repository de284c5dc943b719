/*
 * Draws the values of a criterion as a sortable table with a checkbox per row, and tells which
 * rows are checked. The rows given to the constructor are kept as they came; a drawing hands a
 * copy to the TableView, and the cells read wanted to decide which boxes start checked. From then
 * on the state lives in the boxes, and it is read back by matching the position of a box with that
 * of a row. The last table shown in a place is remembered by element, so that others can ask for
 * its checked rows.
 */
import { T, TF } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { tellTicked } from '@classic/shell/markup/ticked';
import { toNode, whenPresent, type NodeOrSelector } from '@classic/shell/nodes';
import { TableView } from '@classic/widget/data-table/table-view';
import { html, type Html } from '@/lib/html';
import { iconButton } from '@/ui/core/icon-button';
import { nlyzAddTab } from './document-links';
import type { ValueRow } from './protocol';

const BOX = '.checkBoxMeta';

/**
 * The link travels in data-link, where the click handler of the table finds it. A row without one
 * is plain text and can't be clicked.
 */
function nameCell({ id, label, categoryLabel, link }: ValueRow): Html {
  const name = link
    ? html`<button type="button" id="${id}" class="nlyz-values__name" data-link="${link}">${label}</button>`
    : label;
  return html`${name}${categoryLabel && html`<small>${categoryLabel}</small>`}`;
}

/**
 * ValueMenu cuts the first five characters off this id to get back to the value, so the prefix
 * must keep its length.
 */
const menuCell = ({ id, label, link }: ValueRow) =>
  html`${
    link &&
    iconButton('icon-dots-vertical', TF('nlyz_value_actions', label), {
      id: `meta_${id}`,
      class: 'modifMeta',
      'aria-haspopup': 'menu',
    })
  }`;

/** Shows whether all, some or none of a list's values are checked, and which commands that is enough for. */
export function showAllChecked(list: Element): void {
  const all = list.querySelector<HTMLInputElement>('.checkAll');
  if (!all) return;
  const count = list.querySelectorAll(`${BOX}:checked`).length;
  tellTicked(list.closest('.nlyz-home__list'), count);
  // With 2 of 5 checked this is false and the box turns indeterminate; with 5 of 5 it is true.
  // Asking for more than 0 keeps an empty list from showing as fully checked.
  all.checked = count > 0 && count === list.querySelectorAll(BOX).length;
  all.indeterminate = count > 0 && !all.checked;
}

/** By the place that each fills. */
const tables = new WeakMap<Element, NlyzDataTable>();

export const checkedRowsIn = (place: Element): ValueRow[] => tables.get(place)?.checkedRows() ?? [];

/** The values of a criterion with their numbers of documents, to be checked. Its boxes alone know which are. */
export class NlyzDataTable {
  private readonly rows: ValueRow[];
  private readonly anchor: NodeOrSelector;
  private readonly table: TableView<ValueRow>;
  /** To be checked at the next drawing. */
  private wanted = new Set<string>();

  constructor({ data, anchor }: { data?: ValueRow[] | null; anchor: NodeOrSelector }) {
    // The label is the sort key unless the row brings an order of its own, which the spread puts
    // over it.
    this.rows = (data ?? []).map((row) => ({ order: row.label, ...row }));
    this.anchor = anchor;
    const all = html`<input type="checkbox" class="checkAll" aria-label="${T('check_all')}" />`;
    const count = {
      key: 'count',
      label: T('nbdocs'),
      className: 'align-right',
      defaultOrder: 'desc',
    } as const;
    // When no row has a link, the column of menus is left out altogether.
    const hasMenus = this.rows.some(({ link }) => link);
    const menus = html`<span class="nlyz-unseen">${T('main_actions')}</span>`;
    this.table = new TableView<ValueRow>([
      { label: all, className: 'nlyz-values__narrow', formatter: ({ data: row }) => this.boxCell(row) },
      { key: 'order', label: T('nlyz_value'), sortable: true, formatter: ({ data: row }) => nameCell(row) },
      { ...count, sortable: true },
      ...(hasMenus
        ? [
            {
              label: menus,
              className: 'nlyz-values__narrow',
              formatter: ({ data: row }: { data: ValueRow }) => menuCell(row),
            },
          ]
        : []),
    ]);
    this.addEventListeners();
  }

  /** Runs after each drawing; callers put their own in its place. */
  onRendering(): void {}

  /** Once its anchor is in the page. */
  show(): void {
    whenPresent(this.anchor, () => this.showNow());
  }

  /**
   * Registers the table for its place before drawing, so that onRendering can already use
   * checkedRowsIn. Without the anchor it does nothing.
   */
  showNow(): void {
    const place = toNode(this.anchor);
    if (!place) return;
    showFragment(place, html``);
    tables.set(place, this);
    place.classList.add('nlyz-values');
    this.table.node.classList.add('table_meta');
    this.table.render(place);
    this.draw();
  }

  /** Takes a record whose keys are the ids; before or after it shows. */
  setCheckedItems(ids: Record<string, unknown>): void {
    // Kept for the next drawing, while the loop below sets the boxes that are there already.
    this.wanted = new Set(Object.keys(ids));
    for (const [index, box] of this.boxes().entries())
      box.checked = this.wanted.has(String(this.table.rows[index]!.id));
    showAllChecked(this.table.node);
  }

  /** Their ids, joined by commas. */
  getCheckedItems(): string {
    return this.checkedRows()
      .map(({ id }) => id)
      .join();
  }

  /** The categories of the checked values. */
  getCheckedICats(): string[] {
    // A row without a category adds nothing, and one shared by several rows is listed once.
    return [...new Set(this.checkedRows().flatMap(({ category }) => category ?? []))];
  }

  private addEventListeners(): void {
    const { table } = this;
    // The checks made by hand are in the boxes alone, so they are copied to wanted before the
    // redraw. Otherwise a sort would bring back the set from before them.
    table.after('sort', () => {
      this.wanted = new Set(this.checkedRows().map(({ id }) => String(id)));
      this.draw();
    });
    const checkAll = (_event: Event, all: HTMLElement) => {
      for (const box of this.boxes()) box.checked = all.matches(':checked');
      showAllChecked(table.node);
    };
    table.delegate('change', checkAll, '.checkAll');
    table.delegate('change', () => showAllChecked(table.node), BOX);
    table.delegate('click', (_event, name) => nlyzAddTab(name.dataset.link!), '[data-link]');
  }

  /**
   * Hands over a copy, so that a sort of the table's own array leaves the original order alone.
   */
  private draw(): void {
    this.table.setRows([...this.rows]);
    showAllChecked(this.table.node);
    this.onRendering();
  }

  /**
   * The ids in wanted are strings, so a numeric id is turned into one before it is looked up.
   */
  private boxCell({ crit, id, label, ontology }: ValueRow): Html {
    return html`<input
      type="checkbox"
      class="checkBoxMeta ${ontology ? 'c_ont' : 'c_qiv'}"
      name="${crit},${id}"
      value="${label}"
      aria-label="${label}"
      ${this.wanted.has(String(id)) && html`checked`}
    />`;
  }

  private boxes(): HTMLInputElement[] {
    return [...this.table.node.querySelectorAll<HTMLInputElement>(BOX)];
  }

  /**
   * Relies on the boxes and table.rows being in the same order. A row without a box counts as
   * unchecked.
   */
  checkedRows(): ValueRow[] {
    const boxes = this.boxes();
    return this.table.rows.filter((_row, index) => boxes[index]?.checked);
  }
}
