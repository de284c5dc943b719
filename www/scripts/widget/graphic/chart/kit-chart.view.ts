/*
 * Draws one `KitChart` into its element, or puts a message there when the data is unreadable, has
 * no figures or can't be drawn. `show` settles the form and title, adds a table of the figures and
 * then waits for the drawing; `fit` rebuilts the options when the width changes. Both go through
 * `kitOptions`, which remembers the width it last worked for. Clicks in the drawing and in the
 * table meet in `open`, which finds the link by series and point in `drawn`.
 */
import { T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { showFailure } from '@classic/shell/markup/waiting';
import ChartKitView from '@/corvex/components/charts/chart-kit.view';
import { toKit } from '@/corvex/components/charts/kit-options';
import { colon } from '@/lib/helpers/formats';
import { html } from '@/lib/html';
import { emptyMessage } from '@classic/widget/graphic/abstract-graphic';
import { addFigures } from '@classic/widget/graphic/drawing';
import { followLink } from './chart-links';
import { chartOptions, writeValue, type Drawn, type Look } from './chart-options';
import { formOf } from './chart-types';
import { hasFigures, type KitChart } from './kit-data';

/**
 * The tuple is both the list that `Chart` translates and the source of the keys allowed in
 * `messages`.
 */
export const MESSAGES = [
  'InvalidXMLText',
  'NoDataText',
  'ReadingDataText',
  'XMLLoadingText',
  'ChartNotSupported',
] as const;

interface Options {
  chartId: string;
  /** One of the kit's names. */
  chartName: string;
  title: string;
  look: Look;
  /**
   * Makes `show` set the whole options a second time without merging, with `animation: false`
   * standing unless `kitOptions` names it itself.
   */
  isPrinted: boolean;
}

/**
 * The part of a kit event that clicks and tooltips use. Without a `seriesIndex`, the first series
 * is meant.
 */
interface Hit {
  seriesIndex?: number;
  dataIndex: number;
  event?: { event?: Event; target?: object };
}

/** A chart of the kit, drawn as all our charts are. */
export default class KitChartView extends ChartKitView<Options> {
  /**
   * With `declare` these lines create no fields, so nothing resets `messages` once `preinitialize`
   * has filled it.
   */
  declare messages: Partial<Record<(typeof MESSAGES)[number], string>>;
  declare private drawn?: Drawn;
  declare private drawnWidth: number;

  preinitialize() {
    this.messages = {};
  }

  className() {
    return 'chart-container graphic-chart';
  }

  /** Answers once it stands, or has said why it doesn't. */
  async show(chart: KitChart | undefined): Promise<void> {
    const { el, messages, options } = this;
    el.id = options.chartId;
    // Undefined means that the XML couldn't be parsed, which is a failure; a chart that was read
    // but has only null values is merely empty.
    if (!chart) return showFailure(el, html`${messages.InvalidXMLText}`);
    if (!hasFigures(chart)) return showFragment(el, emptyMessage(html`${messages.NoDataText}`));
    const drawn = { ...chart, look: options.look, form: formOf(options.chartName, chart.series.length) };
    const title = chart.settings.caption ?? (options.title || T('graphic_chart'));
    this.drawn = drawn;
    showFragment(
      el,
      html`<div class="chart-content" role="img" aria-label="${messages.ReadingDataText}"></div>`,
    );
    const content = el.querySelector<HTMLElement>('.chart-content')!;
    this.addTable(drawn, title);
    try {
      // The options are built inside the callback, so the width is measured when the drawing asks
      // for them.
      const kit = await this.draw(content, () => this.kitOptions(drawn, content.clientWidth));
      // Until now the label said that the data was being read.
      content.ariaLabel = title;
      if (options.isPrinted)
        kit?.setOption({ animation: false, ...this.kitOptions(drawn, content.clientWidth) }, true);
      kit?.on('click', (hit) => this.open(hit.seriesIndex ?? 0, this.pointIndexOf(hit), hit.event?.event));
    } catch (error) {
      // The message offers to try again, which runs `show` from the start with the same chart.
      console.warn(error);
      showFailure(el, html`${messages.ChartNotSupported}`, () => void this.show(chart));
    }
  }

  /** How labels are turned and cut depends on the width. */
  protected fit(element: HTMLElement): void {
    super.fit(element);
    // A width of 0, as a hidden element has, is passed over, and so are a drawing that has no
    // options yet and a width already laid out.
    const width = element.clientWidth;
    if (this.drawn && width && this.chart?.getOption() && width !== this.drawnWidth)
      this.chart.setOption(this.kitOptions(this.drawn, width));
  }

  private kitOptions(drawn: Drawn, width: number) {
    this.drawnWidth = width;
    const tooltip = { confine: true, formatter: (hit: Hit) => this.describe(drawn, hit).text };
    // Comes after the spread so that this tooltip replaces one from `toKit`.
    return { ...toKit(chartOptions(drawn, width), width), tooltip };
  }

  /** A star is one item to the kit; only the dot that was hit knows its axis. */
  private pointIndexOf({ dataIndex, event }: Hit): number {
    // The fallback to `{}` is needed because `Reflect.get` throws on undefined. Without an axis
    // the result is NaN, which matches no point, so `open` does nothing.
    return this.drawn?.form.shape === 'radar'
      ? Number(Reflect.get(event?.target ?? {}, '__dimIdx'))
      : dataIndex;
  }

  private describe({ series, categories, settings, form }: Drawn, { seriesIndex = 0, dataIndex }: Hit) {
    const { name, points } = series[seriesIndex]!;
    const line = (index: number) => {
      // A hint replaces label and value together. A point without a label of its own takes the
      // category at its index, and a null value is written as 0.
      const { hint, label = categories[index], value } = points[index]!;
      return html`<div>${hint ?? html`${label}${colon()}<b>${writeValue(settings, value ?? 0)}</b>`}</div>`;
    };
    // A radar series is hit as a whole, so all its points are listed; elsewhere only the one that
    // was hit.
    const shown = form.shape === 'radar' ? [...points.keys()] : [dataIndex];
    return html`${name && html`<b>${name}</b>`}${shown.map(line)}`;
  }

  /**
   * Series or points that don't exist, and points without a link, are ignored.
   */
  private open(series: number, point: number, event?: Event): void {
    const link = this.drawn?.series[series]?.points[point]?.link;
    if (link) followLink(link, this.el, event);
  }

  private addTable({ categories, series }: Drawn, title: string): void {
    // Points that have places of their own share no categories: each gets a row.
    const isPlaced = series.some(({ points }) => points.some(({ x }) => x !== undefined));
    // With placed points, the rows of a series begin after those of the earlier ones. For series
    // of 2 and 3 points the offsets are 0 and 2, so row 4 is point 2 of the second series. With
    // shared categories the offset stays 0.
    const offsetOf = (index: number) =>
      isPlaced ? series.slice(0, index).reduce((sum, { points }) => sum + points.length, 0) : 0;
    const figures = {
      title,
      categories: isPlaced
        ? series.flatMap(({ points }) => points.map(({ label, x }) => label ?? String(x)))
        : categories,
      series: series.map(({ name, points }, index) => ({
        name,
        data: [...Array<null>(offsetOf(index)).fill(null), ...points.map(({ value }) => value)],
      })),
      // In a row that belongs to another series the index finds no point, which gives false.
      hasDocuments: (column: number, row: number) =>
        Boolean(series[column]!.points[row - offsetOf(column)]?.link),
    };
    addFigures(this.el, figures, (column, row, event) => this.open(column, row - offsetOf(column), event));
  }
}
