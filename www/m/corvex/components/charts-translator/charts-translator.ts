/*
 * Turns a graph record into the categories, series and settings that a chart draws. For time
 * graphs it first settles the unit, then sums the values by period; after that it drops empty
 * categories for the graph types that don't draw them, and at last wraps the values as points. The
 * steps hand their results on through the fields of the instance, so their order matters. The
 * record's data stays as it was, but an automatic time unit is written back to the model.
 */
import { GraphConsts, type TimeUnit } from '@/corvex/constants/graph';
import { duration } from '@/lib/helpers/duration';
import { format, newDate } from '@/lib/helpers/helpers-dates';
import { t } from '@/lib/i18n';
import type { AnyModel } from '@/lib/mvc';
import { periodOf, startOfWeek } from './periods';
import type {
  Category,
  ChartPoint,
  ChartSeries,
  ClickLinks,
  GraphRecord,
  GraphSeries,
  TranslatedOptions,
} from './graph-record';

const {
  TYPE_SECONDS,
  TYPE_MINUTES,
  TYPE_HOURS,
  TYPE_DAYS,
  TYPE_WEEKS,
  TYPE_MONTHS,
  TYPE_YEARS,
  GRAPH_TYPE_COLUMN,
  GRAPH_TYPE_HEATMAP,
  GRAPH_TYPE_LINE,
  GRAPH_TYPE_RADAR_AREA,
  GRAPH_TYPE_RADAR_LINE,
} = GraphConsts;

/** The server's names of the units, with the text that holds the pattern of their dates. */
const UNITS: Record<string, [unit: TimeUnit, dateFormat: string] | undefined> = {
  sec: [TYPE_SECONDS, 'Seconds'],
  min: [TYPE_MINUTES, 'Minutes'],
  hour: [TYPE_HOURS, 'Hours'],
  day: [TYPE_DAYS, 'Days'],
  week: [TYPE_WEEKS, 'Weeks'],
  month: [TYPE_MONTHS, 'Months'],
  year: [TYPE_YEARS, 'Years'],
};

/**
 * These types keep categories without values. A null in them is drawn as 0, unless the record says
 * that it has gaps.
 */
const NULLS_AS_ZERO: unknown[] = [
  GRAPH_TYPE_HEATMAP,
  GRAPH_TYPE_LINE,
  GRAPH_TYPE_RADAR_AREA,
  GRAPH_TYPE_RADAR_LINE,
];

/** Makes of the server's figures what a chart draws. A translator serves one chart. */
export default class ChartsTranslator {
  categories: Category[] = [];
  graphDimRatio?: number;
  timeUnit: TimeUnit = TYPE_WEEKS;

  private record: GraphRecord = {};
  private series: ChartSeries[] = [];
  /**
   * The categories as they were before grouping. Set for time graphs only, and translate() doesn't
   * clear it, nor the links below.
   */
  private timestamps?: Category[];
  private clickLinks?: ClickLinks;

  translate(model: AnyModel, graphType?: string): TranslatedOptions {
    // These are the model's own attributes, not a copy: the unit that computeAutomaticTimeUnit()
    // sets on the model is read from here a few steps later.
    const record = model.attributes as GraphRecord;
    const { data, isTimeGraph = false, graphDimRatio } = record;
    this.record = record;
    this.graphDimRatio = graphDimRatio;
    // Without a series there is nothing to draw, and nothing to group.
    if (!data?.categories || !data.series?.length) {
      return { isDataAvailable: false, categories: [], series: [] };
    }
    // Copies, because the later steps replace values within the series and must not reach the
    // record.
    this.categories = structuredClone(data.categories);
    this.series = structuredClone(data.series);

    let dateFormat = t('main:graph.dateFormat');
    if (isTimeGraph) {
      this.computeAutomaticTimeUnit(model);
      // A plural is accepted, so "months" is looked up as "month". A missing or unknown unit falls
      // back to weeks, with the date format that has no suffix.
      const [unit, suffix] = UNITS[record.timeUnit?.replace(/s$/, '') ?? ''] ?? [TYPE_WEEKS, ''];
      this.timeUnit = unit;
      dateFormat = t(`main:graph.dateFormat${suffix}`);
      // Needs the unit set above. It comes before the removal of empty categories, which then
      // judges whole periods and not single moments.
      this.groupValues();
    }
    const showsNulls = NULLS_AS_ZERO.includes(graphType);
    if (!showsNulls) this.deleteEmptyCategories();
    this.formatSeriesAndCategories(
      showsNulls && !record.hasGaps,
      graphType === GRAPH_TYPE_COLUMN && !isTimeGraph,
    );

    return {
      isDataAvailable: this.categories.length > 0,
      typeNumber: record.normalizeDataInPercent
        ? GraphConsts.TYPE_PERCENTAGE
        : GraphConsts.TYPE_NUMBER_STANDARD,
      axisXtype: isTimeGraph ? GraphConsts.TYPE_DATE : GraphConsts.TYPE_CATEGORY_NAME,
      series: this.series,
      categories: this.categories,
      timestamps: this.timestamps,
      timeUnit: this.timeUnit,
      showLegend: record.showLegend,
      showTitle: record.showGraphTitle,
      title: record.name,
      graphType,
      dateFormat,
      nbDecimals: record.nbDecimals,
      clickLinks: this.clickLinks,
    };
  }

  /** Chooses a unit that gives neither too many points nor too few, and keeps it in the record. */
  computeAutomaticTimeUnit(model: AnyModel): void {
    // The text '0' stands for automatic; any other value is left alone.
    if (this.record.timeUnit !== '0') return;
    // The longest unit is tried first: four years give years, 100 days give months, 30 days give
    // weeks, ten days give days.
    const span = duration({ seconds: this.getSpan() });
    let timeUnit = 'day';
    if (span.asYears() >= 3) timeUnit = 'year';
    else if (span.asMonths() >= 3) timeUnit = 'month';
    else if (span.asDays() >= 15) timeUnit = 'week';
    // Silent, so that no change event goes out in the middle of a translation.
    model.set({ timeUnit }, { silent: true });
  }

  /** Sums the values of each period; the weights become their average, each counted as often as its value. */
  groupValues(): void {
    const { record, categories } = this;
    const source = record.data!.series!;
    const [first] = source;
    const keys: unknown[] = [];
    const periods: Category[] = [];
    // Maps each category to the place of its period. A key is compared with the last one only, so
    // the categories must be in order of time; a period that came up again later would get a
    // second place. Eight days from a Monday on give the places 0, 0, 0, 0, 0, 0, 0, 1.
    const places = categories.map((category) => {
      const key = this.getTimeValueFromTimestamp(Number(category));
      if (keys.length === 0 || key !== keys.at(-1)) {
        keys.push(key);
        periods.push(record.timeUnit === 'week' ? Number(this._getStartOfWeek(Number(category))) : category);
      }
      return keys.length - 1;
    });
    const total = (values: readonly (number | null)[] = []) => {
      const totals = periods.map(() => 0);
      // A null or missing value adds 0, so a period without figures sums to 0 and counts as empty
      // later.
      for (const [index, place] of places.entries()) totals[place]! += values[index] ?? 0;
      return totals;
    };

    this.series = source.map((series) => {
      const { name, index, key, weights = [] } = series;
      const data = total(series.data);
      // Value times weight, summed by period. Values 2 and 6 with weights 25 and 75 make 500,
      // which is divided by their sum 8 to give 62.5.
      const weighted = total(series.data.map((value, at) => (value ?? 0) * (weights[at] ?? 0)));
      // The first series decides for all of them whether percentages and weights are given. Fields
      // not named here are not carried over.
      return {
        name,
        index,
        ...(key !== undefined && { key }),
        data,
        ...(first!.percent && { percent: total(series.percent) }),
        ...(first!.weights && {
          weights: data.map((value, at): [number] => [value > 0 ? weighted[at]! / value : 0]),
        }),
      };
    });
    this.timestamps = categories;
    this.categories = periods;
    // Comes after the categories are replaced, because the links take the new categories as their
    // keys.
    this.groupLinks(keys);
  }

  /** Leaves out the categories in which no series has a value. */
  deleteEmptyCategories(): void {
    // Worked out in full before anything is removed, while the indexes still fit. Zero counts as
    // empty like null; a value that is missing because a series is too short does not.
    const isEmpty = this.categories.map((_category, index) =>
      this.series.every(({ data }) => data[index] === null || data[index] === 0),
    );
    // The same filter goes over categories, values, percentages and weights, so that an index
    // keeps meaning the same category in all of them.
    const keep = <T>(list: T[]) => list.filter((_item, index) => !isEmpty[index]);
    this.categories = keep(this.categories);
    for (const series of this.series) {
      series.data = keep(series.data);
      if (series.percent) series.percent = keep(series.percent);
      if (series.weights) series.weights = keep(series.weights);
    }
  }

  /** Turns values into points; `isSimple` leaves them plain numbers. */
  formatSeriesAndCategories(showsNulls = false, isSimple = false): void {
    const { isTimeGraph, normalizeDataInPercent } = this.record;
    // An error ends the loop and is only logged: the series done before it have points, the rest
    // keep their plain values. A series without percentages raises one when percentages are asked
    // for.
    try {
      for (const series of this.series as GraphSeries[]) {
        if (!series?.data) continue;
        const shown = normalizeDataInPercent
          ? series.data.map((_value, at) => series.percent![at]!)
          : series.data;
        // With percentages the share is drawn and the figure kept beside it: a value of 6 that
        // makes up 60 percent becomes value 60, originalValue 6.
        const points = shown.map((value, at): ChartPoint => ({
          [isTimeGraph ? 'date' : 'category']: this.categories[at],
          value: value ?? (showsNulls ? 0 : null),
          ...(normalizeDataInPercent && { originalValue: series.data[at] }),
        }));
        // The plain form takes the values as they are, so a null isn't replaced there.
        (series as ChartSeries).data = isSimple ? shown : points;
      }
    } catch (error) {
      console.error('Trouble with serie (chart-translator)', error);
    }
  }

  /** What all moments of a period share. */
  getTimeValueFromTimestamp(timestamp: number): string {
    return periodOf(timestamp, this.timeUnit);
  }

  /** The Monday of a moment's week, in Unix seconds or by a pattern. */
  _getStartOfWeek(timestamp: number, pattern = 'X'): string | number {
    // The default pattern gives seconds as text, which is why groupValues() turns the result into
    // a number.
    return format(startOfWeek(timestamp), pattern);
  }

  private getSpan(): number {
    // The length of the period in seconds. A positive number of days wins over the dates: "30,,"
    // is 2,592,000 seconds. Otherwise each missing date is replaced by the earliest or latest
    // category.
    const moments = this.categories.map(Number);
    const [days = '', from = '', to = ''] = this.record.interval?.split(',') ?? [];
    if (Number(days) > 0) return Number(days) * 86_400;
    const read = (date: string, otherwise: number) =>
      date.trim() ? newDate(date.trim(), 'X', 'DD/MM/YYYY') : otherwise;
    return read(to, Math.max(...moments)) - read(from, Math.min(...moments));
  }

  /** Lets each period lead to the documents of its last moment that has any. */
  private groupLinks(keys: unknown[]): void {
    const links = this.record.clickLinks;
    // Leaves the links undefined rather than empty.
    if (!links || Object.keys(links).length === 0) return;
    const placeOf = (moment: unknown) => keys.indexOf(this.getTimeValueFromTimestamp(Number(moment)));
    this.clickLinks = {};
    for (const [series, byMoment] of Object.entries(links)) {
      // Several moments of one period write to the same key and the last one stays. Keys that are
      // whole numbers, as Unix seconds are, come in ascending order whatever order they were added
      // in, so that is the latest moment.
      for (const [moment, link] of Object.entries(byMoment)) {
        // Is -1 when the moment lies in none of the periods or is no number.
        const place = placeOf(moment);
        const [, named] = /&ID1=(\d+)/.exec(link) ?? [];
        // The links of a matrix have keys that are no moments; the link itself names one.
        const key = place < 0 ? named && placeOf(named) >= 0 && moment : String(this.categories[place]);
        // A link whose own key and named moment both lie outside the periods has no key and is
        // dropped. A series gets its entry with its first kept link, so one without any doesn't
        // appear.
        if (key) (this.clickLinks[series] ??= {})[key] = link;
      }
    }
  }
}

export type { GraphRecord, TranslatedOptions };
