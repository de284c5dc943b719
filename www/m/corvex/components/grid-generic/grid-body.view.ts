import { html } from '@/lib/html';
import { Collection, CollectionView, View, type AnyModel, type ViewOptions } from '@/lib/mvc';
import { noteSpot, returnFocusTo } from '@/ui/core/returning-focus';
import type { GridColumn } from './column';
import GridRow, { type GridRowOptions } from './grid-row.view';

interface GridBodyOptions<M extends AnyModel> extends Pick<GridRowOptions<M>, 'onRowRender'> {
  /** All rows. */
  rows: Collection<M>;
  columns: readonly GridColumn<M>[];
  emptyText: string;
}

/** More rows than any screen shows at once. */
const SCREENFUL = 60;

class EmptyRow extends View<{ text: string; width: number }> {
  tagName() {
    return 'tr';
  }

  className() {
    return 'empty';
  }

  template() {
    return html`<td colspan="${this.options.width}">${this.options.text}</td>`;
  }
}

/** The rows that are drawn: thousands come little by little, as the user scrolls to them. */
export default class GridBody<M extends AnyModel = AnyModel> extends CollectionView<
  GridBodyOptions<M>,
  AnyModel,
  Collection<M>,
  GridRow<M>
> {
  static childView = GridRow;
  static emptyView = EmptyRow;

  declare private limit: number;
  declare private observer?: IntersectionObserver;

  constructor(options: GridBodyOptions<M> & ViewOptions<AnyModel, Collection<M>>) {
    super({ ...options, collection: new Collection(options.rows.slice(0, SCREENFUL)) });
  }

  preinitialize() {
    this.limit = SCREENFUL;
  }

  initialize() {
    const { rows } = this.options;
    this.listenTo(rows, 'update sort', () => this.showRows(this.limit));
    this.listenTo(rows, 'reset', () => {
      this.limit = SCREENFUL;
      this.keepFocus(() => this.collection.reset(rows.slice(0, SCREENFUL)));
    });
    const showAll = () => this.showRows(rows.length);
    window.addEventListener('beforeprint', showAll);
    this.on('destroy', () => window.removeEventListener('beforeprint', showAll));
  }

  tagName() {
    return 'tbody';
  }

  childViewOptions() {
    const { columns, rows, onRowRender } = this.options;
    return { columns, collection: rows, onRowRender };
  }

  emptyViewOptions() {
    const { columns, emptyText } = this.options;
    return { text: emptyText, width: columns.length };
  }

  onRenderChildren() {
    this.observer?.disconnect();
    if (this.collection.length >= this.options.rows.length) return;
    this.observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) this.showRows(this.limit + SCREENFUL);
      },
      { rootMargin: '600px' },
    );
    this.observer.observe(this.children.last()!.el);
  }

  onBeforeDestroy() {
    this.observer?.disconnect();
  }

  private showRows(limit: number): void {
    this.limit = limit;
    this.keepFocus(() => {
      this.collection.set(this.options.rows.slice(0, limit));
      this.sort();
    });
  }

  /** Rows that are read again are drawn anew. The user may have scrolled on from his, which is how more of them come. */
  private keepFocus(change: () => void): void {
    const focused = document.activeElement as HTMLElement | null;
    const row = this.children.find(({ el }) => el.contains(focused));
    if (!row) return change();
    const spot = noteSpot(focused);
    // As the focused row goes, the browser looks how long the page is: without the others, the list would scroll up.
    const table = this.el.parentElement!;
    table.style.height = `${table.offsetHeight}px`;
    change();
    table.style.height = '';
    returnFocusTo(spot(this.children.findByModel(row.model)?.el), { preventScroll: true });
  }
}
