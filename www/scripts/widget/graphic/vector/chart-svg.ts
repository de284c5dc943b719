/*
 * Draws named values as a pie or a line. `render` builds the holder, then `followWidth` reports
 * widths, which are kept in `drawnWidth` before the method for the type draws. Both drawing
 * methods begin with `newSurface`, which empties the area, so a redraw replaces the old picture. A
 * click on a slice goes through `mouseover`, which changes `selected` and draws the pie again.
 */
import { axisBottom, axisLeft } from 'd3-axis';
import { scaleLinear, scalePoint } from 'd3-scale';
import { select } from 'd3-selection';
import { arc, line, pie, type PieArcDatum } from 'd3-shape';
import { T } from '@classic/shell/labels';
import { shortLabels } from '@/corvex/components/charts/kit-options';
import { colon } from '@/lib/helpers/formats';
import { html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { CATEGORY_COLORS, colorsByKey } from '@classic/widget/graphic/colors';
import type { Numeric, Slice } from '@classic/widget/graphic/data';
import { add, addValues, followWidth, writeNumber } from '@classic/widget/graphic/drawing';

export interface ChartSvgConfig extends GraphicConfig<Slice[]> {
  /** "Pie" or "Line". */
  type?: string;
  /**
   * Heeded by pies only: false leaves out the names on the slices, while the hints stay.
   */
  labels?: boolean;
  /** The titles of a line's axes. */
  metadata?: { xtitle?: string; ytitle?: string } | false;
  /** How many points of a line have a label. */
  ticknum?: number;
  /** The id of the slice that stands out; its position where slices have none. */
  selected?: Numeric | false;
}

/** About the width of a letter. */
const LETTER = 6;
const MARGIN = { top: 24, right: 28, bottom: 40, left: 44 };

/**
 * A value that is absent or no number counts as 0, so no NaN gets into the angles and scales.
 */
const valueOf = ({ value }: Slice) => Number(value) || 0;
const hintOf = (slice: Slice) => `${slice.name ?? ''}${colon()}${writeNumber(valueOf(slice))}`;

/** A small pie or line of named values. */
export class ChartSvg extends AbstractGraphic<Slice[]> {
  selected: Numeric | false;
  private readonly colorOf = colorsByKey(CATEGORY_COLORS.keys());
  private area?: HTMLElement;
  private drawnWidth = Number(this.width);

  constructor(private readonly cfg: ChartSvgConfig) {
    super(cfg, cfg.type || 'Pie');
    // With `??` an id or position of 0 still counts as a selection.
    this.selected = cfg.selected ?? false;
    this.renderWhenPresent();
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    const holder = add(drawing.node, html`<div class="graphic-holder"></div>`);
    this.area = add(holder, html`<div class="small-chart"></div>`);
    // For another type the area stays empty, and neither the figures nor the base class's `render`
    // follow.
    if (this.type !== 'Pie' && this.type !== 'Line') return;
    followWidth(holder, this.width, drawing.owner, (width) => {
      this.drawnWidth = width;
      if (this.type === 'Pie') this.drawPie();
      else this.drawLine();
    });
    addValues(
      holder,
      T('graphic_figures'),
      this.slices().map((slice) => [slice.name ?? '', valueOf(slice)]),
    );
    super.render();
  }

  drawPie(): void {
    const radius = Math.min(this.drawnWidth, Number(this.height)) / 2;
    // A size that is 0 or no number leaves nothing to draw.
    if (!radius) return;
    const wedge = arc<PieArcDatum<Slice>>().innerRadius(0).outerRadius(radius);
    const slices = this.slices();
    const groups = this.newSurface(2 * radius)
      .append('g')
      .attr('transform', `translate(${radius},${radius})`)
      .selectAll('g')
      .data(pie<Slice>().value(valueOf)(slices))
      .join('g')
      .attr('class', 'small-chart__slice')
      .classed(
        'small-chart__slice--faint',
        ({ data }, position) => this.selected !== false && !this.isSelected(data, position),
      )
      .on('click', (event: Event, { data }) => {
        event.stopPropagation();
        // d3 sorts the angles by value but keeps the slices in their given order, so the position
        // found here is the same one that the colours and `isSelected` use.
        this.mouseover(data, slices.indexOf(data));
      });
    // A slice's own colour comes first, then one by its id, or by its position where it has none.
    groups
      .append('path')
      .attr('d', wedge)
      .attr('fill', ({ data }, position) => data.color ?? this.colorOf(data.id ?? position));
    groups.append('title').text(({ data }) => hintOf(data));
    if (this.cfg.labels === false) return;
    // The length of the arc at half the radius, where the names are centred. A quarter of a pie
    // with radius 100 has about 78.5 pixels there, enough for 13 letters.
    const roomOf = ({ startAngle, endAngle }: PieArcDatum<Slice>) => ((endAngle - startAngle) * radius) / 2;
    // Where one name is wider than its slice, all lie along the radius.
    const isTurned = groups.data().some((slice) => (slice.data.name ?? '').length * LETTER > roomOf(slice));
    // The middle angle in degrees, turned so that no name stands on its head: slices in the middle
    // of 60 and 240 degrees both get -30.
    const turnOf = ({ startAngle, endAngle }: PieArcDatum<Slice>) =>
      isTurned ? ((((startAngle + endAngle) * 90) / Math.PI) % 180) - 90 : 0;
    // A sliver has no room for a line of text: its name is in its hint.
    groups
      .filter((slice) => roomOf(slice) >= 2 * LETTER)
      .append('text')
      .attr('transform', (slice) => `translate(${wedge.centroid(slice).join(',')}) rotate(${turnOf(slice)})`)
      .text(({ data }) => shortLabels(data.name ?? '', Math.floor((0.8 * radius) / LETTER)));
  }

  drawLine(): void {
    const [points, width, height] = [this.slices(), this.drawnWidth, Number(this.height) || 200];
    const { ticknum, metadata } = this.cfg;
    // Points are placed by index and not by name, so two of the same name stay apart.
    const x = scalePoint(points.keys(), [MARGIN.left, width - MARGIN.right]);
    // The axis starts at 0 or lower: values from 20 to 80 start at 0, values from -5 to 30 at -5,
    // before `nice` rounds the ends outwards.
    const y = scaleLinear(
      [Math.min(0, ...points.map(valueOf)), Math.max(...points.map(valueOf))],
      [height - MARGIN.bottom, MARGIN.top],
    ).nice();
    const longest = Math.max(...points.map(({ name = '' }) => name.length + 2));
    // Labels every how many points. With 30 points, a width of 400 and a longest name of 8
    // letters, 356 / 60 leaves room for 5, so every sixth point has one. The inner 1 avoids
    // dividing by 0 on a narrow chart.
    const every = Math.ceil(
      points.length /
        Math.max(1, Math.min(ticknum || 10, Math.floor((width - MARGIN.left) / (longest * LETTER)))),
    );
    const svg = this.newSurface(height);
    const across = axisBottom(x)
      .tickValues(x.domain().filter((index) => index % every === 0))
      .tickFormat((index) => points[index]!.name ?? '');
    // The negative size makes the ticks run to the right, as lines across the whole plot: at a
    // width of 400 it is -328.
    const up = axisLeft(y)
      .ticks(5)
      .tickSize(MARGIN.left + MARGIN.right - width)
      .tickFormat((value) => writeNumber(Number(value)));
    svg
      .append('g')
      .attr('class', 'axis')
      .attr('transform', `translate(0,${height - MARGIN.bottom})`)
      .call(across);
    svg.append('g').attr('class', 'axis').attr('transform', `translate(${MARGIN.left},0)`).call(up);
    const path = line<Slice>(
      (_, index) => x(index)!,
      (point) => y(valueOf(point)),
    );
    svg
      .append('path')
      .attr('class', 'small-chart__line')
      .attr('d', path(points))
      .attr('stroke', this.colorOf(0));
    svg
      .append('g')
      .selectAll('circle')
      .data(points)
      .join('circle')
      .attr('cx', (_, index) => x(index)!)
      .attr('cy', (point) => y(valueOf(point)))
      .attr('r', 3)
      .attr('fill', this.colorOf(0))
      .append('title')
      .text(hintOf);
    if (!metadata) return;
    svg
      .append('text')
      .attr('y', 12)
      .text(metadata.ytitle ?? '');
    svg
      .append('text')
      .attr('x', width)
      .attr('y', height - 4)
      .attr('text-anchor', 'end')
      .text(metadata.xtitle ?? '');
  }

  /** A click lets a slice stand out; a second one shows all alike again. */
  mouseover(slice: Slice, position: number): void {
    // The id is stored where there is one, else the position, which is what `isSelected` compares
    // with.
    this.selected = this.isSelected(slice, position) ? false : (slice.id ?? position);
    this.drawPie();
  }

  protected hasData(): boolean {
    return this.slices().length > 0;
  }

  private slices(): Slice[] {
    return this.getData() ?? [];
  }

  private isSelected({ id }: Slice, position: number): boolean {
    // Compared as text, so an id of 3 matches a `selected` of "3".
    return String(id ?? position) === String(this.selected);
  }

  private newSurface(height: number) {
    // `area` is set in `render`, so neither drawing method can work before that.
    this.area!.replaceChildren();
    return select(this.area!)
      .append('svg')
      .attr('width', this.drawnWidth)
      .attr('height', height)
      .attr('role', 'img')
      .attr('aria-label', T('graphic_chart'));
  }
}
