/* The short rankings of the summary. */
import { localization, T } from '@classic/shell/labels';
import type { Column } from '@classic/widget/data-table/columns';
import { DataTable, type TableData } from '@classic/widget/data-table/data-table';
import { formatDPU, formatTime } from '@classic/widget/data-table/formatters';
import { formatNbocs, formatPlainName } from './cells';
import { MonitoringIndexation } from './indexation';
import type { MonitoringSummary } from './summary';

/**
 * A function, so each table gets a column object of its own.
 */
const name = (): Column => ({
  key: 'name',
  label: T('src_name'),
  className: 'align-left',
  formatter: formatPlainName,
});

/**
 * A narrow column of numbers on the right; its key must match the field in the rows.
 */
const figure = (key: string, label: string, formatter: Column['formatter']): Column => ({
  key,
  label,
  formatter,
  width: '140px',
  className: 'align-right',
});

export class MonitoringConsumption extends DataTable {
  /** Who sees no costs gets the number of documents, if the platform sends it. */
  constructor(key: string, summary: MonitoringSummary, data?: TableData) {
    const amount = summary.showsCosts()
      ? figure('consumptionDPU', T('consumption_dpu'), formatDPU)
      : figure('indx_day', T('indx_day'), formatNbocs);
    // One row with the field is enough, and 0 counts as sent. With rows of { indx_day: 0 } the
    // column shows; with no data, or the field in no row, the names stand alone.
    const isShown = summary.showsCosts() || data?.raws?.some((row) => row.indx_day !== undefined);
    super(key, { sortData: amount.key, columns: [name(), ...(isShown ? [amount] : [])] });
  }
}

export class MonitoringTimeLength extends DataTable {
  constructor(key: string) {
    // The overrides must follow the spread: these rows carry the name under src_name, and the
    // formatter is the one of the indexation table instead of the plain one.
    const source = {
      ...name(),
      key: 'src_name',
      resizable: true,
      formatter: MonitoringIndexation.formatName,
    };
    super(key, {
      sortData: 'index_time',
      columns: [source, figure('index_time', T('index_time'), formatTime)],
    });
  }
}

export class MonitoringQueries extends DataTable {
  constructor(key: string) {
    super(key, {
      sortData: 'nb_queries',
      columns: [name(), figure('nb_queries', T('source_nb_queries'), formatNbocs)],
    });
  }
}

/**
 * Also serves as the fallback for ranking types without a class of their own.
 */
export class MonitoringSlowest extends DataTable {
  /**
   * Zero, null and anything that isn't a number give the text for no documents. Otherwise one
   * decimal is kept at most: 12.34 becomes "12.3 docs/s" in English, and 12 stays "12 docs/s".
   */
  static readonly formatTimePerDocs = ({ value }: { value?: unknown }) =>
    Number(value)
      ? `${Number(value).toLocaleString(localization.lang, { maximumFractionDigits: 1 })} docs/s`
      : T('no_document');

  constructor(key: string) {
    super(key, {
      sortData: 'slowest',
      columns: [name(), figure('slowest', T('indexation_length_per_page'), formatTime)],
    });
  }
}
