/*
 * Lists the sources that run at search time, busiest first, and lets the user edit or delete one.
 * The constructor fixes sorting, paging and search. getData sends its request through askOnce of
 * the base class, and getColumnsDef shapes the rows that come back. The base class handles clicks
 * and calls back into edit and actionsOf, which lean on the section for rights, forms and
 * redrawing.
 */
import { T } from '@classic/shell/labels';
import type { Column } from '@classic/widget/data-table/columns';
import { deleteSource } from '@classic/mod/sources/actions';
import { formatMode, formatNbocs, formatSourceName, type Offers } from './cells';
import { MONITORING, pathOf, type ScriptRow } from './protocol';
import type SectionSourceMonitoring from './section';
import { menuItem, SourceTable } from './source-table';

/** The sources that are asked when somebody searches: how often, and how well they answer. */
export class ScriptsMonitoring extends SourceTable<ScriptRow> {
  /**
   * Rows without a mode get an empty one; the row is spread last, so its own src_mode wins.
   */
  static readonly formatName = ({ value, data }: { value?: unknown; data: object }, offers?: Offers) =>
    formatSourceName({ value, data: { src_mode: '', ...data } }, offers);

  static readonly formatMode = formatMode;

  constructor(
    id: string,
    private readonly section: SectionSourceMonitoring,
    serverIsCairnel = false,
  ) {
    // The saas flag is read back from cfg in three places: the name formatter, the request, and
    // the check of the base class on rows without an id.
    super(id, {
      section,
      saas: serverIsCairnel,
      advanced: false,
      usePaginator: true,
      sortData: 'nb_queries',
      sortAsc: false,
      addSearch: ['name', 'sourcekey'],
    });
  }

  getColumnsDef(): Column<ScriptRow>[] {
    const figure = {
      sortable: true,
      defaultOrder: 'desc',
      className: 'align-right',
      formatter: formatNbocs,
    } as const;
    return [
      {
        key: 'name',
        label: T('src_name'),
        sortable: true,
        // A row counts as handled with a sourceid, or without one in a cloud table, where the
        // press ends in the offer to synchronize. Elsewhere a row lacking an id gets neither edit
        // nor menu.
        formatter: (cell) => {
          const { _edit, _delete } = this.section;
          const isHandled = Boolean(cell.data.sourceid || this.cfg.saas);
          return ScriptsMonitoring.formatName(cell, {
            edit: isHandled && _edit,
            menu: isHandled && (_edit || _delete),
          });
        },
      },
      { key: 'mode', label: T('bm_mode'), sortable: true, formatter: formatMode },
      { key: 'nb_queries', label: T('source_nb_queries'), ...figure },
      { key: 'nb_errors', label: T('source_nb_errors'), ...figure },
      { key: 'avg_time', label: T('source_avg_time'), ...figure },
      { key: 'avg_results', label: T('source_avg_results'), ...figure },
    ];
  }

  getData(): Promise<void> {
    const action = 'sub_script_details';
    return this.askOnce({
      ...MONITORING,
      current_path: pathOf(action),
      action,
      saas: Boolean(this.cfg.saas),
    });
  }

  protected actionsOf(row: ScriptRow) {
    const { section } = this;
    // The redraw builds a new table whose last request is empty, so the list is really asked
    // again.
    const remove = () => deleteSource(row.sourceid!, row.src_mode, () => section.IHContent());
    // A missing right leaves false in the list, which the base class filters out before it fills
    // the menu.
    return [
      section._edit && menuItem(T('source_edit'), () => this.edit(row), true),
      section._delete && menuItem(T('sources_delete'), remove),
    ];
  }

  protected edit({ sourceid }: ScriptRow): void {
    this.section.editSource(sourceid!);
  }
}
