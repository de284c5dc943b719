/* Turns a chart of the kit into the options of our own charts. */
import type { ChartOptions, KitSeries } from '@/corvex/components/charts/chart-options';
import { shortLabels } from '@/corvex/components/charts/kit-options';
import { writeNumber } from '@classic/widget/graphic/drawing';
import type { ChartForm } from './chart-types';
import { colorOf, numberOf, type Attributes, type KitChart, type Point, type Series } from './kit-data';

/**
 * What the chart falls back on: the font where its own settings give no size, and the palette
 * where they name no usable colour.
 */
export interface Look {
  palette: string[];
  fontFamily: string;
  fontSize: number;
}

/**
 * Every builder below takes this one bundle: the kit's data, the form that picks the builder, and
 * the look.
 */
export interface Drawn extends KitChart {
  form: ChartForm;
  look: Look;
}

/** More values than this aren't written on the chart unless it says so: they would cover each other. */
const MOST_VALUES = 25;
/**
 * Pixels kept free for one line of title or legend; `chartOptions` adds them up.
 */
const LINE = 22;
const MOST_NAMED = 15;
/** Beside a round chart of this width names have room in one line. */
const ROOMY = 560;

/**
 * A missing flag takes the usual answer; a flag that is there counts as on for '1' and as off for
 * anything else, an empty one included.
 */
const isSet = (flag: string | undefined, usually: boolean) => (flag === undefined ? usually : flag === '1');

export const writeValue = ({ numberprefix = '', numbersuffix = '' }: Attributes, value: number) =>
  numberprefix + writeNumber(value) + numbersuffix;

/**
 * Weight and colour are left out when unset, not set to undefined, so that spreading the result
 * keeps a colour given before it. Order matters therefore: in `dots` the kit's colour replaces
 * 'inherit', in `round` 'inherit' comes later and wins.
 */
const fontOf = ({ fonts, look }: Drawn, of: string) => ({
  fontFamily: look.fontFamily,
  fontSize: numberOf(fonts[of]?.size) ?? look.fontSize,
  ...(fonts[of]?.bold === '1' && { fontWeight: 'bold' as const }),
  ...(colorOf(fonts[of]?.color) && { color: colorOf(fonts[of]?.color) }),
});

/**
 * Without a colour of its own a point has no `itemStyle`, so it takes the colour of its series or
 * of the palette.
 */
const itemOf = ({ value, color, link }: Point) => ({
  value,
  ...(color && { itemStyle: { color } }),
  cursor: link ? 'pointer' : 'default',
});

function trendLines(chart: Drawn): KitSeries {
  const data = chart.trendLines.map((line) => {
    // The array has one element, so `color` comes from its default each time, and `value` is 0
    // where the start value can't be read.
    const [value = 0, color = colorOf(line.color)] = [numberOf(line.startvalue)];
    return {
      [chart.form.shape === 'bar' ? 'xAxis' : 'yAxis']: value,
      lineStyle: {
        color,
        width: numberOf(line.thickness) ?? 1,
        type: line.dashed === '1' ? 'dashed' : 'solid',
      },
      label: {
        ...fontOf(chart, 'trendvalues'),
        position: line.valueonright === '1' ? 'insideEndTop' : 'insideStartTop',
        formatter: () => line.displayvalue ?? writeValue(chart.settings, value),
      },
    };
  });
  // A mark line belongs to a series, so callers spread this into the first one alone; otherwise
  // each series would draw the lines again. Without trend lines the empty object adds nothing.
  return data.length > 0 ? { markLine: { silent: true, symbol: 'none', data } } : {};
}

function valueAxis(chart: Drawn, side: 'p' | 's') {
  const { settings, form } = chart;
  // The first axis takes "pyaxisname" and then the plain "yaxisname"; the second one has no such
  // fallback, or it would repeat the name and limits of the first.
  const read = (name: string) =>
    settings[`${side}yaxis${name}`] ?? (side === 'p' ? settings[`yaxis${name}`] : undefined);
  // Without trend lines this is -Infinity, so both comparisons below fail and the library picks
  // the end of the axis. With a line at 45 over data up to 40 the axis ends at ceil(49.5) = 50;
  // over data up to 60 the line fits already. A maximum from the settings goes before all this.
  const highestTrend = Math.max(...chart.trendLines.map(({ startvalue }) => numberOf(startvalue) ?? 0));
  const max = numberOf(read('maxvalue'));
  // Dividing lines lie between the parts: 4 lines make 5 parts, so a fixed maximum of 100 with
  // "adjustdiv" off gives a step of 20.
  const parts = (numberOf(settings.numdivlines) ?? 4) + 1;
  // One fraction in any series, even one on the other axis, allows fractional ticks; missing
  // values count as whole.
  const isWhole = chart.series.every(({ points }) =>
    points.every(({ value }) => Number.isInteger(value ?? 0)),
  );
  return {
    ...(form.isLogarithmic
      ? { type: 'log' as const }
      : { type: 'value' as const, minInterval: isWhole ? 1 : 0 }),
    name: read('name'),
    nameLocation: 'middle' as const,
    nameGap: 28,
    min: numberOf(read('minvalue')),
    // A trend line above all values would be cut off.
    max:
      max ?? ((found: { max: number }) => (highestTrend > found.max ? Math.ceil(highestTrend * 1.1) : null)),
    splitNumber: parts,
    ...(max && settings.adjustdiv === '0' && { interval: max / parts }),
    splitLine: { show: side === 'p' },
    alignTicks: side === 's',
    axisLabel: {
      ...fontOf(chart, 'yaxisvalues'),
      hideOverlap: true,
      // The room above a trend line ends at no round number.
      ...(max === undefined && highestTrend > 0 && { showMaxLabel: false }),
      formatter: writeNumber,
    },
  };
}

function onAxes(chart: Drawn): ChartOptions {
  const { settings, form, categories, series } = chart;
  const isLying = form.shape === 'bar';
  // A step of 3 becomes an interval of 2, the number of names skipped between two shown. A step of
  // 0 counts as none.
  const step = numberOf(settings.labelstep);
  const showsValues = isSet(settings.showvalues, series.length === 1 && categories.length <= MOST_VALUES);
  const drawn = (
    { name, color, renderAs = form.shape, onSecondAxis, points }: Series,
    index: number,
  ): KitSeries => {
    const isCurve = renderAs === 'line' || renderAs === 'area';
    // A series drawn in another shape than the chart's, or on the second axis, stays out of the
    // stack: a line over stacked columns keeps its own height.
    const isStacked = form.isStacked && renderAs === form.shape && !onSecondAxis;
    return {
      type: isCurve ? 'line' : 'bar',
      name,
      color,
      // Nothing has no logarithm.
      data: points.map((point) =>
        itemOf(form.isLogarithmic && !point.value ? { ...point, value: null } : point),
      ),
      stack: isStacked ? 'all' : undefined,
      [isLying ? 'xAxisIndex' : 'yAxisIndex']: Number(onSecondAxis),
      ...(isCurve ? { smooth: form.isSmooth, smoothMonotone: 'x', symbol: 'circle' } : { barMaxWidth: 56 }),
      ...(isCurve && categories.length > MOST_VALUES && { symbolSize: 4 }),
      ...(renderAs === 'area' && { areaStyle: { opacity: isStacked ? 0.6 : 0.2 } }),
      label: {
        ...fontOf(chart, 'datavalues'),
        show: showsValues,
        position: isStacked && !isCurve && series.length > 1 ? 'inside' : isLying ? 'right' : 'top',
        // Zero is left unwritten, just as a missing value is.
        formatter: ({ value }: { value: number | null }) => (value ? writeValue(settings, value) : ''),
      },
      labelLayout: { hideOverlap: true },
      ...(index === 0 && trendLines(chart)),
    };
  };
  const isUpright = settings.rotatelabels === '0' || settings.labeldisplay?.toLowerCase() === 'none';
  // Lying categories are inverted because such an axis counts from the bottom, and the first one
  // belongs on top. Areas alone, without written values, run to the edges. The second value axis
  // is there as soon as one series refers to it by index 1.
  return {
    isLying,
    categoryAxis: {
      type: 'category',
      data: categories,
      name: settings.xaxisname,
      nameLocation: 'middle',
      nameGap: 26,
      inverse: isLying,
      boundaryGap: showsValues || !series.every(({ renderAs = form.shape }) => renderAs === 'area'),
      splitArea: { show: settings.showalternatevgridcolor === '1' },
      axisLabel: {
        ...fontOf(chart, 'datalabels'),
        hideOverlap: true,
        // Else 25 bars of the usual height had every other name left out.
        ...(isLying && { lineHeight: fontOf(chart, 'datalabels').fontSize, textMargin: 0 }),
        ...(step && { interval: step - 1 }),
        ...(!step && categories.length <= MOST_VALUES && { interval: 0 }),
        ...(!isLying && { formatter: (text: string) => shortLabels(text, 20) }),
        rotate: isUpright ? 0 : 40,
      },
    },
    valueAxis: series.some(({ onSecondAxis }) => onSecondAxis)
      ? [valueAxis(chart, 'p'), valueAxis(chart, 's')]
      : valueAxis(chart, 'p'),
    series: series.map(drawn),
  };
}

function round(chart: Drawn, free: FreeSpace, width: number): ChartOptions {
  const { form, categories, series, settings } = chart;
  // Gives "North, 12" with values and "North" without; here values are shown unless switched off,
  // however many slices there are.
  const label = ({ name, value }: { name: string; value: number }) =>
    isSet(settings.showvalues, true) ? `${name}, ${writeValue(settings, value)}` : name;
  // Takes the first series alone, which must exist; names are matched to points by their position.
  const data = series[0]!.points.map((point, index) => ({ ...itemOf(point), name: categories[index] }));
  return {
    hasAxes: false,
    series: [
      {
        type: 'pie',
        ...free,
        radius: form.shape === 'doughnut' ? ['42%', '72%'] : '72%',
        label: {
          ...fontOf(chart, 'datalabels'),
          color: 'inherit',
          formatter: label,
          overflow: width < ROOMY ? 'break' : 'none',
        },
        // The names of many thin slices would cover each other; they are in their hints.
        minShowLabelAngle: data.length > MOST_NAMED ? 6 : 0,
        stillShowZeroSum: false,
        data,
      },
    ],
  };
}

function radar(chart: Drawn): ChartOptions {
  const values = chart.series.map(({ points }) => points.map(({ value }) => value ?? 0));
  // All spokes share one maximum, so that they can be compared: values 3, 8 and 5, 2 give 8. The
  // floor of 1 keeps a scale when everything is zero.
  const max = Math.max(1, ...values.flat());
  return {
    hasAxes: false,
    radar: {
      radius: '62%',
      center: ['50%', chart.settings.caption ? '52%' : '48%'],
      axisName: fontOf(chart, 'datalabels'),
      indicator: chart.categories.map((name) => ({ name, max, alignTicks: false })),
    },
    series: chart.series.map(({ name, color }, index) => ({
      type: 'radar',
      name,
      color,
      areaStyle: { opacity: 0.12 },
      data: [{ name, value: values[index] }],
    })),
  };
}

/** Points that have no place across stand above their categories. */
function dots(chart: Drawn): ChartOptions {
  const points = chart.series.flatMap((series) => series.points);
  // One point with an `x` is enough to make the horizontal axis numeric for the whole chart.
  const isPlaced = points.some(({ x }) => x !== undefined);
  const weightOf = ({ z, value }: Point) => Math.abs(z ?? value ?? 0);
  // With all weights zero the 1 avoids dividing zero by zero in `sizeOf`.
  const heaviest = Math.max(...points.map(weightOf)) || 1;
  // The root keeps small bubbles visible: a weight of 25 beside a heaviest of 100 gives 8 + 22 ×
  // 0.5 = 19 pixels, the heaviest 30, and zero 8.
  const sizeOf = (point: Point) =>
    chart.form.shape === 'bubble' ? 8 + 22 * Math.sqrt(weightOf(point) / heaviest) : 10;
  const margin: [string, string] = ['8%', '12%'];
  const across = {
    type: 'value' as const,
    scale: true,
    boundaryGap: margin,
    nameLocation: 'middle' as const,
    nameGap: 26,
  };
  // The keys after the spread of `valueAxis` replace its own, so the type is 'value' here whatever
  // the form says.
  return {
    categoryAxis: isPlaced ? { ...across, name: chart.settings.xaxisname } : onAxes(chart).categoryAxis,
    valueAxis: {
      ...valueAxis(chart, 'p'),
      type: 'value',
      scale: isPlaced,
      boundaryGap: [isPlaced ? '12%' : 0, '15%'],
    },
    series: chart.series.map(({ name, color, points: own }, index) => ({
      type: 'scatter',
      name,
      color,
      // A name may come to lie on a neighbour's bubble: its colour tells whose it is.
      colorBy: isPlaced && !name && !color ? 'data' : 'series',
      ...(chart.form.shape === 'bubble' && { itemStyle: { opacity: 0.35 } }),
      label: {
        color: 'inherit',
        ...fontOf(chart, 'datalabels'),
        show: isPlaced,
        position: 'top',
        distance: 1,
        opacity: 1,
        formatter: '{b}',
      },
      labelLayout: { hideOverlap: true },
      data: own.map((point, place) => ({
        ...itemOf(point),
        name: point.label ?? '',
        value: [isPlaced ? point.x : place, point.value],
        symbolSize: sizeOf(point),
      })),
      ...(index === 0 && trendLines(chart)),
    })),
  };
}

interface FreeSpace {
  top: number;
  bottom: number;
}

export function chartOptions(chart: Drawn, width: number): ChartOptions {
  const { settings, form, look, series } = chart;
  const { caption, subcaption } = settings;
  const hasLegend = isSet(settings.showlegend, true) && series.some(({ name }) => name);
  // With a caption, no subcaption and a legend this leaves 44 pixels above and 34 below.
  const free = {
    top: LINE + (caption ? LINE : 0) + (subcaption ? LINE : 0),
    bottom: hasLegend ? LINE + 12 : 4,
  };
  // Entries that `colorOf` can't read drop out, and if none is left the palette of the look is
  // used.
  const own = (settings.palettecolors?.split(',') ?? []).flatMap((color) => colorOf(color.trim()) ?? []);
  // Shapes not listed here fall to `onAxes`. Each builder is called with the same three arguments,
  // and those that need fewer ignore the rest.
  const shapes: Partial<Record<ChartForm['shape'], typeof round>> = {
    pie: round,
    doughnut: round,
    radar,
    scatter: dots,
    bubble: dots,
  };
  const titleFont = { fontFamily: look.fontFamily, width, overflow: 'truncate' as const };
  return {
    color: own.length > 0 ? own : look.palette,
    title: { text: caption, subtext: subcaption, left: 'center', top: 0, textStyle: titleFont },
    legend: { show: hasLegend, type: 'scroll', bottom: 0, textStyle: fontOf(chart, 'legend') },
    grid: {
      ...free,
      left: 4,
      right: form.shape === 'bar' ? 40 : 16,
      outerBoundsMode: 'same',
      outerBoundsContain: 'all',
    },
    ...(shapes[form.shape] ?? onAxes)(chart, free, width),
  };
}
