/*
 * Turns a widget's record, or figures that are already translated, into chart kit options, draws
 * them and handles clicks on points. Setting up the view fills the shared `translatedOptions` and
 * merges the common options with those of the subclass; the drawing starts later, once the element
 * has been rendered. Several steps rewrite the shared figures in place, so dates, grouping and
 * sorting must be done before the common options read them. A click in the drawing or in the table
 * goes out on a shared channel and comes back to the chart with the same widget id, which opens
 * the document list if the point has a link.
 */
import { Consts } from '@/consts';
import ChartsTranslator from '@/corvex/components/charts-translator/charts-translator';
import type {
  Category,
  ChartPoint,
  ChartSeries,
  ClickLinks,
} from '@/corvex/components/charts-translator/graph-record';
import { fillPeriods, periodOf } from '@/corvex/components/charts-translator/periods';
import { GraphConsts } from '@/corvex/constants/graph';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { Events } from '@/events';
import { formatUnixTimestamp } from '@/lib/helpers/helpers-dates';
import { formatAxisValue, formatTooltipValue } from '@/lib/helpers/helpers-graphs';
import { html, noHtml, type Html } from '@/lib/html';
import { currentLanguage, t } from '@/lib/i18n';
import { $, type AnyModel, type Bindings, type Id } from '@/lib/mvc';
import { formatFigure } from '@/lib/numbers';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { ventChannel } from '@/message-channels';
import type { EChartsType } from '@/corvex/components/charts/chart-kit';
import {
  getConfiguredColors,
  getSkinBackground,
  getSkinRealName,
  isColorOverriden,
  isSkinDark,
} from '@/corvex/components/charts/chart-kit-theme';
import ChartKitView from '@/corvex/components/charts/chart-kit.view';
import type {
  ChartData,
  ChartOptions,
  ChartViewOptions,
  ClickedPoint,
  HoveredPoint,
  KitSeries,
} from '@/corvex/components/charts/chart-options';
import { chartTable, walkTable } from '@/corvex/components/charts/chart-table';
import { pointOf, toKit } from '@/corvex/components/charts/kit-options';

/** After this long the animations have ended. */
const SETTLE_TIME = 2000;
/**
 * Added to the height of the drawing when there is a legend, and kept free below the grid, less 8
 * pixels.
 */
const LEGEND_HEIGHT = 40;

/** What the chart kit says of a point that was clicked or hovered. */
export interface KitPoint {
  /**
   * A missing index counts as the first series.
   */
  seriesIndex?: number;
  dataIndex: number;
}

/** The base of all charts: it has the figures translated, draws them, and leads from a point to its documents. */
export default class MainChartLayout extends ChartKitView<ChartViewOptions> {
  declare templateName: string;
  /** The configuration says which colours the series have. */
  declare useQivColors: boolean;
  /**
   * Found by the series' own `index` first, then by a timestamp, a category or an element key;
   * stays null for figures that come already translated.
   */
  declare clickLinks: ClickLinks | null;
  declare widgetId?: Id;
  declare graphType?: string;
  declare chartTranslator?: ChartsTranslator;
  declare translatedOptions: ChartData;
  declare isDataAvailable: boolean;
  declare useOneColor: boolean;
  /** Every how many categories there is a label. */
  declare step: number;
  /**
   * Counts on for the life of the view; the palette's length is applied only when a colour is
   * taken.
   */
  declare chartColorPanelIndex: number;
  declare graphOptions: ChartOptions;
  /** The height that the style sheet gives. */
  declare private height?: number;

  /**
   * `declare` leaves the fields without initialisers that could reset them after the base
   * constructor, so their defaults are set here.
   */
  preinitialize() {
    this.clickLinks = null;
    this.isDataAvailable = false;
    this.useOneColor = false;
    this.step = 1;
    this.chartColorPanelIndex = 0;
  }

  className() {
    return 'chart-container';
  }

  initialize() {
    const { data, graphType, widgetId, templateName, noTranslation, useOneColor } = this.options;
    this.templateName = getSkinRealName(templateName);
    this.useQivColors = isColorOverriden(templateName);
    this.el.classList.toggle('on-dark', isSkinDark(this.templateName));
    this.el.style.backgroundColor = getSkinBackground(this.templateName) ?? '';
    this.widgetId = widgetId;
    this.graphType = graphType;
    this.useOneColor = useOneColor === true;
    // Figures passed in as they are get no translator, so the drawing has no width ratio either
    // and keeps the height of the style sheet.
    if (noTranslation) {
      this.translatedOptions = data as ChartData;
      this.isDataAvailable = Boolean(data);
    } else {
      const record = data as AnyModel;
      this.chartTranslator = new ChartsTranslator();
      this.translatedOptions = this.chartTranslator.translate(record, graphType);
      // Links that the translation yields win over those stored in the record.
      this.clickLinks = this.translatedOptions.clickLinks ?? (record.get('clickLinks') as ClickLinks | null);
      this.isDataAvailable = this.translatedOptions.isDataAvailable;
    }
    // A failure in there sets `isDataAvailable` back to false, which is why the template and the
    // drawing step ask for it again.
    if (this.isDataAvailable) this.buildOptions();
    // The channel carries the clicks of all charts; the handler sorts out its own by the widget
    // id.
    this.listenTo(ventChannel, Events.CHART_SERIES_CLICKED, this.handleSeriesClick);
  }

  events(): Bindings {
    return { 'click .chart-table button': 'onClickFigure', 'keydown .chart-table': walkTable };
  }

  template() {
    if (!this.isDataAvailable) {
      return html`<div class="chart-container-empty">
        <span class="icon icon-wrench"></span>
        <p>${t('main:graph.emptyGraph')}</p>
      </div>`;
    }
    return html`<aside class="chart-aside">${this.drawAside()}</aside>
      <div class="chart-content"></div>
      ${this.drawFigures()}`;
  }

  onDomRefresh() {
    // With nothing to draw, the view reports itself as drawn at once, so that nobody waits for it
    // in vain.
    if (this.isDataAvailable) this.createChart().catch(console.error);
    else sayIsDrawn(this);
  }

  /** What is special about this kind of chart; it wins over the common options. */
  getSpecificOptions(): ChartOptions | false {
    return {};
  }

  /**
   * Reads the label step, the categories and the series as they stand, so it has to run after
   * everything that regroups or sorts them.
   */
  createCommonChartConfig(): ChartOptions {
    const { title, showTitle, showLegend, series, categories } = this.translatedOptions;
    const color = this.useQivColors ? this.getSerieColors() : [];
    return {
      ...(color.length > 0 && { color }),
      title: { show: Boolean(showTitle), text: title, left: 'center', top: 0 },
      legend: { show: Boolean(showLegend), type: 'scroll', bottom: 0, selected: readLook(this.lookName()) },
      grid: {
        ...this.getFreeSpace(),
        left: 4,
        right: 12,
        outerBoundsMode: 'same',
      },
      tooltip: {
        confine: true,
        // The kit hands over one point or a list of them, hence the flattening. Points without a
        // value get no line.
        formatter: (points: unknown) =>
          html`${[points as KitPoint]
            .flat()
            .filter((point) => this.find(point).point.value !== null)
            .map((point) => html`<p>${this.describe(point)}</p>`)}`.text,
      },
      categoryAxis: {
        type: 'category',
        data: categories.map((category) => this.writeCategory(category)),
        axisLabel: {
          interval: this.step - 1,
          ...(!this.isTimeGraph() && { formatter: formatAxisValue(GraphConsts.TYPE_CATEGORY_NAME) }),
        },
      },
      valueAxis: {
        ...this.getScale(),
        name: this.options.unit,
        axisLabel: { formatter: this.labelWriter() },
      },
      series: series.map((item, index) => this.buildSeries(item, index)),
    };
  }

  /** A time axis needs no options here, but other figures: see `groupByPeriod`. */
  getDateBasedOptions(): ChartOptions {
    // Needs the timestamps that `formatDateSeries` puts on the points, which are there by the time
    // `getSpecificOptions` runs.
    this.groupByPeriod();
    return {};
  }

  /** Gives each period a place, also those without a value, and makes one value of those of a period. */
  private groupByPeriod(): void {
    const { categories, series, timeUnit = GraphConsts.TYPE_WEEKS } = this.translatedOptions;
    const moments = fillPeriods(categories.map(Number), timeUnit);
    this.translatedOptions.categories = moments;
    // Weights are stored by the position of the old categories, so their periods are noted before
    // the lookup. A period that is not among them weighs 0.
    const weighed = categories.map((moment) => periodOf(Number(moment), timeUnit));
    for (const item of series) {
      const { weights } = item;
      if (weights)
        item.weights = moments.map((moment) => weights[weighed.indexOf(periodOf(moment, timeUnit))] ?? 0);
      // Points of one period add up: 3 and 4 in the same week become 7. The other fields are those
      // of the last point, and a null counts as 0.
      const points = new Map<string, ChartPoint>();
      for (const point of item.data as ChartPoint[]) {
        const period = periodOf(point.timestamp!, timeUnit);
        const value = (points.get(period)?.value ?? 0) + (point.value ?? 0);
        points.set(period, { ...point, value });
      }
      // Afterwards each series has exactly one point for each moment, so positions match the new
      // categories.
      item.data = moments.map(
        (moment) => points.get(periodOf(moment, timeUnit)) ?? { value: 0, timestamp: moment },
      );
    }
    // The filled gaps can raise the number of categories, so the step worked out earlier no longer
    // holds.
    this.calculateStep();
  }

  /** Sizes the drawing before it is drawn, also again. */
  handleResponsiveDesignPreRedraw(): void {
    const content = this.el.querySelector<HTMLElement>('.chart-content')!;
    // Measured once only: the height set below includes the legend, and measuring again would add
    // the legend's height at each redraw.
    this.height ??= content.clientHeight;
    const ratio = this.chartTranslator?.graphDimRatio;
    // The ratio is a percentage of the width: 600 pixels at 50 give 300, or 340 with a legend.
    const height = ratio ? (content.clientWidth * ratio) / 100 : this.height;
    content.style.height = `${height + (this.graphOptions.legend?.show ? LEGEND_HEIGHT : 0)}px`;
  }

  /** Turns the labels where they have no room any more, and back. */
  handleResponsiveDesign(): void {
    const { chart } = this;
    const width = chart?.getWidth();
    // Before the first drawing there are no options to change, and at no width there is nothing to
    // fit labels to.
    if (!chart?.getOption() || !width) return;
    const { xAxis, yAxis } = toKit(this.graphOptions, width);
    // Only the axes are set again, which leaves the legend's selection and the series alone.
    // Charts without axes skip this.
    if (xAxis) chart.setOption({ xAxis, yAxis });
  }

  async createChart(): Promise<void> {
    const content = this.el.querySelector<HTMLElement>('.chart-content')!;
    // The options are built in a callback, so they follow the width at the time they are asked
    // for.
    const chart = await this.draw(content, () => toKit(this.graphOptions, content.clientWidth));
    if (!chart) return;
    this.followClicks(chart);
    // Charts that belong to no widget have no name to tell them apart.
    if (this.widgetId)
      chart.on('legendselectchanged', (change) =>
        noteLook(this.lookName(), (change as { selected: object }).selected),
      );
    this.runLater(() => sayIsDrawn(this), SETTLE_TIME);
  }

  isTimeGraph(): boolean {
    return this.translatedOptions.axisXtype === GraphConsts.TYPE_DATE;
  }

  /** Gives the points of a single series a colour each. */
  randomizeSingleSeriesColors(): void {
    const [series, ...others] = this.translatedOptions.series;
    // With several series the colour tells the series apart, so their points keep what they have.
    if (!series || others.length > 0) return;
    series.data = series.data.map((value) => {
      const point = pointOf(value);
      // A point's own colour stays and uses up none of the palette.
      return this.useQivColors ? { ...point, color: point.color ?? this.getRandomColor() } : point;
    });
  }

  /**
   * Colours that come with the figures win over the configured ones. With `useOneColor` the list
   * has one entry, so `getRandomColor` returns the same colour each time.
   */
  getSerieColors(): string[] {
    const colors = this.translatedOptions.seriesColors ?? getConfiguredColors();
    return this.useOneColor ? colors.slice(0, 1) : colors;
  }

  /** The next colour of the palette, which starts again after the last. */
  getRandomColor(): string | undefined {
    const colors = this.getSerieColors();
    // With three colours the fourth call gives the first again. An empty palette gives undefined,
    // since a remainder by 0 is NaN.
    return colors[this.chartColorPanelIndex++ % colors.length];
  }

  /** Leaves out labels where there are too many to read. */
  calculateStep(): void {
    // 19 categories give 1, so each has a label; 20 give 2 and 45 give 3.
    this.step = Math.floor(this.translatedOptions.categories.length / 20) + 1;
  }

  handleSeriesClick({ widgetId, clickedPoint }: SeriesClick): void {
    if (widgetId !== this.widgetId) return;
    // A point without documents has no link, and clicking it does nothing.
    const link = this.findLink(clickedPoint);
    if (!link) return;
    this.chart?.dispatchAction({ type: 'hideTip' });
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      route: [Consts.TYPE_DOC_LIST],
      ids: {},
      cfg: { docListParams: link },
    });
  }

  onClickFigure({ currentTarget }: { currentTarget: HTMLElement }): void {
    // The table's buttons carry both positions as text; as numbers they take the same path as a
    // click in the drawing.
    const { series, point } = currentTarget.dataset;
    this.reportClick({ seriesIndex: Number(series), dataIndex: Number(point) });
  }

  /** What a point says of itself. */
  protected writeTooltip({ series, category, value }: HoveredPoint): Html {
    if (!this.isTimeGraph()) return html`${category},<br />${value}`;
    return html`${series.name && `${series.name}, `}${category}, ${value}`;
  }

  /** What the title and the legend leave. */
  protected getFreeSpace(): { top: number; bottom: number } {
    const { showTitle, showLegend } = this.translatedOptions;
    // With a title and a unit the top is 40 + 16 = 56, as the unit is written as the name of the
    // value axis.
    return {
      top: (showTitle ? 40 : 12) + (this.options.unit ? 16 : 0),
      bottom: showLegend ? LEGEND_HEIGHT - 8 : 4,
    };
  }

  protected followClicks(chart: EChartsType): void {
    chart.on('click', (point) => this.reportClick(point));
  }

  protected buildSeries({ name, data }: ChartSeries, _index: number): KitSeries {
    return {
      name,
      data: data.map((item) => {
        const { value, color } = pointOf(item);
        // A logarithm exists only above 0, so other values are drawn as gaps. `translatedOptions`
        // keeps the real value, which the tooltip and the table read.
        const hasNoPlace = this.options.logScale && Number(value) <= 0;
        return { value: hasNoPlace ? null : value, ...(color && { itemStyle: { color } }) };
      }),
    };
  }

  /**
   * In a time chart the category is a Unix timestamp and must convert to a number; elsewhere it is
   * shown as it is.
   */
  protected writeCategory(category: Category): string {
    return this.isTimeGraph()
      ? String(formatUnixTimestamp(Number(category), this.translatedOptions.dateFormat!))
      : String(category);
  }

  /** Whoever asks for a value gets it exactly, unless the analysis says how to round it. */
  protected writeValue(value: number | null): string {
    const { typeNumber, nbDecimals } = this.translatedOptions;
    // A writer given by the caller comes before all other formats and gets 0 for a missing value.
    if (this.options.write) return this.options.write(value ?? 0);
    const hasUnit = typeNumber === GraphConsts.TYPE_PERCENTAGE || typeNumber === GraphConsts.TYPE_CURRENCY;
    // Zero decimals are an instruction to round too, so the check is for null and not for a falsy
    // value.
    return hasUnit || nbDecimals != null
      ? formatTooltipValue(typeNumber, nbDecimals)(value)
      : formatFigure(value ?? 0, currentLanguage());
  }

  /** Along the axis, and at the points. */
  protected labelWriter(): (value: number) => string {
    return this.options.writeLabel ?? formatAxisValue(this.translatedOptions.typeNumber);
  }

  protected fit(element: HTMLElement): void {
    // The height has to be set before the chart is fitted to its element, and the labels can be
    // judged only by the width that results.
    this.handleResponsiveDesignPreRedraw();
    super.fit(element);
    this.handleResponsiveDesign();
  }

  /** Where a point belongs in the figures. */
  protected find({ seriesIndex = 0, dataIndex }: KitPoint): ClickedPoint {
    // One `dataIndex` picks both the category and the point, which is why `sortSeries` and
    // `groupByPeriod` rebuild the two in the same order.
    const series = this.translatedOptions.series[seriesIndex]!;
    const category = this.translatedOptions.categories[dataIndex]!;
    return { series, category, point: pointOf(series.data[dataIndex]) };
  }

  private lookName(): string {
    // The legend's choice is stored and read back under this name, so both sides must use it.
    return `chart ${this.widgetId}`;
  }

  private getScale() {
    const values = this.translatedOptions.series.flatMap(({ data }) =>
      data.map((item) => pointOf(item).value ?? 0),
    );
    // The smallest value above 0, or Infinity if there is none; a logarithmic scale then has no
    // start, and the linear one is used.
    const least = values.reduce((found, value) => (value > 0 ? Math.min(found, value) : found), Infinity);
    // There is no half a document.
    if (!this.options.logScale || least === Infinity)
      return { type: 'value', minInterval: values.every(Number.isInteger) ? 1 : 0 } as const;
    // The axis begins below the smallest value, whose column would have no height otherwise.
    const min = 10 ** (Math.ceil(Math.log10(least)) - 1);
    // For a smallest value of 30 the axis begins at 10, and for 100 also at 10: the start is a
    // power of ten strictly below it.
    return { type: 'log', min, startValue: min } as const;
  }

  /**
   * The order counts: moments come first because grouping needs them, the specific options may
   * change the figures, and sorting must precede the common options. An error is logged and leaves
   * the view with its message for an empty chart.
   */
  private buildOptions(): void {
    try {
      if (this.isTimeGraph()) this.formatDateSeries();
      this.calculateStep();
      const specific = this.getSpecificOptions();
      // Time has its own order, so sorting by height is left to stacked charts of other
      // categories.
      const keepsOrder = this.options.keepsOrder || this.isTimeGraph();
      if (!keepsOrder && specific && specific.seriesDefaults?.stack) this.sortSeries();
      // The merge is deep, so a subclass can change one key of a group such as `legend` and keep
      // the rest.
      this.graphOptions = $.extend(true, {}, this.createCommonChartConfig(), specific) as ChartOptions;
    } catch (error) {
      console.error('Fatal error with charts:', error);
      this.isDataAvailable = false;
    }
  }

  /** Gives each value its moment, and leaves out those that have no value. */
  private formatDateSeries(): void {
    const { series, categories } = this.translatedOptions;
    for (const item of series) {
      // Values are matched to categories by position, so the moment is attached before the filter
      // shifts the positions.
      item.data = item.data
        .map((value, index): ChartPoint => {
          const moment = categories[index]!;
          return { ...pointOf(value), date: this.writeCategory(moment), timestamp: Number(moment) };
        })
        .filter(({ value }) => typeof value === 'number')
        .toSorted((one, other) => one.timestamp! - other.timestamp!);
    }
  }

  /** Puts the highest columns first. */
  private sortSeries(): void {
    const { series, categories } = this.translatedOptions;
    const totals = categories.map((_category, index) =>
      series.reduce((total, { data }) => total + (typeof data[index] === 'number' ? data[index] : 0), 0),
    );
    // Totals of 3, 9 and 5 give the order 1, 2, 0. Equal totals keep their places, because the
    // sort is stable.
    const order = [...categories.keys()].toSorted((one, other) => totals[other]! - totals[one]!);
    for (const item of series) item.data = order.map((index) => item.data[index]!);
    this.translatedOptions.categories = order.map((index) => categories[index]!);
  }

  protected describe(kitPoint: KitPoint): Html {
    const { series, category, point } = this.find(kitPoint);
    return this.writeTooltip({
      series,
      point,
      category: this.writeCategory(category),
      value: this.writeValue(point.value),
    });
  }

  /** What can be chosen beside the drawing. */
  protected drawAside(): Html {
    return noHtml;
  }

  /** The same for those who can't see the drawing. */
  protected drawFigures(): Html {
    const { series, categories, title = '' } = this.translatedOptions;
    return chartTable({
      title,
      categories: categories.map((category) => this.writeCategory(category)),
      series,
      write: (value) => this.writeValue(value),
      // Uses the same lookup as a click, so the table and the drawing agree on which points lead
      // to documents.
      hasDocuments: (seriesIndex, dataIndex) => Boolean(this.findLink(this.find({ seriesIndex, dataIndex }))),
    });
  }

  protected reportClick(kitPoint: KitPoint): void {
    // The click is only announced here; the view that owns the widget id reacts to it as a
    // listener.
    ventChannel.trigger(Events.CHART_SERIES_CLICKED, {
      baseUnit: this.translatedOptions.timeUnit,
      clickedPoint: this.find(kitPoint),
      isTimeGraph: this.isTimeGraph(),
      widgetId: this.widgetId,
    });
  }

  protected findLink({ series, point, category }: ClickedPoint): string | undefined {
    const links = this.clickLinks?.[series.index];
    // A point with a timestamp is looked up by it, others by their category. If that finds
    // nothing, the series' element key for the category is tried.
    return links?.[point.timestamp ?? category] ?? links?.[series.serieElementKeys?.[category] ?? ''];
  }
}

interface SeriesClick {
  /** The unit of a time chart's periods. */
  baseUnit?: string;
  clickedPoint: ClickedPoint;
  isTimeGraph: boolean;
  widgetId?: Id;
}

/**
 * Merged into the types of the events module, so the payload is checked wherever this event is
 * triggered or heard.
 */
declare module '@/events' {
  interface EventPayloads {
    /** A point of a chart was clicked. */
    [Events.CHART_SERIES_CLICKED](click: SeriesClick): void;
  }
}
