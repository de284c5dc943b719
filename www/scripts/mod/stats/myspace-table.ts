import { T } from '@classic/shell/labels';
import { formatDate } from '@classic/shell/tools';
import type { Column } from '@classic/widget/data-table/columns';
import { DataTable, type TableData } from '@classic/widget/data-table/data-table';

type TopicUsage = {
  /** Of its last change, in seconds since 1970. */
  date: number;
  name: string;
  owner: string;
  widgets: number;
  followers: number;
};

/** How the topics are used, the latest changed first. */
export class StatsMyspace extends DataTable<TopicUsage> {
  constructor(key: string) {
    super(key, { sortData: 'date', sortAsc: false });
  }

  getColumnsDef(): Column<TopicUsage>[] {
    const figures = { sortable: true, className: 'align-right', defaultOrder: 'desc' } as const;
    return [
      {
        key: 'date',
        label: T('stats_myspace_date'),
        sortable: true,
        defaultOrder: 'desc',
        formatter: ({ data }) => this.formatRow(data).date,
      },
      { key: 'name', label: T('stats_myspace_topic'), sortable: true },
      { key: 'owner', label: T('stats_myspace_owner'), sortable: true },
      { key: 'widgets', label: T('stats_myspace_widgets'), ...figures },
      { key: 'followers', label: T('stats_myspace_followers'), ...figures },
    ];
  }

  formatRow(row: TopicUsage): Record<keyof TopicUsage, string | number> {
    return { ...row, date: formatDate(row.date) };
  }

  /** This answer is the bare list of rows. */
  addData(data?: TableData<TopicUsage> | TopicUsage[] | null): boolean {
    return super.addData(Array.isArray(data) ? { raws: data } : data);
  }

  /** It knows its own address; `callback` runs once the rows show. */
  getData(callback?: string | (() => void)): Promise<void> {
    const fields = { mod: 'stats', action: 'getmyspacestats', section: 'activity' };
    return super.getData('ajax.php', fields, typeof callback === 'function' ? { callback } : {});
  }
}
