/*
 * Draws the volumes of two crossed criteria as squares in an SVG, with selectors for how a value
 * is shown and how the lines are sorted. Values, totals and both sort orders are computed once,
 * from the data present at construction. draw builds the groups in the order of the data, and
 * matrix_order then moves them by transforms, so a new order needs no new drawing. Clicks on
 * squares and the table of figures find the script to run by the same column and row indices.
 */
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { shortLabels } from '@/corvex/components/charts/kit-options';
import { html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { shownDay, type ColorMapData } from '@classic/widget/graphic/data';
import { add, addFigures, addSelector, runOn } from '@classic/widget/graphic/drawing';
import { volumeOf } from './color-map';

/**
 * Either a full square fades with its value, or an opaque one shrinks.
 */
type Coding = 'opacity' | 'size';
type Order = 'name' | 'count';

export interface MatrixConfig extends GraphicConfig<ColorMapData> {
  color?: string;
  /** How a cell shows its value. */
  sprop?: Coding;
  order?: Order;
}

/**
 * The largest side of a square in pixels when the size is computed here.
 */
const CELL = 40;
const NARROWEST_CELL = 10;
/**
 * The width in pixels that the columns share, until NARROWEST_CELL makes them wider.
 */
const WIDEST = 900;
/**
 * The least share, so that a small value remains visible beside a large one.
 */
const WEAKEST = 0.1;
const LONGEST_LABEL = 24;
/** About the width of a letter. */
const LETTER = 6.5;
/**
 * Milliseconds of delay for each pixel of distance from the origin.
 */
const DELAY_PER_PIXEL = 4;

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/**
 * Each list tells which index stands at a place, not where an index stands. Totals of 5, 9 and 7
 * give the count order 1, 2, 0; equal totals keep the order of the data. By name, digits compare
 * as numbers, so "Item 2" comes before "Item 10".
 */
function ordersOf(labels: string[], totalOf: (index: number) => number): Record<Order, number[]> {
  const [indices, totals] = [[...labels.keys()], labels.map((_, index) => totalOf(index))];
  return {
    name: indices.toSorted((one, other) =>
      labels[one]!.localeCompare(labels[other]!, undefined, { numeric: true }),
    ),
    count: indices.toSorted((one, other) => totals[other]! - totals[one]!),
  };
}

/**
 * The pixels to keep free for the labels: a longest one of 10 letters needs 65 + 12 = 77.
 */
const roomFor = (labels: string[]) =>
  Math.ceil(Math.max(...labels.map((label) => shortLabels(label, LONGEST_LABEL).length)) * LETTER) + 12;

/** The colour map as squares of one colour, whose rows and columns can be put in another order. */
export class Matrix_D3 extends AbstractGraphic<ColorMapData> {
  color: string;
  sprop: Coding;
  order: Order;
  /**
   * The initialisers below build on each other from top to bottom, so their order matters. They do
   * not follow data that changes later.
   */
  readonly row_labels = this.getData()?.rows ?? [];
  readonly col_labels = this.getData()?.cols ?? [];
  /**
   * Indexed by row, then column; gaps in the data become 0.
   */
  private readonly values = this.row_labels.map((_, row) =>
    this.col_labels.map((_label, column) => volumeOf(this.getData()?.data[row]?.[column])),
  );
  readonly x_orders = ordersOf(this.col_labels, (column) => sum(this.values.map((row) => row[column]!)));
  readonly y_orders = ordersOf(this.row_labels, (row) => sum(this.values[row]!));
  /**
   * For display only: sorting uses the labels as they came.
   */
  private readonly shownRows = this.row_labels.map(shownDay);
  private readonly shownColumns = this.col_labels.map(shownDay);
  /**
   * The leading 0 gives a result even without rows or columns.
   */
  private readonly highest = Math.max(0, ...this.values.map((row) => Math.max(...row)));
  private area?: HTMLElement;

  constructor(cfg: MatrixConfig) {
    super(cfg, 'colormap');
    this.color = cfg.color || this.paletteCustom[0]!;
    this.sprop = cfg.sprop ?? 'opacity';
    this.order = cfg.order ?? 'name';
    // If one of the two measures is missing, both are computed.
    if (!cfg.width || !cfg.height) this.setSize();
    this.renderWhenPresent();
  }

  setSize(): void {
    const columns = this.col_labels.length;
    // 10 columns get the full 40 pixels and 30 columns get 30. 200 columns would get 4, so the
    // lower limit of 10 applies and the matrix becomes 2000 wide.
    const cell = Math.max(NARROWEST_CELL, Math.min(CELL, Math.trunc(WIDEST / columns)));
    this.width = columns * cell;
    this.height = this.row_labels.length * cell;
  }

  /**
   * With a highest value of 100, 50 gives 0.5 and 5 is raised to 0.1.
   */
  zscale(value: number): number {
    return Math.max(WEAKEST, value / this.highest);
  }

  render(): void {
    const node = this.beginDrawing()?.node;
    if (!node) return;
    // Brings back the kept coding and order, and has to happen before draw and draw_panel read
    // them.
    Object.assign(this, this.takeLook());
    const frame = add(node, html`<div class="square-matrix" style="border-color: #${this.color}"></div>`);
    const holder = add(frame, html`<div class="graphic-holder"></div>`);
    this.area = add(
      holder,
      html`<div
        class="square-matrix__area"
        tabindex="0"
        role="group"
        aria-label="${T('graphic_matrix')}"
      ></div>`,
    );
    // Takes the column first, although the data is indexed by row first.
    const scriptAt = (column: number, row: number) => this.getData()?.data[row]?.[column]?.[1];
    this.area.addEventListener('click', (event) => {
      const { x, y } = (event.target as SVGElement).dataset;
      // Data attributes are texts, so column "0" passes this test, while a target that is no
      // square has none.
      if (x) runOn(node, scriptAt(Number(x), Number(y)), event);
    });
    this.area.addEventListener('pointerover', ({ target }) =>
      this.markLabels((target as SVGElement).dataset),
    );
    this.area.addEventListener('pointerleave', () => this.markLabels({}));
    const figures = {
      title: T('graphic_figures'),
      categories: this.shownRows,
      series: this.shownColumns.map((name, column) => ({
        name,
        data: this.values.map((row) => row[column]!),
      })),
      hasDocuments: (column: number, row: number) => Boolean(scriptAt(column, row)),
    };
    addFigures(holder, figures, (column, row, event) => runOn(node, scriptAt(column, row), event));
    this.draw();
    this.draw_panel();
    super.render();
  }

  draw(): void {
    if (!this.area) return;
    const [left, top] = [roomFor(this.shownRows), roomFor(this.shownColumns)];
    const [width, height] = [Number(this.width), Number(this.height)];
    const band = this.band();
    // Letters never become larger than a square, so that labels of neighbouring lines do not run
    // into each other.
    const fontSize = Math.min(12, band.x, band.y);
    const row = (label: string, y: number) =>
      html`<g class="row">
        <line x2="${width}" />
        <text x="-6" y="${band.y / 2}" text-anchor="end">${shortLabels(label, LONGEST_LABEL)}</text>
        ${this.values[y]!.map((value, x) => value !== 0 && this.drawCell(x, y, value))}
      </g>`;
    // The group is turned by -90 degrees later, so a negative x points down into the matrix and a
    // positive one up to the label.
    const column = (label: string) =>
      html`<g class="column">
        <line x2="${-height}" />
        <text x="6" y="${band.x / 2}">${shortLabels(label, LONGEST_LABEL)}</text>
      </g>`;
    showFragment(
      this.area,
      html`<svg
        width="${left + width + 1}"
        height="${top + height + 1}"
        font-size="${fontSize}"
        aria-hidden="true"
      >
        <g transform="translate(${left} ${top})">
          <rect class="square-matrix__ground" width="${width}" height="${height}" />
          ${this.shownColumns.map(column)}${this.shownRows.map(row)}
        </g>
      </svg>`,
    );
    // The new groups have no places yet: until this runs, the rows lie on top of each other.
    this.matrix_order();
  }

  draw_panel(): void {
    const frame = this.area?.closest('.square-matrix');
    // One bar for each frame, however often this is called.
    if (!frame || frame.querySelector('.graphic-bar')) return;
    const panel = add(frame, html`<div class="graphic-bar print-hide"></div>`);
    const codings: [Coding, string][] = [
      ['size', T('size_colormap')],
      ['opacity', T('opacity_colormap')],
    ];
    const orders: [Order, string][] = [
      ['name', T('name_colormap')],
      ['count', T('freq_colormap')],
    ];
    addSelector(panel, T('value_colormap'), codings, this.sprop, (coding) => {
      this.sprop = coding;
      this.keepChoices();
      // Another coding changes the squares themselves, while another order only moves what is
      // there.
      this.draw();
    });
    addSelector(panel, T('organiz_colormap'), orders, this.order, (order) => {
      this.order = order;
      this.keepChoices();
      this.matrix_order();
    });
  }

  /** Gives rows, cells and columns their places; the style sheet lets those that had one glide there. */
  matrix_order(): void {
    const band = this.band();
    // Turns the list round, from place to index into index to place: with the order 1, 2, 0 and
    // squares of 40, column 0 goes to 80 pixels.
    const xOf = (column: number) => this.x_orders[this.order].indexOf(column) * band.x;
    const move = (
      selector: string,
      place: (element: SVGElement, index: number) => [x: number, y: number],
      turn = '',
    ) => {
      for (const [index, element] of [
        ...(this.area?.querySelectorAll<SVGElement>(selector) ?? []),
      ].entries()) {
        const [x, y] = place(element, index);
        element.style.transform = `translate(${x}px, ${y}px)${turn}`;
        element.style.transitionDelay = `${(x + y) * DELAY_PER_PIXEL}ms`;
      }
    };
    move('.row', (_, row) => [0, this.y_orders[this.order].indexOf(row) * band.y]);
    // Squares carry their column themselves: zeros are not drawn, so the position in the list
    // would not tell it.
    move('.matrixCell', ({ dataset }) => [xOf(Number(dataset.x)), 0]);
    move('.column', (_, column) => [xOf(column), 0], ' rotate(-90deg)');
  }

  protected hasData(): boolean {
    return this.highest > 0;
  }

  private keepChoices(): void {
    const { sprop, order } = this;
    // The names must match the fields, since render assigns the kept object to the instance.
    this.keepLook({ sprop, order });
  }

  /**
   * Derived from the whole size, so a configured width or height stretches the cells, which need
   * not be square.
   */
  private band() {
    return {
      x: Number(this.width) / this.col_labels.length,
      y: Number(this.height) / this.row_labels.length,
    };
  }

  private drawCell(x: number, y: number, value: number) {
    const band = this.band();
    const [share, opacity] = this.sprop === 'size' ? [this.zscale(value), 1] : [1, this.zscale(value)];
    // A full share keeps fractions, so that neighbouring squares meet. With a share of 0.5 and a
    // cell of 40, the side is 20 and the shift 10, which centres it.
    const size = (whole: number) => (share === 1 ? whole : Math.trunc(share * whole));
    const shift = (whole: number) => Math.trunc((1 - share) * 0.5 * whole);
    const hint = [this.shownRows[y], this.shownColumns[x], value].join(', ');
    return html`<rect
      class="matrixCell"
      data-x="${x}"
      data-y="${y}"
      x="${shift(band.x)}"
      y="${shift(band.y)}"
      width="${size(band.x)}"
      height="${size(band.y)}"
      fill="#${this.color}"
      fill-opacity="${opacity}"
      ><title>${hint}</title></rect
    >`;
  }

  /**
   * The position of a label equals its index in the data, as sorting only moves the groups
   * visually. An undefined index matches no label, so an empty object clears the marks.
   */
  private markLabels({ x, y }: DOMStringMap): void {
    for (const [group, marked] of [
      ['.row', y],
      ['.column', x],
    ])
      this.area
        ?.querySelectorAll(`${group} > text`)
        .forEach((text, index) => text.classList.toggle('active', String(index) === marked));
  }
}
