/*
 * Puts the list of analyses into the right-hand part of the page and carries out what its header
 * menu offers. IHContent fetches the list, draws the header and an empty table, fills the table
 * and, while a row is busy, asks the server again at intervals. One table object is shared by all
 * of this: the menu reads its checked rows, and the repeated looks write into it. Actions first
 * check rights or rows, and a refusal shows a message and comes back as false.
 */
import { whenStarted } from '@classic/bridges/front-end';
import { showInformDialog } from '@classic/dialogs/messages';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { HeaderMenu } from '@classic/shell/builders/header-menu';
import { MenuAction } from '@classic/shell/builders/menu-action';
import { fetchAnswer } from '@classic/shell/io/ask';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { loadInto } from '@classic/shell/markup/waiting';
import type { Owner } from '@classic/shell/owner';
import { pageView } from '@classic/page/page-view';
import { getModuleRight, type Right } from '@classic/shell/settings';
import type { TableData } from '@classic/widget/data-table/data-table';
import { html, type Html } from '@/lib/html';
import type { AnalysisId } from '@classic/mod/nlyz/protocol';
import {
  confirmDeletion,
  createAnalysis,
  CURRENT_SECTION,
  deleteAnalyses,
  LIST,
  LIST_SECTION,
  openAnalyses,
  recomputeAnalysis,
  showSection,
} from '@classic/mod/nlyz/requests';
import { COMPUTING, isBusy, NlyzDatatable, UPDATING, type AnalysisRow } from './table';

type ListPayload = { data?: TableData<AnalysisRow> };
type Checked = Pick<AnalysisRow, 'id' | 'status'>[];

/** In milliseconds. */
const BETWEEN_LOOKS = 3000;

/**
 * The literal type false lets a refusal stand where a right or a list of ids is expected, so that
 * callers need one test only.
 */
function refuse(message: Html): false {
  showInformDialog(message);
  return false;
}

/**
 * Shows the message as a side effect, so it belongs in the handlers of actions. Where a right
 * merely decides what to draw, as in buildHeader, getModuleRight is asked directly.
 */
const may = (right: Right) => getModuleRight('nlyz', right) || refuse(htmlLabel('main_err_no_rights'));

/** The list of the analyses that the user may open. */
export class NlyzExplorer {
  readonly nlyzDatatable = new NlyzDatatable();

  IHContent(right = pageView.getContextNode('right')!): void {
    // Names and sharing go through the front-end's stores; the rows needn't wait for them.
    whenStarted().catch(() => {});
    void loadInto(right, async (owner) => {
      const answer = await fetchAnswer<ListPayload>('mod.php', LIST, { signal: owner.signal });
      // The header step also renders the table, so it precedes the rows. followBusy comes last
      // because it judges by the rows that the table then has.
      this.updateHeader(answer, right);
      this.updateData(answer.YUIParam.data);
      this.followBusy(owner);
    });
  }

  /** Nobody tells when a computation has ended: as long as one runs, the list looks by itself. */
  private followBusy(owner: Owner): void {
    // This ends the chain: with no busy row, no further look is planned.
    if (!this.nlyzDatatable.raws.some(isBusy)) return;
    // The next look is planned only after this one has been answered or has failed, so a slow
    // server doesn't get overlapping requests from one chain.
    owner.later(BETWEEN_LOOKS, async () => {
      try {
        const { YUIParam } = await fetchAnswer<ListPayload>('mod.php', LIST, { signal: owner.signal });
        // An answer without data counts as an empty list, in which updateBusy finds no counterpart
        // and so changes nothing.
        this.nlyzDatatable.updateBusy(YUIParam.data?.raws ?? []);
      } catch {
        // The next look may succeed; the rows are as they were.
      }
      // Stands outside the try, so a failed look is followed by another as well.
      this.followBusy(owner);
    });
  }

  /** Draws the header with the number of rows, and the empty table below it. */
  updateHeader({ YUIParam }: { YUIParam: ListPayload }, right = pageView.getContextNode('right')!): void {
    const place = createNode(html`<div id="nlyz_datatable" class="classic-card nlyz-list"></div>`);
    // Without data the length is undefined, and buildHeader's default turns that into 0.
    showFragment(right, this.buildHeader(YUIParam.data?.raws?.length));
    right.append(place);
    this.nlyzDatatable.render(place);
  }

  buildHeader(count = 0): HTMLElement {
    const menu = new MenuAction('nlyz_explore');
    // The checked rows are read at the click, not when the menu is built, so each action gets the
    // selection of that moment.
    const add = (key: string, label: string, icon_class: string, run: (rows: Checked) => void) =>
      menu.add({ key, label, icon_class, fn: () => run(this.nlyzDatatable.getCheckedRows()) });
    const mayEdit = getModuleRight('nlyz', 'edit');
    if (mayEdit) add('new', T('nlyz_add_new'), 'add_nlyz32', () => this.addNlyz());
    add('load', T('nlyz_for_loaded'), 'load_nlyz32', (rows) => this.loadNlyzes(rows));
    if (mayEdit)
      add('refresh', T('nlyz_refresh_analysis'), 'refresh_nlyz32', (rows) => this.updateNlyzes(rows));
    if (getModuleRight('nlyz', 'delete'))
      add('delete', T('nlyz_delete_cancel'), 'del_nlyz32', (rows) => this.deleteNlyzes(rows));
    return Object.assign(new HeaderMenu(htmlLabel('nlyz_module_name')), {
      title_class: 'nlyz_header',
      sub_title: html`${count} ${htmlLabel('analysis_found')}`,
      left_menu: menu,
    }).Build();
  }

  updateData(data?: TableData<AnalysisRow>): void {
    if (this.nlyzDatatable.addData(data)) this.nlyzDatatable.prepareUsers().catch(tellFailure);
  }

  addNlyz(): void {
    if (may('edit')) createAnalysis();
  }

  loadNlyzes(rows: Checked): void {
    // False stops here, after its message. An array that gets through has at least one id, since
    // an empty selection is refused too.
    const ids = this.checkNlyzesDoneAndGetIds(rows);
    if (ids) openAnalyses(ids).then(() => showSection(CURRENT_SECTION), tellFailure);
  }

  updateNlyzes(rows: Checked): void {
    if (!may('edit')) return;
    // The number of rows is judged before their status: two checked rows give "more than one" even
    // if one of them is being computed. No row at all falls through to the check, which has its
    // own message. So ids[0] exists below.
    const ids =
      rows.length > 1 ? refuse(htmlLabel('error_more_than_one')) : this.checkNlyzesDoneAndGetIds(rows);
    if (ids) recomputeAnalysis(ids[0]!).then(() => showSection(CURRENT_SECTION), tellFailure);
  }

  deleteNlyzes(rows: Pick<AnalysisRow, 'id'>[]): void {
    if (!may('delete')) return;
    // Busy rows aren't refused here, unlike for loading and refreshing. The deletion itself runs
    // only from the callback given to confirmDeletion.
    if (rows.length === 0) refuse(htmlLabel('error_select_nlyz'));
    else
      confirmDeletion(() => deleteAnalyses(rows.map(({ id }) => id)).then(() => showSection(LIST_SECTION)));
  }

  /** False, after a message, for no row and for one that is being computed. */
  checkNlyzesDoneAndGetIds(rows: Checked): AnalysisId[] | false {
    if (rows.length === 0) return refuse(htmlLabel('error_select_nlyz'));
    // The first busy row decides the message: for the statuses 4, "2", 1 it is the one about
    // updating. Number() is needed because a status may come as text.
    for (const { status } of rows) {
      if (Number(status) === COMPUTING) return refuse(htmlLabel('error_progress_nlyz'));
      if (Number(status) === UPDATING) return refuse(htmlLabel('error_update_nlyz'));
    }
    return rows.map(({ id }) => id);
  }
}
