/*
 * Draws items as bars twice: small, for the whole period, with a brush on top, and large, for the
 * days selected there. Dragging, clicking and the arrow or page keys all change `extent` and then
 * call `display`, which rounds it to whole days, moves the brush and redraws the large chart. The
 * scales are shared fields: `drawCharts` sets their ranges and rebuilds the SVG for each new
 * width, and must do so before `display` can fill it.
 */
import { axisBottom, axisTop } from 'd3-axis';
import { brushX, type D3BrushEvent } from 'd3-brush';
import { scaleLinear, scaleTime } from 'd3-scale';
import { pointer, select } from 'd3-selection';
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { shortLabels } from '@/corvex/components/charts/kit-options';
import { html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { CATEGORY_COLORS } from '@classic/widget/graphic/colors';
import type { TimelineData, TimelineItem } from '@classic/widget/graphic/data';
import { add, followWidth } from '@classic/widget/graphic/drawing';
import { DAY, startOfDay, ticksOf, type Ticks } from './ticks';

type Item = TimelineItem<Date>;

const MARGIN = { top: 26, right: 28, bottom: 24, left: 130 };
/** Between the two charts, for the dates. */
const GAP = 36;
const FIRST_DAYS = 14;
/** About the width of a letter. */
const LETTER = 6.2;
/**
 * By how many days a key moves the window.
 */
const STEPS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, PageUp: -7, PageDown: 7 };

/** Items as bars on lanes: an overview of the whole period, and above it the days that are selected there. */
export class Timeline_D3 extends AbstractGraphic<TimelineData> {
  /**
   * The colour of the first name's lanes, and in the overview of all items that are not in the
   * future.
   */
  readonly color: string;
  /** The days that are selected. */
  extent: [Date, Date];
  /**
   * These fields are set after `super` and before the rest of the constructor, so the data can be
   * read here, and the items are ready when the period is worked out.
   */
  private readonly lanes = this.getData()?.lanes ?? [];
  /**
   * New objects with real dates, so the ones from `getData` stay as they are.
   */
  private readonly items: Item[] = (this.getData()?.items ?? []).map((item) => ({
    ...item,
    start: new Date(item.start),
    end: new Date(item.end),
  }));
  private now = new Date();
  /** Time and lanes of the overview, and of the detail. */
  private readonly x = scaleTime();
  private readonly y2 = scaleLinear();
  private readonly x1 = scaleTime();
  private readonly y1 = scaleLinear();
  private readonly brush = brushX();
  private area!: HTMLElement;

  constructor(cfg: GraphicConfig<TimelineData> & { color?: string }) {
    cfg.width ||= 960;
    cfg.height ||= 500;
    super(cfg);
    this.color = cfg.color || '#2647A0';
    // The period runs from midnight before the earliest start to midnight after the latest end:
    // items from 3 March 10:00 to 5 March 15:00 give 3 to 6 March.
    const first = startOfDay(new Date(Math.min(...this.items.map(({ start }) => start.getTime()))));
    const last = startOfDay(new Date(Math.max(...this.items.map(({ end }) => end.getTime()))), 1);
    this.x.domain([first, last]);
    // The domain has to be set by now, since `windowAround` reads the period from it.
    this.extent = this.windowAround(this.now, FIRST_DAYS * DAY);
    this.renderWhenPresent();
  }

  render(): void {
    const drawing = this.beginDrawing();
    if (!drawing) return;
    // Taken again for each rendering, so that the line for today is not left at the time of
    // construction.
    this.now = new Date();
    const holder = add(drawing.node, html`<div class="graphic-holder"></div>`);
    this.area = add(
      holder,
      html`<div class="lane-chart" tabindex="0" role="group" aria-label="${T('graphic_timeline')}"></div>`,
    );
    this.area.addEventListener('keydown', (event) => {
      const step = STEPS[event.key];
      // Keys without a step keep their usual effect, such as Tab for moving on.
      if (!step) return;
      event.preventDefault();
      // Moves the middle of the window; near an end of the period `windowAround` holds it back. A
      // window from the 1st to the 15th becomes the 2nd to the 16th with the right arrow.
      this.centerOn(new Date((this.extent[0].getTime() + this.extent[1].getTime()) / 2 + step * DAY));
    });
    this.brush.on('brush end', ({ sourceEvent, selection }: D3BrushEvent<unknown>) => {
      // `display` moves the brush itself, which also raises these events, but without a source
      // event. Without this check the two would call each other endlessly.
      if (!sourceEvent) return;
      if (selection) this.extent = [this.x.invert(Number(selection[0])), this.x.invert(Number(selection[1]))];
      // A click beside the window selects nothing.
      if (selection) this.display();
      else this.moveBrush(sourceEvent);
    });
    followWidth(holder, this.width, drawing.owner, (width) => this.drawCharts(width));
    add(holder, this.itemTable());
    super.render();
  }

  /** Draws the detail for the selected days. */
  display(): void {
    // Both ends go back to their midnight, but one day always remains: 14:00 to 20:00 on 5 May
    // becomes the whole of 5 May, while 5 May 14:00 to 8 May 20:00 ends as the 8th begins. `to` is
    // thus the first moment outside the window.
    const from = startOfDay(this.extent[0]);
    const to = new Date(Math.max(startOfDay(this.extent[1]).getTime(), startOfDay(from, 1).getTime()));
    const { x, x1, y1 } = this;
    const area = select(this.area);
    this.extent = [from, to];
    area.select<SVGGElement>('.brush').call((group) => this.brush.move(group, [x(from), x(to)]));
    // The ticks, bars and labels below are all placed with `x1`, so its domain has to change
    // first.
    x1.domain(this.extent);
    const { date, month } = ticksOf(this.extent);
    // Their texts stand to the right of them.
    month.times = month.times.filter((time) => x1(to) - x1(time) > 50);
    area.select<SVGGElement>('.axis.date').call(this.axis(axisBottom<Date>(x1), date, 56));
    area
      .select<SVGGElement>('.axis.month')
      .call(this.axis(axisTop<Date>(x1).tickSize(15), month, 110))
      .selectAll('text')
      .attr('dx', 5)
      .attr('dy', 12)
      .attr('text-anchor', 'start');
    area.select('.todayLine').attr('transform', `translate(${x1(this.now) + 0.5},0)`);

    // Items that reach over an edge of the window stay; those that merely touch it are left out.
    const visible = this.items.filter(({ start, end }) => start < to && end > from);
    const layer = area.select('.items');
    const colorOf = (item: Item, future: string) =>
      item.class === 'future' ? future : this.colorOfLane(item.lane);
    // Matching by id lets a bar keep its element while the window moves. New bars go in before the
    // first text, so that they never cover the labels.
    layer
      .selectAll<SVGRectElement, Item>('rect')
      .data(visible, ({ id }) => id)
      .join((entering) =>
        entering.insert('rect', 'text').call((bars) => bars.append('title').text(({ desc = '' }) => desc)),
      )
      .attr('class', (item) => `mainItem ${item.class}`)
      .attr('x', ({ start }) => x1(start))
      .attr('width', ({ start, end }) => x1(end) - x1(start))
      .attr('y', ({ lane }) => y1(lane) + 0.1 * y1(1) + 0.5)
      .attr('height', 0.5 * y1(1))
      .attr('stroke', (item) => colorOf(item, 'grey'))
      .attr('fill', (item) => colorOf(item, '#ddd'));
    // The label of an item that began before the window starts at the left edge, where it can
    // still be read.
    const labelStart = ({ start }: Item) => x1(start > from ? start : from);
    // A label may run on beside its bar, up to the next one.
    const roomOf = (item: Item) =>
      Math.min(
        x1(to),
        ...visible.filter(({ lane, start }) => lane === item.lane && start > item.start).map(labelStart),
      ) - labelStart(item);
    // With room for 100 pixels, `shortLabels` gets 16 - 3 = 13 as its limit. Below 31 pixels the
    // text is empty, though its element stays for the next redraw.
    layer
      .selectAll<SVGTextElement, Item>('text')
      .data(visible, ({ id }) => id)
      .join('text')
      .attr('class', 'itemLabel')
      .attr('x', (item) => labelStart(item) + 2)
      .attr('y', ({ lane }) => y1(lane) + 0.4 * y1(1) + 2.5)
      .text((item) =>
        roomOf(item) < 5 * LETTER ? '' : shortLabels(item.desc ?? '', Math.floor(roomOf(item) / LETTER) - 3),
      );
  }

  /** Centres the window on the time under the pointer. */
  moveBrush(event: MouseEvent | TouchEvent): void {
    // When a finger is lifted, only `changedTouches` still holds it. The place is measured within
    // the `mini` group, where `x` starts at 0, so the left margin doesn't count.
    const [across] = pointer(
      'changedTouches' in event ? event.changedTouches[0] : event,
      this.area.querySelector('.mini'),
    );
    this.centerOn(this.x.invert(across));
  }

  /** One path for all items of a class, which is drawn much faster than a line for each. */
  getPaths(items: Item[]): { class: string; path: string }[] {
    const { x, y2 } = this;
    const paths = new Map<string, string>();
    for (const item of items) {
      // A jump to the start and a level line to the end, halfway down the lane. With lanes of 12
      // pixels, lane 2 lies at 30 + 0.5. The thickness comes from the stroke width set in
      // `drawCharts`.
      const segment = `M${x(item.start)},${y2(item.lane + 0.5) + 0.5}H${x(item.end)}`;
      paths.set(item.class, (paths.get(item.class) ?? '') + segment);
    }
    return [...paths].map(([name, path]) => ({ class: name, path }));
  }

  protected hasData(): boolean {
    return this.items.length > 0;
  }

  private centerOn(time: Date): void {
    // The window keeps its length; only its place changes.
    this.extent = this.windowAround(time, this.extent[1].getTime() - this.extent[0].getTime());
    this.display();
  }

  /** Whole days, within the period. */
  private windowAround(time: Date, span: number): [Date, Date] {
    // In a period from 1 June to 1 July, 14 days around 2 June give 1 to 15 June, and around 30
    // June they give 17 June to 1 July. If the span is longer than the period, the outer
    // `Math.max` makes it start at `first`, and `days` shrinks to the period.
    const [first = 0, last = 0] = this.x.domain().map(Number);
    const days = Math.round(Math.min(span, last - first) / DAY);
    const from = startOfDay(new Date(Math.max(first, Math.min(time.getTime() - span / 2, last - span))));
    return [from, startOfDay(from, days)];
  }

  /** Lanes of one name share a colour. */
  private colorOfLane(lane: number): string {
    // Counts the labelled lanes after the first, up to this one. With the labels A, none and B,
    // lanes 0 and 1 get 0, so the chart's own colour, and lane 2 gets the colour at index 1.
    const place = this.lanes.slice(1, lane + 1).filter(({ label }) => label).length;
    return place === 0 ? this.color : CATEGORY_COLORS[place % CATEGORY_COLORS.length]!;
  }

  /** Ticks are left out where their texts, of that width, would cover each other. */
  private axis(axis: ReturnType<typeof axisTop<Date>>, { times, write }: Ticks, textWidth: number) {
    // The distance of the first two ticks stands for all. If they are 20 pixels apart and a text
    // takes 56, every third one is kept.
    const every = times.length > 1 ? Math.ceil(textWidth / (this.x1(times[1]!) - this.x1(times[0]!))) : 1;
    return axis.tickValues(times.filter((_, index) => index % every === 0)).tickFormat(write);
  }

  private drawCharts(outerWidth: number): void {
    const { lanes, x, y1, y2 } = this;
    const [width, outerHeight] = [
      Math.max(50, outerWidth - MARGIN.left - MARGIN.right),
      Number(this.height) || 500,
    ];
    const room = outerHeight - MARGIN.top - MARGIN.bottom - GAP;
    // The overview takes 12 pixels for each lane, but at most a third of the room. A height of 500
    // leaves 414: 5 lanes get 60 and the detail 354, while 20 lanes are held to 138.
    const miniHeight = Math.min(lanes.length * 12, room / 3);
    const mainHeight = room - miniHeight;
    x.range([0, width]);
    this.x1.range([0, width]);
    y1.domain([0, lanes.length]).range([0, mainHeight]);
    y2.domain([0, lanes.length]).range([0, miniHeight]);
    // Serves both charts, each with its own scale. A lane without a label gets no line either, so
    // the lanes of one name look like one block.
    const laneMarks = (y: typeof y1) =>
      lanes.map(
        ({ label }, index) =>
          label &&
          html`<line class="laneLine" x2="${width}" y1="${y(index)}" y2="${y(index)}" />
            <text x="-10" y="${y(index + 0.4)}" dy="0.4em" text-anchor="end" font-size="${Math.min(12, y(1))}"
              >${shortLabels(label, 18)}</text
            >`,
      );
    // The whole SVG is replaced, so axes and brush have to be put into their new groups each time.
    // `area` itself stays, and with it the key listener and the focus.
    showFragment(
      this.area,
      html`<svg width="${outerWidth}" height="${outerHeight}" aria-hidden="true">
        <g class="main" transform="translate(${MARGIN.left},${MARGIN.top})">
          ${laneMarks(y1)}
          <g class="main axis month"></g>
          <g class="main axis date" transform="translate(0,${mainHeight})"></g>
          <svg width="${width}" height="${mainHeight}">
            <g class="items"></g>
            <line class="main todayLine" y2="${mainHeight}" />
          </svg>
        </g>
        <g class="mini" transform="translate(${MARGIN.left},${MARGIN.top + mainHeight + GAP})">
          ${laneMarks(y2)}
          ${this.getPaths(this.items).map((drawn) => html`<path class="miniItem" d="${drawn.path}" stroke="${drawn.class === 'future' ? '#bbb' : this.color}" stroke-width="${y2(0.5)}" />`)}
          <g class="axis period" transform="translate(0,${miniHeight})"></g>
          <g class="brush"></g>
        </g>
      </svg>`,
    );
    const write = (time: Date) => time.toLocaleDateString(settings.lang, { day: 'numeric', month: 'short' });
    select(this.area)
      .select<SVGGElement>('.period')
      .call(
        axisBottom<Date>(x)
          .ticks(width / 110)
          .tickFormat(write),
      );
    // The brush can only be moved on a group it has been set up on, so this has to precede
    // `display`.
    select(this.area)
      .select<SVGGElement>('.brush')
      .call(
        this.brush.extent([
          [0, 0],
          [width, miniHeight],
        ]),
      );
    this.display();
  }

  /**
   * The SVG is hidden from screen readers, so this table gives them the same items as text.
   */
  private itemTable() {
    const write = (time: Date) => time.toLocaleDateString(settings.lang, { dateStyle: 'medium' });
    // The nearest label at or above the lane, as the further lanes of a name have none.
    const nameOf = (lane: number) => this.lanes.slice(0, lane + 1).findLast(({ label }) => label)?.label;
    const row = ({ lane, desc, start, end }: Item) =>
      html`<tr>
        <th scope="row">${nameOf(lane)}</th>
        <td>${desc}</td>
        <td>${write(start)} – ${write(end)}</td>
      </tr>`;
    return html`<div class="chart-table" tabindex="0" role="group" aria-label="${T('graphic_figures')}">
      <table>
        ${this.items.map(row)}
      </table>
    </div>`;
  }
}
