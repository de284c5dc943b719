/*
 * Defines the two tables of the monitoring section, with their figures grouped by period. The
 * abstract class builds the column groups from the mode and the cost setting, loads the rows, and
 * puts the dates that come with them into the headings. Its two subclasses supply the request, the
 * name column and the reaction to a pressed name. A subject passes its id back to the section,
 * which draws the scenarios; a scenario leads on to the module where it is edited.
 */
import { Qiv } from '@classic/page/controller';
import { htmlLabel, localization, T } from '@classic/shell/labels';
import type { Markup } from '@classic/shell/markup/fragments';
import { setCurrentModule } from '@classic/page/registry';
import type { Cell, Column } from '@classic/widget/data-table/columns';
import { DataTable, type TableData } from '@classic/widget/data-table/data-table';
import { html, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { formatNumber } from '@/lib/numbers';
import type { CollMonitoring } from './monitoring';

/**
 * These are the endings of the row's keys: nbDocs and Epoch make nbDocsEpoch. getDatePeriodColumns
 * puts its column keys together the same way, so the two have to agree.
 */
type Period = 'Yesterday' | 'LastMonth' | 'Epoch';

/** A subject or a scenario. */
export type CollRow = {
  idColl: Id;
  coll: string;
  /** 0 is paused; below that it is deleted. */
  active: number | string;
  /**
   * This and the subscriber are shown in the table of subjects alone.
   */
  nbScenarios?: number;
  subscriber?: string;
  /** In milliseconds, as is the duration. */
  startTimeYesterday?: number | string;
  durationYesterday?: number | string;
} & Partial<Record<`${'nbExec' | 'docsToProcess' | 'nbDocs' | 'DPU'}${Period}`, number>>;

interface TableOptions {
  tableKey: string;
  advanced: boolean;
}

/**
 * The flag may come as a number or as text, so it is converted first: -1 and "-1" both count as
 * deleted, 0 doesn't.
 */
const isDeleted = ({ active }: CollRow) => Number(active) < 0;
const deletedMark = (row: CollRow) => isDeleted(row) && htmlLabel('coll_monitoring_name_deleted');

/**
 * The own settings are spread last and so win over the defaults.
 */
const column = (key: string, label: Markup, own?: Column<CollRow>): Column<CollRow> => ({
  key,
  label,
  width: '100px',
  sortable: true,
  resizable: true,
  className: 'align-left',
  ...own,
});

/**
 * A column of numbers: its settings replace the defaults of column, and own replaces them in turn.
 * The number of scenarios is thus 100px wide instead of 50px.
 */
const figure = (key: string, label: Markup, own?: Column<CollRow>) =>
  column(key, label, {
    width: '50px',
    className: 'align-right',
    defaultOrder: 'desc',
    // A missing or unreadable figure counts as zero: Number(undefined) is NaN, and NaN || 0 gives
    // 0.
    formatter: ({ value }) => formatNumber(Number(value) || 0, localization.lang),
    ...own,
  });

/** What the tables of subjects and of scenarios share: the periods, and the loading. */
export abstract class CollMonitoringDatatable<Options extends TableOptions = TableOptions> extends DataTable<
  CollRow,
  Options
> {
  /**
   * Goes to the server with each loading. A subclass sets it after the constructor here has run,
   * so it can't be read in that constructor.
   */
  abstract readonly action: string;
  dateYesterday?: string;
  dateLastMonth?: string;

  constructor(cfg: Options) {
    super(cfg.tableKey, cfg);
  }

  get advanced(): boolean {
    return Boolean(this.cfg.advanced);
  }

  /**
   * The name and yesterday are always there. In simple mode last month appears only if costs are
   * shown, because the cost is then its single column; the whole history needs advanced mode.
   */
  getColumnsDef(): Column<CollRow>[] {
    return [
      this.getCollColumns(),
      this.getDatePeriodColumns('Yesterday', T('last_coll_stats')),
      (this.advanced || Qiv.showDPU()) && this.getDatePeriodColumns('LastMonth', T('last_month_coll_stats')),
      this.advanced && this.getDatePeriodColumns('Epoch', T('history')),
    ].filter((group) => group !== false);
  }

  /**
   * Builds one group, in which a column that doesn't apply is false and is dropped at the end. In
   * simple mode with costs, Yesterday keeps nbDocsYesterday and DPUYesterday, and LastMonth keeps
   * DPULastMonth. getDates later finds the groups by the keys made here, such as columnYesterday.
   */
  getDatePeriodColumns(suffix: Period, label: Markup): Column<CollRow> {
    const { advanced } = this;
    const isYesterday = suffix === 'Yesterday';
    // These replace the settings of figure. The formatter needs the start as well as the duration,
    // so it works on the whole row, and it is bound because it reaches formatDate through this.
    const duration = {
      width: '150px',
      sortable: false,
      resizable: false,
      formatter: this.formatDuration.bind(this),
    };
    const children = [
      advanced && isYesterday && figure(`duration${suffix}`, T('coll_monitoring_duration'), duration),
      advanced && this.countsRuns() && figure(`nbExec${suffix}`, T('coll_monitoring_nbExec')),
      advanced && figure(`docsToProcess${suffix}`, T('coll_monitoring_docsToProcess')),
      (advanced || isYesterday) && figure(`nbDocs${suffix}`, T('coll_monitoring_nbDocs')),
      Qiv.showDPU() && figure(`DPU${suffix}`, T('coll_monitoring_dpu'), { formatter: DataTable.formatDPU }),
    ];
    return { key: `column${suffix}`, label, children: children.filter((child) => child !== false) };
  }

  addEventListener(): void {
    super.addEventListener();
    // Finds the row from the pressed name and leaves the reaction to the subclass. If no row
    // belongs to the name, nothing opens.
    const onClick = (event: Event, name: HTMLElement) => {
      event.preventDefault();
      event.stopPropagation();
      const row = this.getRowDataFromCell(name);
      if (row) this.open(row.get('idColl'), row.get('coll'));
    };
    this.table.delegate('click', onClick, '.menu_source_name');
  }

  /**
   * The subclass adds its own fields last, so they would win over a common one of the same name.
   * The callback receives the answer, from which the headings get their dates.
   */
  getData(): Promise<void> {
    const fields = { mod: 'coll', section: 'monitoring', action: this.action, ...this.ownFields() };
    return super.getData('ajax.php', fields, { callback: (data) => this.getDates(data) });
  }

  /**
   * A date that is missing, empty or not text leaves the general heading as it was.
   */
  getDates(data?: TableData<CollRow>): void {
    const { dateYesterday: day, dateLastMonth: month } = data?.globalData ?? {};
    if (day && typeof day === 'string') {
      this.dateYesterday = day;
      this.modifyColumn('columnYesterday', { label: htmlLabel('last_coll_stats_date', day) });
    }
    if (month && typeof month === 'string') {
      this.dateLastMonth = month;
      this.modifyColumn('columnLastMonth', { label: htmlLabel('last_month_coll_stats_date', month) });
    }
  }

  /**
   * Works out the end from the start and the duration, both in milliseconds: 10:00:00 and 90500
   * give 10:01:30 and 90.5 seconds. Either may come as text.
   */
  formatDuration({ data }: Pick<Cell<CollRow>, 'data'>): Html {
    const [start, duration] = [
      Math.trunc(Number(data.startTimeYesterday)),
      Math.trunc(Number(data.durationYesterday)),
    ];
    // A start that is absent, zero or unreadable means there was no run to tell of. A duration of
    // 0 is let through, and then start and end are the same.
    if (!start || Number.isNaN(duration)) return html`<span class="cell_col_duration">–</span>`;
    // The language decides the decimal sign, and thousands stay ungrouped: 1234500 ms reads 1234.5
    // in English.
    const seconds = (duration / 1000).toLocaleString(localization.lang, { useGrouping: false });
    const text = htmlLabel(
      'coll_monitoring_seconds',
      this.formatDate(start),
      this.formatDate(start + duration),
      seconds,
    );
    return html`<span class="cell_col_duration">${text}</span>`;
  }

  /** The time of day. */
  formatDate(given: number | Pick<Cell, 'value'>): string {
    // The text begins with the local time as HH:MM:SS, which is eight characters; the time zone
    // after it is cut off.
    return new Date(typeof given === 'number' ? given : Number(given.value)).toTimeString().slice(0, 8);
  }

  /**
   * Deleted is tested first, since the second test only tells values above zero from the rest: -1
   * is deleted, 1 active, 0 paused. An unreadable value also ends up as paused.
   */
  formatStatus({ data }: Pick<Cell<CollRow>, 'data'>): Html {
    if (isDeleted(data))
      return html`<span class="classic-status classic-status--bad">${T('coll_status_deleted')}</span>`;
    return Number(data.active) > 0
      ? html`<span class="classic-status classic-status--good">${T('coll_status_active')}</span>`
      : html`<span class="classic-status">${T('coll_status_paused')}</span>`;
  }

  abstract getCollColumns(): Column<CollRow>;

  abstract formatName(cell: Cell<CollRow>): Html;

  /**
   * Tells whether advanced mode has the nbExec columns.
   */
  protected abstract countsRuns(): boolean;

  /**
   * What getData sends besides the common fields, to say whose figures are wanted.
   */
  protected abstract ownFields(): Record<string, Id>;

  /** A name was pressed. */
  protected abstract open(id: Id, name: string): void;

  /** The name and the status, with a table's own columns between them. */
  protected nameGroup(label: Markup, ...own: (Column<CollRow> | false)[]): Column<CollRow> {
    const children = [
      column('coll', T('name'), {
        className: 'align-left cell_col_src_name',
        // The arrow function keeps this, so the formatName of the subclass runs on its own table.
        formatter: (cell) => this.formatName(cell),
      }),
      ...own,
      this.advanced &&
        column('active', T('coll_monitoring_status'), { formatter: (cell) => this.formatStatus(cell) }),
    ];
    return { label, children: children.filter((child) => child !== false) };
  }
}

export class CollMonitoringSubject extends CollMonitoringDatatable<
  TableOptions & { section: CollMonitoring }
> {
  readonly action = 'get_monitoring_subject_data';

  getCollColumns(): Column<CollRow> {
    return this.nameGroup(
      T('subjects'),
      figure('nbScenarios', T('coll_monitoring_nbScenarios'), { width: '100px' }),
      this.advanced && column('subscriber', T('coll_monitoring_suscriber')),
    );
  }

  /** A deleted subject still has its scenarios' figures. */
  formatName(cell: Cell<CollRow>): Html {
    const { data } = cell;
    // The look is changed on the cell itself, apart from the returned content. The name stays a
    // button, so the scenarios can still be opened.
    if (isDeleted(data)) cell.className += ' menu_source_name_inactive';
    return html`${deletedMark(data)}<button type="button" class="clickable menu_source_name">
        ${data.coll}
      </button>`;
  }

  protected countsRuns(): boolean {
    return false;
  }

  protected ownFields() {
    return { current_path: JSON.stringify({ mod: 'coll', section: 'monitoring' }) };
  }

  protected open(id: Id, name: string): void {
    this.cfg.section?.drawScenarioDatatable(id, name);
  }
}

export class CollMonitoringScenario extends CollMonitoringDatatable<
  TableOptions & { subjectID: Id; subjectName: string }
> {
  readonly action = 'get_monitoring_scenario_data';

  getCollColumns(): Column<CollRow> {
    return this.nameGroup(T('scenarios'));
  }

  formatName({ data }: Cell<CollRow>): Html {
    // The shared formatter is given a deleted flag, so the row's active number is translated into
    // one here.
    return DataTable.formatName({ value: data.coll, data: { deleted: isDeleted(data) } });
  }

  editScenario(id: Id): void {
    setCurrentModule({ mod: 'coll', section: 'navigate', ACTION_ID: 'SCENARIO_EDIT', OBJECT_ID: String(id) });
  }

  protected countsRuns(): boolean {
    return true;
  }

  protected ownFields() {
    return { subject: this.cfg.subjectID ?? '' };
  }

  /**
   * The name that comes along is of no use here, since the editor is found by the id alone.
   */
  protected open(id: Id): void {
    this.editScenario(id);
  }
}
