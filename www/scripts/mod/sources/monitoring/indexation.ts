/*
 * Shows how far sources have been indexed, as a table with states, trends and figures. The same
 * class serves two views: with a current source in its section it lists that source's domains,
 * otherwise the sources of a server. The section is also the shared state from which requests,
 * titles, menus and graphs take the server and the filter. Without a section the table sits in a
 * widget, gets its rows from outside and offers no actions. Each answer also carries the dates,
 * which are written into the column headings and the section's title once the table exists.
 */
import { addButton } from '@classic/shell/builders/button';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { one, type NodeOrSelector } from '@classic/shell/nodes';
import { isOn, settings } from '@classic/shell/settings';
import type { Cell, Column } from '@classic/widget/data-table/columns';
import type { Look } from '@classic/widget/data-table/data-table';
import { formatDPU } from '@classic/widget/data-table/formatters';
import { html } from '@/lib/html';
import { showStats } from '@classic/mod/sources/actions';
import {
  DELETED_MODE,
  ERROR_CODE,
  formatMode,
  formatNbocs,
  formatSourceName,
  formatStatus,
  formatTrend,
  WARNING_CODE,
  writeMessage,
} from './cells';
import { showSourceIncident } from './incident-dialog';
import { MONITORING, pathOf, type IndexationData, type IndexationRow } from './protocol';
import type SectionSourceMonitoring from './section';
import { menuItem, SourceTable } from './source-table';

type Columns = Column<IndexationRow>[];

/**
 * Common shape of the numeric columns: aligned right, and largest first when one sorts by them.
 */
const figure = (key: keyof IndexationRow, label: string, formatter = formatNbocs): Column<IndexationRow> => ({
  key,
  label,
  formatter,
  sortable: true,
  defaultOrder: 'desc',
  className: 'align-right',
});

/** The sources of a server, or the domains of a source, with their states and what was read from them. */
export class MonitoringIndexation extends SourceTable<IndexationRow> {
  /**
   * These statics give access to the shared constants and formatters through the class, for code
   * that doesn't import the cells.
   */
  static readonly modeSourceDeleted = DELETED_MODE;
  static readonly errorCode = ERROR_CODE;
  static readonly warningCode = WARNING_CODE;
  static readonly formatStatus = formatStatus;
  static readonly formatTrend = formatTrend;
  static readonly formatMode = formatMode;
  static readonly formatNbocs = formatNbocs;

  /**
   * The empty src_mode is only a default. It stands before the spread, so a mode in the data
   * overrides it, deleted included. No offers are passed, so the cell has neither menu nor domain
   * link.
   */
  static readonly formatName = ({ value, data }: { value?: unknown; data: object }) =>
    formatSourceName({ value, data: { src_mode: '', ...data } });

  /** For the script of the server's widget. */
  static monitoringInSpaceModule(data: IndexationData, serverIsCairnel: boolean, anchorId: string): void {
    // JSON.stringify puts the id in quotes and escapes it, so an id with digits in front or with
    // special characters still makes a valid selector.
    const box = `[item_id=${JSON.stringify(String(anchorId))}]`;
    const place = one(`${box} .MySpaceBox_content`) ?? one(`[id=${JSON.stringify(`${anchorId}_content`)}]`);
    if (!place) return console.warn('Missing monitoring view ??');
    // The false section means that this table sends no request of its own; its rows are the data
    // passed in.
    const table = new MonitoringIndexation(anchorId, false, serverIsCairnel);
    const block = createNode(html`<div id="datatable_${anchorId}"></div>`);
    place.classList.add('monitoringview');
    showFragment(place, block, 'append');
    // The table has to be rendered before it gets its rows, and the dates come last because they
    // change headings that must exist by then.
    table.render(block).showMessage(waitingMessage());
    table.addData(data);
    table.getLastDate(data);
  }

  lastDate: string | false = false;
  dateMonthStat?: string;

  constructor(
    id: string,
    section: SectionSourceMonitoring | false,
    serverIsCairnel = false,
    advanced = false,
    look?: Look,
  ) {
    // Domains are sorted by the total, because their view has no indx_day column; sources are
    // sorted by the last day.
    super(id, {
      section,
      look,
      saas: serverIsCairnel,
      advanced,
      sortData: section && section.currentSource ? 'indx' : 'indx_day',
      sortAsc: false,
      usePaginator: true,
      addSearch: ['src_name', 'key'],
    });
  }

  isDomainMonitoring(): boolean {
    // Read from the section at each call and not kept, so the answer follows the section's current
    // source.
    return Boolean(this.cfg.section && this.cfg.section.currentSource);
  }

  getColumnsDef(): Columns {
    const ofSources = () => [
      ...this.getIndicatorsColumns(),
      ...this.getTodayColumns(),
      ...this.getMonthHistoryColumns(),
    ];
    // The domain view leaves out indicators, last day and month, and keeps just the name and the
    // history.
    return [
      ...this.getSourcesColumns(),
      ...(this.isDomainMonitoring() ? [] : ofSources()),
      ...this.getHistoryColumns(),
    ];
  }

  getSourcesColumns(): Columns {
    const isDomains = this.isDomainMonitoring();
    const name = {
      key: 'src_name',
      label: isDomains ? T('sources_domain_name') : T('src_name'),
      sortable: true,
      resizable: true,
      formatter: (cell: Cell<IndexationRow>) => this.nameCell(cell),
    };
    const mode = { key: 'src_mode', label: T('monitoring_mode'), sortable: true, formatter: formatMode };
    return [{ label: T('src_dom'), children: isDomains ? [name] : [name, mode] }];
  }

  getIndicatorsColumns(): Columns {
    const { saas, advanced } = this.cfg;
    const status = { key: 'status', label: T('source_status'), sortable: true, formatter: formatStatus };
    const trend = {
      key: 'trend',
      label: advanced ? T('trend_short') : T('trend'),
      sortable: true,
      formatter: formatTrend,
    };
    // The sources that fail are what one sorts by state for.
    const children: Columns = [{ ...status, defaultOrder: 'desc' }, ...(saas ? [] : [trend])];
    // A saas server has no trend column, so its group holds the state alone.
    return [{ label: T('indicators'), children }];
  }

  getTodayColumns(): Columns {
    const documents = figure('indx_day', this.cfg.advanced ? T('indx') : T('indx_day'));
    // The key is what showLastDate uses to replace 'yesterday' by the real date, so the two must
    // match.
    return [
      { key: 'allDayColumn', label: T('yesterday'), children: [documents, ...this.cost('consumptionDPU')] },
    ];
  }

  getMonthHistoryColumns(): Columns {
    const children = this.cost('consumptionDPUMonth');
    // Consumption is all that this group can hold. Without it the group is dropped, so that no
    // empty heading remains.
    return children.length > 0
      ? [{ key: 'historymonth', label: htmlLabel('month_stats', ''), children }]
      : [];
  }

  getHistoryColumns(): Columns {
    const children = [
      figure('indx', this.cfg.advanced ? T('indx') : T('indx_total')),
      figure('fail', T('err')),
      figure('work', T('work')),
      ...this.cost('consumptionDPUBegin'),
    ];
    return [{ label: T('history'), children }];
  }

  addEventListener(): void {
    super.addEventListener();
    const { section } = this.cfg;
    // The domain link exists only in cells that were offered it. A press hands the row's key and
    // name to the section, which then shows the domains of that source.
    if (section) this.onPress('.nbdom_link', (row) => section.showDomainsOf(row.key, row.src_name));
  }

  render(anchor: NodeOrSelector) {
    const table = super.render(anchor);
    const { section } = this.cfg;
    if (section && this.isDomainMonitoring()) {
      // The value false stands for no source and leads back from the domains to the list of
      // sources.
      const onclick = () => section.showDomainsOf(false);
      const back = addButton({ label: T('monitoring_all_sources'), cssClasses: ['returnAction'], onclick });
      this.headerTable.prepend(back.node);
    }
    return table;
  }

  /** Asks for the rows of its section's server. */
  getData(): Promise<void> {
    const { section } = this.cfg;
    // In a widget there is nothing to ask for, and callers still get a promise they can wait for.
    if (!section) return Promise.resolve();
    const params = {
      ...MONITORING,
      current_path: pathOf('sub_indexmonitoring'),
      action: 'sub_indexmonitoring',
      reset: section.reset,
      test: section.filter_activity_sources,
      currentSource: section.currentSource,
      db: section.selserver,
      datamonitoring: true,
    };
    // The dates come with the rows, so the headings are updated from the same answer.
    return this.askOnce(params, { callback: (data) => this.getLastDate(data) });
  }

  getLastDate(data?: Pick<IndexationData, 'globalData'>): void {
    // An answer without a date resets this to false, and showLastDate then leaves the day's
    // heading and the title as they are.
    this.lastDate = data?.globalData?.date ?? false;
    this.dateMonthStat = data?.globalData?.dateMonthStat;
    this.showLastDate();
  }

  showLastDate(): void {
    const { lastDate, dateMonthStat } = this;
    const { section } = this.cfg;
    // Done before the test of lastDate, because the month's heading doesn't depend on it.
    if (dateMonthStat) this.modifyColumn('historymonth', { label: htmlLabel('month_stats', dateMonthStat) });
    if (!lastDate) return;
    this.modifyColumn('allDayColumn', { label: htmlLabel('last_indexation_stats', lastDate) });
    // The headings above change in a widget too, but only a section has a title to set.
    if (!section) return;
    const title = this.isDomainMonitoring()
      ? htmlLabel('sources_domain_monitoring', section.currentSourceName || '')
      : htmlLabel('sources_section_monitoring');
    section.setHeaderTitle(html`${title}&nbsp;${T('from').toLowerCase()}&nbsp;${lastDate}`);
  }

  showToDayGraph(idElement: string): void {
    this.showGraph(true, idElement);
  }

  showDomains(idElement: string): void {
    this.showGraph(false, idElement);
  }

  protected actionsOf(row: IndexationRow) {
    const mayEdit = this.mayEdit(row);
    // An action that the row doesn't get leaves false in its place in the list.
    return [
      mayEdit && menuItem(T('source_edit'), () => this.edit(row), true),
      menuItem(T('monitoring_graph_today'), () => this.showToDayGraph(row.key)),
      menuItem(T('monitoring_graph_evolution'), () => this.showDomains(row.key)),
      !this.isDomainMonitoring() &&
        menuItem(T('report_incident'), () => showSourceIncident(row.key, 0, this.cfg.section || undefined)),
    ];
  }

  protected edit({ sourceid }: IndexationRow): void {
    const { section } = this.cfg;
    if (section && sourceid) section.editSource(sourceid, section.selserver);
  }

  private mayEdit({ sourceid }: IndexationRow): boolean {
    const { section, saas } = this.cfg;
    return Boolean(section && section._edit && (sourceid || saas));
  }

  private cost(key: keyof IndexationRow): Columns {
    // Consumption shows for saas servers, or if the setting asks for it, but not for single
    // domains. The three column groups that spread this result then simply get nothing.
    const isShown = (this.cfg.saas || isOn(settings.showDPU)) && !this.isDomainMonitoring();
    return isShown ? [figure(key, T('consumption_dpu'), formatDPU)] : [];
  }

  /** The advanced mode writes out what is otherwise the hint of the state. */
  private nameCell(cell: Cell<IndexationRow>) {
    const { section, saas, advanced } = this.cfg;
    const ofSources = Boolean(section) && !this.isDomainMonitoring();
    // Domains of a source get a menu only on a saas server, and no link to further domains.
    // Sources in a section get both.
    const offers = {
      edit: this.mayEdit(cell.data),
      menu: ofSources || Boolean(section && saas),
      domains: ofSources,
    };
    // Outside the advanced mode the list is empty, as formatStatus already puts these messages
    // into the tooltip.
    const messages = advanced ? cell.data.messages : [];
    return html`${formatSourceName(cell, offers)}${messages?.map(
      (message) => html`<small class="monitoring-message">${writeMessage(message)}</small>`,
    )}`;
  }

  private showGraph(today: boolean, key: string): void {
    const { section } = this.cfg;
    if (!section) return;
    const { currentSource, selserver, filter_activity_sources: filter } = section;
    // In the source view a row's key is the source: key 'a' asks for source 'a' and no domain. In
    // the domain view of 'a' the key is a domain, so key 'd' asks for source 'a' with domain 'd'.
    showStats(today, currentSource || key, currentSource ? key : false, selserver, filter === 'test');
  }
}
