/*
 * Lists the reported incidents in a table and opens the dialog of one when its name is clicked.
 * The rows come from a single request, sorted by their last date in descending order. The section
 * is handed on to the dialog, which uses it after a note to refresh this list or to find the
 * server. Row looks and the test for closed incidents are shared with the dialog, so both judge a
 * state alike.
 */
import { T } from '@classic/shell/labels';
import { isOn } from '@classic/shell/settings';
import type { Column, Row } from '@classic/widget/data-table/columns';
import { DataTable } from '@classic/widget/data-table/data-table';
import { formatDate, formatName } from '@classic/widget/data-table/formatters';
import { html } from '@/lib/html';
import { addNote, isClosed, markRow, showSourceIncident } from './incident-dialog';
import { MONITORING, pathOf, type IncidentRow } from './protocol';
import type SectionSourceMonitoring from './section';

/** The problems that were reported on sources, the one that moved last first. */
export class MonitoringIncidents extends DataTable<IncidentRow> {
  /**
   * The dialog's two functions are also reachable through the class, for code that holds only the
   * table.
   */
  static readonly showSourceIncident = showSourceIncident;
  static readonly addNote = addNote;

  static readonly formatName = (cell: { value?: unknown; data: Row }) =>
    html`<div class="cell_col_src_name">${formatName(cell)}</div>`;

  /**
   * Closed goes before support: a support incident with state 80 looks resolved and has no support
   * badge.
   */
  static readonly formatRow = ({ cell, data }: { cell: HTMLElement; data: IncidentRow }) =>
    markRow(cell, data.lastAuthor, isClosed(data.status_num) ? 'resolved' : isOn(data.support) && 'support');

  constructor(
    id: string,
    private readonly section: SectionSourceMonitoring,
  ) {
    super(id, { sortData: 'lastDate', sortAsc: false });
  }

  getColumnsDef(): Column<IncidentRow>[] {
    const columns: Column<IncidentRow>[] = [
      { key: 'idReport', label: T('report_id'), width: '50px' },
      { key: 'label', label: T('src_name'), formatter: MonitoringIncidents.formatName },
      { key: 'status', label: T('source_status') },
      { key: 'lastDate', label: T('report_last_date'), defaultOrder: 'desc', formatter: formatDate },
      { key: 'lastAuthor', label: T('report_last_author'), nodeFormatter: MonitoringIncidents.formatRow },
    ];
    // Sorting and resizing are set here for all columns at once, after the spread, so a column
    // can't switch them off in its own definition.
    return columns.map((column) => ({ ...column, sortable: true, resizable: true }));
  }

  addEventListener(): void {
    super.addEventListener();
    const open = (_event: Event, name: HTMLElement) => {
      // The row is looked up at the click and not bound beforehand, so the handler reads the data
      // that the table holds then.
      const row = this.getRowDataFromCell(name)!;
      showSourceIncident(row.get('sourceKey'), row.get('idReport'), this.section);
    };
    // One delegated listener on the table also serves rows that are drawn after this call.
    this.table.delegate('click', open, '.menu_source_name');
  }

  getData(): Promise<void> {
    // The base method does the loading; this one only fixes the address and the fields, so callers
    // pass nothing.
    return super.getData('ajax.php', {
      ...MONITORING,
      current_path: pathOf('sub_getincidents'),
      action: 'getincidents',
    });
  }
}
