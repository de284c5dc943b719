/*
 * Plots named points as circles or words in an SVG, with axes that bend along with them. A call
 * empties the area and builds scales, ticks and marks once; after that the inner `position` only
 * moves them. It sends marks and ticks through the same `fisheye`, so a point stays in line with
 * the values on the axes. Without a focus it gives the plain layout, with which the drawing starts
 * and to which it returns when the pointer leaves.
 */
import { scaleLinear, scaleSqrt, scaleTime } from 'd3-scale';
import { pointer, select } from 'd3-selection';
import { T } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';
import type { ScatterPoint } from '@classic/widget/graphic/data';
import { runOn, writeNumber } from '@classic/widget/graphic/drawing';
import type { GraphicTooltip } from '@classic/widget/graphic/tooltip';
import { fisheye } from './fisheye';

interface Scene {
  points: ScatterPoint[];
  width: number;
  height: number;
  xtitle: string;
  ytitle: string;
  asNames: boolean;
  isTemporal: boolean;
  colorOf(series: number): string;
  tooltip?: GraphicTooltip;
}

interface Tick {
  /**
   * In pixels along the axis, before the lens is applied.
   */
  place: number;
  text: string;
}

const MARGIN = { top: 26, right: 24, bottom: 42, left: 48 };
const DAY = 86_400_000;
const HALF_LETTER = 3.5;

/** No time in seconds is as large as this, and none in milliseconds as small. */
const inMilliseconds = (time: number) => (Math.abs(time) < 1e11 ? time * 1000 : time);

/**
 * Adds 8 percent of the spread at both ends, so that no mark is centred on the border. Equal
 * values have no spread and get `least` instead: 0 to 100 becomes -8 to 108, while 5 alone with a
 * `least` of 1 becomes 4 to 6.
 */
function padded(values: number[], least: number): [number, number] {
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const margin = (high - low) * 0.08 || least;
  return [low - margin, high + margin];
}

function scaleAcross({ points, width, isTemporal }: Scene) {
  const range = [MARGIN.left, width - MARGIN.right];
  const valueOf = ({ x }: ScatterPoint) => (isTemporal ? inMilliseconds(x) : x);
  const [from, to] = padded(points.map(valueOf), isTemporal ? DAY : 1);
  // Times are placed as plain milliseconds, so one linear scale does for both kinds of x value.
  const scale = scaleLinear([from, to], range);
  // The longer the padded period, the coarser the text: with the hour below 4 days, with the day
  // below 400, else month and year.
  const form: Intl.DateTimeFormatOptions =
    to - from < 4 * DAY
      ? { day: 'numeric', month: 'short', hour: 'numeric' }
      : to - from < 400 * DAY
        ? { day: 'numeric', month: 'short' }
        : { month: 'short', year: 'numeric' };
  const write = (value: number) =>
    isTemporal ? new Date(value).toLocaleString(settings.lang, form) : writeNumber(value);
  // `scaleTime` serves only to choose round dates; `scale` has the same domain and range and
  // places them. About one tick for 110 pixels is asked for, so a width of 660 asks for 6.
  const ticks = (isTemporal ? scaleTime([from, to], range) : scale).ticks(width / 110).map(Number);
  return {
    range,
    placeOf: (point: ScatterPoint) => scale(valueOf(point)),
    textOf: (point: ScatterPoint) => (isTemporal ? write(valueOf(point)) : point.x),
    ticks: ticks.map((value): Tick => ({ place: scale(value), text: write(value) })),
  };
}

export default function drawScatter(area: HTMLElement, scene: Scene): void {
  const { points, width, height, asNames, tooltip } = scene;
  const x = scaleAcross(scene);
  const y = scaleLinear(
    padded(
      points.map((point) => point.y),
      1,
    ),
    [height - MARGIN.bottom, MARGIN.top],
  );
  // The root lifts small values: with circles, a quarter of the largest `z` gives 3 + 15 * 0.5 =
  // 10.5 pixels. For names the result is the font size. The 1 keeps the domain from being empty
  // when there are no points or all are 0.
  const radius = scaleSqrt([0, Math.max(1, ...points.map(({ z }) => z))], asNames ? [10, 24] : [3, 18]);
  area.replaceChildren();
  const svg = select(area)
    .append('svg')
    .attr('id', 'g_svg')
    .attr('width', width)
    .attr('height', height)
    .attr('role', 'img')
    .attr('aria-label', T('graphic_chart'));
  // A tick's line and text are drawn at 0 along their axis, and the group's transform carries both
  // to their place.
  const addTicks = (ticks: Tick[]) =>
    svg.append('g').attr('class', 'axis').selectAll('g').data(ticks).join('g');
  const across = addTicks(x.ticks);
  across
    .append('line')
    .attr('y1', MARGIN.top)
    .attr('y2', height - MARGIN.bottom);
  across
    .append('text')
    .attr('y', height - MARGIN.bottom + 16)
    .attr('text-anchor', 'middle')
    .text(({ text }) => text);
  const up = addTicks(y.ticks(height / 60).map((value) => ({ place: y(value), text: writeNumber(value) })));
  up.append('line')
    .attr('x1', MARGIN.left)
    .attr('x2', width - MARGIN.right);
  up.append('text')
    .attr('x', MARGIN.left - 6)
    .attr('dy', 4)
    .attr('text-anchor', 'end')
    .text(({ text }) => text);
  svg.append('text').attr('y', 14).text(scene.ytitle);
  svg
    .append('text')
    .attr('x', width - MARGIN.right)
    .attr('y', height - 6)
    .attr('text-anchor', 'end')
    .text(scene.xtitle);

  // The small ones lie on top, where they can be reached.
  const marks = svg
    .append('g')
    .selectAll<SVGElement, ScatterPoint>('.dot')
    .data(points.toSorted((one, other) => other.z - one.z))
    .join<SVGElement>((entering) => entering.append<SVGElement>(asNames ? 'text' : 'circle'))
    .attr('class', 'dot')
    .style('fill', ({ s }) => scene.colorOf(s))
    .style('cursor', ({ l }) => (l ? 'pointer' : null))
    .on('click', (event: Event, { l }) => runOn(area, l, event))
    .on('mouseout', () => tooltip?.cancel())
    .on('mouseover', (event: MouseEvent, point) => {
      // Measured from `area`; the 16 pixels below keep the box from opening right under the
      // pointer.
      const [left, top] = pointer(event, area);
      tooltip?.showSoon(`${point.name}, ${x.textOf(point)}`, () => runOn(area, point.t));
      // This comes in time although it follows `showSoon`, as the box is placed only after its
      // delay.
      if (tooltip) Object.assign(tooltip, { left: left + 16, top: top + 16 });
    });
  if (asNames) marks.text(({ name }) => name).style('font-size', ({ z }) => `${radius(z)}px`);
  else marks.attr('r', ({ z }) => radius(z));

  // Called with nothing, both focuses are undefined and `fisheye` returns each place as it is.
  // With a focus at 100 on a range from 0 to 500, a point at 200 moves to 100 + 400 * 4 / (3 + 4),
  // about 329, while one at 500 stays.
  const position = ([focusX, focusY]: number[] = []) => {
    const [xAt, yAt] = [
      (place: number) => fisheye(place, focusX, x.range),
      (place: number) => fisheye(place, focusY, y.range()),
    ];
    marks
      .attr(asNames ? 'x' : 'cx', (point) => xAt(x.placeOf(point)))
      .attr(asNames ? 'y' : 'cy', (point) => yAt(y(point.y)));
    // Far from the lens the ticks crowd together: only those that have room keep their text.
    let taken = -Infinity;
    across.select('text').attr('visibility', ({ place, text }) => {
      const reach = text.length * HALF_LETTER;
      // `taken` is the right edge of the last text that was kept, and a hidden one leaves it
      // alone. This needs the ticks in rising order. A text of six letters reaches 21 pixels to
      // each side, so two of them need 42 pixels between their centres.
      if (xAt(place) - reach < taken) return 'hidden';
      taken = xAt(place) + reach;
      return null;
    });
    across.attr('transform', ({ place }) => `translate(${xAt(place)},0)`);
    up.attr('transform', ({ place }) => `translate(0,${yAt(place)})`);
  };
  // Until this first call the marks and ticks have no place.
  position();
  // Wrapped in a function, because d3 would otherwise pass the event itself as the focus.
  svg.on('pointerleave', () => position());
  // A finger would never reach a point that flees from it.
  svg.on(
    'pointermove',
    (event: PointerEvent) => event.pointerType === 'touch' || position(pointer(event, area)),
  );
}
