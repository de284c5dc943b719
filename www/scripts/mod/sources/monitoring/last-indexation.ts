/*
 * Shows the indexation runs of a server one day at a time: a chart of the day, a list of its runs
 * and a table of the sources that the chosen run read. An answer enters through addData(), which
 * keeps the shown day's part under that day's key; updateGraph() and updateDataTable() draw from
 * what is kept. The shown day and the place of the shown run are shared state, set before anything
 * is drawn. The caller needs render() first, then addData(), then the updates; after that
 * setToDay() and setToTimeStamp() redraw by themselves.
 */
import { showInformDialog } from '@classic/dialogs/messages';
import { addButton } from '@classic/shell/builders/button';
import { ask } from '@classic/shell/io/ask';
import { htmlLabel, localization, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import { toNode, type NodeOrSelector } from '@classic/shell/nodes';
import { renewOwner } from '@classic/shell/owner';
import { isOn, settings } from '@classic/shell/settings';
import type { Column } from '@classic/widget/data-table/columns';
import { DataTable } from '@classic/widget/data-table/data-table';
import { formatDPU, formatTime } from '@classic/widget/data-table/formatters';
import { Chart } from '@classic/widget/graphic/chart/chart';
import { colorOf } from '@classic/widget/graphic/chart/kit-data';
import { cleanHtml, html, type Html } from '@/lib/html';
import { formatNbocs, formatPlainName } from './cells';
import type { Run, RunRow, RunsData } from './protocol';
import type SectionSourceMonitoring from './section';

/**
 * Once init() has run, both records and the day are present, so the methods index them unchecked;
 * the palette may still be missing.
 */
type KeptRuns = Required<Omit<RunsData, 'globalData'>> & RunsData;

const GRAPH = 'monitoringTodayGraph';

const timeOf = (seconds: number) =>
  new Date(seconds * 1000).toLocaleTimeString(localization.lang, { timeStyle: 'short', hourCycle: 'h23' });

/** The same time on another day of the calendar, which isn't always 24 hours away. */
export function shiftDay(seconds: number, days: number): number {
  // setDate() rolls over the ends of months and returns milliseconds, hence the division.
  // 1_750_000_000 with -1 gives 1_749_913_600, unless the clocks change in between.
  const date = new Date(seconds * 1000);
  return date.setDate(date.getDate() + days) / 1000;
}

function captionOf({
  timeStarted,
  timeEnded,
  nbDocs,
  errorIndexation,
  processTime,
}: Run['globalData']): Html {
  const start = timeOf(timeStarted);
  // Without an end the run counts as in progress. The times are seconds, but formatTime() is given
  // milliseconds: a run from 100 to 190 is passed as 90000.
  const span = timeEnded
    ? htmlLabel(
        'summary_indexation_time',
        start,
        timeOf(timeEnded),
        formatTime({ value: (timeEnded - timeStarted) * 1000 }),
      )
    : htmlLabel('summary_indexation_running', start);
  // An error takes the place of the consumption. It may carry markup, so it passes through
  // cleanHtml() before it joins the caption.
  const outcome = errorIndexation
    ? html`<span class="monitoring-error">${cleanHtml(errorIndexation)}</span>`
    : htmlLabel('summary_consumptionDPU', formatDPU({ value: processTime }));
  return html`${span}<br />${htmlLabel('summary_indexation_nb_docs', formatNbocs({ value: nbDocs }))}<br />${outcome}`;
}

/** The indexation runs of a server, day by day: their graph, and the sources that one of them read. */
export default class MonitoringLastIndexation extends DataTable<RunRow> {
  data?: KeptRuns;
  /** The place of the shown run among those of its day. */
  currentTimeStamps = 0;
  /**
   * The latest day that next() goes to, set by init() from the first answer.
   */
  lastDay = 0;
  myGraph?: Chart;
  readonly title = createNode(html`<h2 class="caption_title"></h2>`);
  readonly caption = createNode(html`<p class="caption"></p>`);
  readonly dataTableNode = createNode(html`<div class="indexation_details classic-card"></div>`);
  readonly loadingMessage = createNode(html`<div class="classic-card" hidden></div>`);
  private readonly dayText = createNode(html`<h2 id="currentDay" aria-live="polite"></h2>`);
  /** The keyboard's way to what a click on a column does. */
  private readonly runList = createNode<HTMLSelectElement>(
    html`<select class="form-control" aria-label="${T('indexation_choose_run')}"></select>`,
  );

  constructor(
    id: string,
    private readonly section: SectionSourceMonitoring,
  ) {
    super(id, { usePaginator: true, rowsPerPage: 10, sortData: 'index_time', sortAsc: false });
    this.runList.addEventListener('change', () => this.setToTimeStamp(this.runList.value));
  }

  getColumnsDef(): Column<RunRow>[] {
    const figure = { sortable: true, className: 'align-right', defaultOrder: 'desc' } as const;
    const cost = { key: 'index_time', label: T('consumption_dpu'), formatter: formatDPU, ...figure };
    return [
      { key: 'name', label: T('src_name'), sortable: true, resizable: true, formatter: formatPlainName },
      { key: 'nbPages', label: T('indexation_pages_number'), ...figure },
      ...(isOn(settings.showDPU) ? [cost] : []),
    ];
  }

  render(anchor: NodeOrSelector) {
    const head = document.createElement('header');
    head.append(this.title, this.runList, this.caption);
    // The header goes in before super.render() draws the table into the same node. The loading
    // message is a sibling of that node, because the node is hidden while the message shows.
    this.dataTableNode.append(head);
    toNode(anchor)?.append(this.dataTableNode, this.loadingMessage);
    return super.render(this.dataTableNode);
  }

  /** Keeps what an answer says of the shown day. */
  addData(answer?: RunsData | null): boolean {
    // init() runs for the first answer alone and returns empty records, so of an answer with
    // several days just the shown one is copied below.
    const { monitoringTab, graphData } = (this.data ??= this.init(answer ?? {}));
    const day = this.getCurrentDay();
    // Runs that are already kept are not replaced. A day without runs is overwritten, if need be
    // with undefined, and setToDay() asks for it again at the next visit.
    if (this.runs().length === 0) {
      monitoringTab[day] = answer?.monitoringTab?.[day];
      graphData[day] = answer?.graphData?.[day];
    }
    this.selectRun(monitoringTab[day]?.lastTimeStampWithData);
    if (!this.myGraph) this.createGraph();
    return this.runs().length > 0;
  }

  getCurrentDay(): number {
    return this.data?.currentDayTimeStamp ?? this.lastDay;
  }

  getCurrentDayFormatted(): string {
    return new Date(this.getCurrentDay() * 1000).toLocaleDateString(localization.lang, { dateStyle: 'full' });
  }

  createGraph(): void {
    // The place in the legend picks the colour: 0 is a finished run, 1 a running one, in the order
    // of the palette.
    const swatch = (label: Html, index: number) =>
      html`<span
        ><i style="background: ${colorOf(this.data?.globalData?.palette?.[index])}"></i>${label}</span
      >`;
    const card = createNode(
      html`<div class="classic-card indexation_runs">
        <header></header>
        <div class="graphToday"><div id="${GRAPH}"></div></div>
        <p class="legend">
          ${[htmlLabel('indexation_legend_finish'), htmlLabel('indexation_legend_running')].map(swatch)}
        </p>
      </div>`,
    );
    card.firstElementChild!.append(
      addButton({ label: T('monitoring_previous_day'), onclick: () => this.previous() }).node,
      this.dayText,
      addButton({ label: T('monitoring_next_day'), onclick: () => this.next() }).node,
    );
    // The card must be in the page before the chart is made, as the chart gets its anchor as a
    // selector. It stands outside the table's node, so the day buttons stay in reach while a day
    // loads.
    this.dataTableNode.before(card);
    const size = { width: '100%', height: '260px' };
    this.myGraph = new Chart({
      anchor: `#${GRAPH}`,
      graphId: GRAPH,
      graphType: 'LogMSColumn2D',
      data: this.chartData(),
      ...size,
    });
    this.owner.onEnd(() => this.myGraph?.clean());
  }

  updateGraph(): void {
    this.dayText.textContent = this.getCurrentDayFormatted();
    this.myGraph?.setData(this.chartData());
    this.myGraph?.render();
  }

  updateDataTable(): void {
    const run = this.runs()[this.currentTimeStamps];
    this.setLoadingTableVisible(false);
    this.updateCaption();
    this.headerTable.hidden = this.table.node.hidden = !run;
    // Empties the table and returns to the first page, so that a run without rows doesn't leave
    // those of the run before it on show.
    Object.assign(this, { raws: [], recordSet: [], nbRows: 0, page: 0 });
    this.updateTableData();
    // It has to be the inherited addData(): the one of this class expects the runs of a day, not
    // the rows of a run.
    if (run?.raws?.length) super.addData(run);
  }

  updateCaption(): void {
    const runs = this.runs().map(({ globalData }) => globalData);
    const run = runs[this.currentTimeStamps];
    showFragment(this.title, run ? htmlLabel('summary_caption_title', timeOf(run.timeStarted)) : html``);
    this.setCaption(run ? captionOf(run) : htmlLabel('no_data'));
    this.title.hidden = this.runList.hidden = !run;
    this.runList.replaceChildren(
      ...runs.map((one) => new Option(timeOf(one.timeStarted), String(one.timeStamp))),
    );
    // Set after the options, since replacing them resets the choice. On a day without runs the
    // index is -1, which chooses none.
    this.runList.selectedIndex = this.currentTimeStamps;
  }

  setCaption(markup: Html): void {
    showFragment(this.caption, markup);
  }

  setLoadingTableVisible(visible: boolean): void {
    this.loadingMessage.hidden = !visible;
    this.dataTableNode.hidden = visible;
  }

  next(): void {
    if (this.getCurrentDay() >= this.lastDay) showInformDialog(htmlLabel('first_day_reached'));
    else this.setToDay(shiftDay(this.getCurrentDay(), 1));
  }

  previous(): void {
    this.setToDay(shiftDay(this.getCurrentDay(), -1));
  }

  /** A day is asked for once. Of several quick moves, the last one shows. */
  setToDay(keyDay = this.getCurrentDay()): void {
    if (!this.data) return;
    // The day moves before its runs are there, so two quick calls of previous() go two days back,
    // and the answer is filed under the right key.
    this.data.currentDayTimeStamp = keyDay;
    this.dayText.textContent = this.getCurrentDayFormatted();
    const show = () => {
      this.updateGraph();
      this.updateDataTable();
    };
    if (this.runs().length > 0) {
      // Ends a load that still runs for a day since left, which would otherwise draw over this
      // one.
      renewOwner(this.loadingMessage);
      // Without a time stamp this takes the day's last run, whereas addData() prefers the one that
      // the answer names.
      this.selectRun();
      return show();
    }
    this.setLoadingTableVisible(true);
    void loadInto(this.loadingMessage, async ({ signal }) => {
      const fields = { section: 'monitoring', ...this.section.getScope(), seekPreviousDay: keyDay } as const;
      this.addData((await ask('sources.sub_indexation_time', fields, { signal })).YUIParam.data);
      show();
    });
  }

  /** Shows another run of the day; without a time stamp, the last one. */
  setToTimeStamp(timeStamp?: number | string): void {
    if (this.runs().length === 0) return;
    this.selectRun(timeStamp);
    this.updateDataTable();
  }

  private init({ globalData, monitoringTab = {}, currentDayTimeStamp }: RunsData): KeptRuns {
    // Keys that are whole numbers are listed in ascending order, so the last one is the latest
    // day. With neither a day nor keys, the present moment serves.
    this.lastDay = Number(
      currentDayTimeStamp ?? Object.keys(monitoringTab).at(-1) ?? Math.floor(Date.now() / 1000),
    );
    return { globalData, monitoringTab: {}, graphData: {}, currentDayTimeStamp: this.lastDay };
  }

  private runs(): Run[] {
    return this.data?.monitoringTab[this.getCurrentDay()]?.data ?? [];
  }

  private chartData(): string {
    return (this.runs().length > 0 && this.data?.graphData[this.getCurrentDay()]?.dataForDay) || '';
  }

  private selectRun(timeStamp?: number | string): void {
    const runs = this.runs();
    // Compared as strings, because the list hands over a string where the data may hold a number.
    // No match, as with undefined, gives the last run, and -1 when there are no runs.
    const found = runs.findIndex(({ globalData }) => String(globalData.timeStamp) === String(timeStamp));
    this.currentTimeStamps = found < 0 ? runs.length - 1 : found;
  }
}
