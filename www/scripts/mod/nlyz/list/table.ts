/*
 * The table of analyses: its columns, the clicks inside its cells, and the changes made to rows
 * after they are drawn. Formatters write buttons and spans with certain classes, and
 * addEventListener and prepareUsers find them again by those classes, so both sides must change
 * together. User names arrive later than the rows: cells are drawn with what is known, and
 * prepareUsers fills in the rest. Sharing and finished computations change single rows in place,
 * without reading the whole table anew.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { tellBridgeFailure } from '@classic/bridges/place';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { stringifyRequest } from '@classic/shell/io/query';
import { T } from '@classic/shell/labels';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { pageView } from '@classic/page/page-view';
import type { Column } from '@classic/widget/data-table/columns';
import { DataTable } from '@classic/widget/data-table/data-table';
import type { RowModel } from '@classic/widget/data-table/table-view';
import User from '@/corvex/models/user.model';
import { html, type Html } from '@/lib/html';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { iconButton } from '@/ui/core/icon-button';
import type { AnalysisId } from '@classic/mod/nlyz/protocol';
import { cancelRecomputation, LIST_SECTION, showSection } from '@classic/mod/nlyz/requests';

/**
 * The dialog's code is imported on the first wish to share, not with the list.
 */
const loadSharing = lazy(() => import('./share-dialog'));

export const COMPUTING = 1;
export const UPDATING = 2;

interface Users {
  owner?: Id;
  shared?: readonly Id[];
}

export type AnalysisRow = {
  id: AnalysisId;
  /** While it is recomputed, the id that it had. */
  pid?: AnalysisId | null;
  nlyzName: string;
  nbDocs: number;
  dateArticle: string;
  /** 0 not open, 1 being computed, 2 being recomputed, 3 cancelled, 4 open. */
  status: number | string;
  users?: Users;
};

/**
 * A status may be text, and includes() compares strictly, so "2" has to become 2 first.
 */
export const isBusy = ({ status }: AnalysisRow) => [COMPUTING, UPDATING].includes(Number(status));
/**
 * The owner comes first. Without one only the shared users remain, and without any users the
 * result is an empty array.
 */
const idsOf = ({ owner, shared = [] }: Users = {}) => (owner ? [owner, ...shared] : [...shared]);
/**
 * Empty for a user that isn't known yet, until prepareUsers has asked for the names.
 */
const nameOf = (id: Id) => User.find(id)?.get('name') ?? '';

/** The table's search reads a value by its text. */
const searchable = (users?: Users) => ({ ...users, toString: () => idsOf(users).map(nameOf).join(' ') });

export class NlyzDatatable extends DataTable<AnalysisRow> {
  /**
   * Starts with the latest date on top. The search over "users" works through the toString that
   * searchable() adds.
   */
  constructor() {
    super('nlyz_datatable', {
      sortData: 'dateArticle',
      sortAsc: false,
      useCheckBoxes: true,
      addSearch: ['nlyzName', 'users'],
    });
  }

  getColumnsDef(): Column<AnalysisRow>[] {
    const figure = { sortable: true, className: 'align-right', defaultOrder: 'desc' } as const;
    const columns: Column<AnalysisRow>[] = [
      {
        key: 'nlyzName',
        label: T('nlyz_all'),
        sortable: true,
        className: 'nlyz-list__name',
        formatter: ({ data }) => this.formatName(data),
      },
      { key: 'nbDocs', label: T('nbdocs'), ...figure },
      { key: 'dateArticle', label: T('date_article'), ...figure },
      {
        key: 'status',
        label: T('nlyz_status'),
        sortable: true,
        className: 'align-center',
        formatter: ({ data }) => this.formatStatus(data),
      },
      {
        key: 'users',
        label: T('main_users'),
        className: 'align-right',
        formatter: ({ data }) => this.formatUsers(data),
      },
    ];
    return columns.map((column) => ({ ...column, resizable: true }));
  }

  addEventListener(): void {
    super.addEventListener();
    // The handlers sit on the table and are told apart by selector, so cells that are redrawn need
    // no new ones.
    const onClick = (selector: string, run: (row: RowModel<AnalysisRow>) => void) =>
      this.table.delegate('click', (_event, element) => run(this.getRowDataFromCell(element)!), selector);
    onClick('.nlyz_name', (row) => {
      const fields = { action: 'nlyzlist', saction: 'load', nid: row.get('id'), mod: 'nlyz', dbmode: 1 };
      pageView.requestContent(stringifyRequest(fields), { pos: 'right' });
    });
    onClick('.nlyz-list__cancel', (row) => {
      // The button is drawn only for a busy row with a pid, so both ids are there.
      cancelRecomputation(row.get('id'), row.get('pid')).then(() => showSection(LIST_SECTION), tellFailure);
    });
    onClick('.nlyz-list__share', (row) => this.editUsers(row));
  }

  /** Shows how those stand now that were being computed. All else stays as the user has left it. */
  updateBusy(raws: AnalysisRow[]): void {
    // Line and row are paired by their index, so the body must show the rows in the order of
    // table.rows.
    const lines = this.table.node.tBodies[0]!.rows;
    for (const [index, row] of this.table.rows.entries()) {
      // A row with id 12 and pid 7 is matched by an answer with either id, be it a number or text.
      // Rows that aren't busy give false and are passed over.
      const now = isBusy(row) && raws.find(({ id }) => [row.id, row.pid].map(String).includes(String(id)));
      // Also skips a row that the answer lacks, and one that is still being computed.
      if (!now || isBusy(now)) continue;
      // The row's own users carry the toString that the search needs; those of the answer don't.
      const { users: _sameUsers, ...changed } = now;
      // Changes the object itself, so whoever holds the row sees the new values. The status is set
      // on the row's model after that, when the other fields are already current.
      Object.assign(row, changed);
      this.getRowDataFromCell(lines[index]!)?.set('status', now.status);
    }
  }

  getCheckedRows(): AnalysisRow[] {
    // The mark isn't part of AnalysisRow and may be missing, hence the test with "in".
    return this.table.rows.filter((row) => '_checked' in row && row._checked);
  }

  formatName(row: AnalysisRow): Html {
    return html`<button type="button" class="nlyz_name ${isBusy(row) ? 'nlyz_disabled' : 'clickable'}">
      ${row.nlyzName}
    </button>`;
  }

  formatStatus(row: AnalysisRow): Html {
    if (isBusy(row) && row.pid) {
      const cancel = html`<button type="button" class="mdc-button click nlyz-list__cancel">
        ${T('cancel')}
      </button>`;
      return html`<span class="nlyz-list__busy">${waitingMessage(null, true, true)}${cancel}</span>`;
    }
    const states: Record<string, [text: string, tone: string]> = {
      0: [T('nlyz_not_loaded'), 'plain'],
      3: [T('nlyz_cancel'), 'warn'],
      4: [T('nlyz_loaded'), 'good'],
    };
    // The numbers 0, 3, 4 and their text forms find the same entry. Any other status leaves both
    // undefined, and no label is built.
    const [text, tone] = states[row.status] ?? [];
    return html`${text && html`<span class="nyz_status classic-status classic-status--${tone}">${text}</span>`}`;
  }

  formatUsers({ users }: AnalysisRow): Html {
    // The id in the attribute lets prepareUsers write the name into the span once it is known.
    const names = idsOf(users).map(
      (id) => html`<span class="nlyz_name nlyz_user" data-user-id="${id}">${nameOf(id)}</span>`,
    );
    const title = T('nlyz_share');
    return html`<div class="nlyz-list__users">
      <span>${names}</span>
      ${iconButton('icon-users', title, { class: 'nlyz-list__share' })}
    </div>`;
  }

  /** Asks for the names of the rows' users, and writes them into their cells. The store tells of its own failure. */
  async prepareUsers(): Promise<void> {
    // Done before the first await, so the rows can be searched at once. The names are looked up at
    // each search, so later arrivals are found too.
    for (const row of this.raws) row.users = searchable(row.users);
    await whenStarted();
    // Each user is asked for once: rows with 3,5 and 5,9 give 3,5,9.
    const ids = [...new Set(this.raws.flatMap(({ users }) => idsOf(users)))];
    const success = () => {
      // The cells are sought when the answer comes, so those redrawn in the meantime get their
      // names as well.
      for (const cell of this.table.node.querySelectorAll<HTMLElement>('.nlyz_user'))
        cell.textContent = nameOf(cell.dataset.userId!);
    };
    if (ids.length > 0)
      void mainChannel.request('store:user:getCollection', { filter_admin: false, ids, success });
  }

  /** The row changes once the server has agreed. */
  editUsers(row: RowModel<AnalysisRow>): void {
    const users = row.get('users');
    const onShared = (shared: readonly Id[]) => {
      // Keeps the owner and replaces the shared users, with a new toString over the new list.
      // Users just added may still lack a name, so prepareUsers runs again.
      row.set('users', searchable({ ...users, shared }));
      this.prepareUsers().catch(tellFailure);
    };
    // Loading takes time, so the owner is asked afterwards whether it has ended; then no dialog
    // opens. The failure handler covers only the loading, not an error from share itself.
    Promise.all([loadSharing(), whenStarted()]).then(
      ([share]) => this.owner.hasEnded || share(row.get('id'), users?.shared ?? [], onShared),
      tellBridgeFailure,
    );
  }
}
