/*
 * Shows one incident of a source in a dialog, with its header and its notes, and sends a new note
 * to the server. The dialog first renders with a waiting message, and the notes' answer then fills
 * in the header and is kept for the validation. What that answer says about the incident decides
 * whether a note goes out at once or only after a question. Once the note is kept, the dialog
 * closes and the list of incidents is refreshed or opened. The list itself shares the row marking,
 * the test for closed incidents and the note request.
 */
import { createQIVDialog } from '@classic/dialogs/form-dialog';
import { showConfirmDialog, showFieldProblem } from '@classic/dialogs/messages';
import { Qiv } from '@classic/page/controller';
import { change } from '@classic/shell/io/ask';
import { RequestFailure } from '@classic/shell/io/failure';
import { htmlLabel, T } from '@classic/shell/labels';
import { showFragment } from '@classic/shell/markup/fragments';
import { waitingMessage } from '@classic/shell/markup/waiting';
import { setCurrentModule } from '@classic/page/registry';
import { isOn } from '@classic/shell/settings';
import { textForm, type Column } from '@classic/widget/data-table/columns';
import { DataTable } from '@classic/widget/data-table/data-table';
import { formatDate } from '@classic/widget/data-table/formatters';
import { html, safeUrl, type Html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { MONITORING, type IncidentData, type NoteRow } from './protocol';
import type SectionSourceMonitoring from './section';
import { INCIDENTS } from './sub-sections';

/**
 * The state may be text that begins with its number: '80' and above is closed, '79' is open. Text
 * without a leading number gives NaN, and NaN >= 80 is false, so such an incident counts as open.
 */
export const isClosed = (state: unknown) => Number.parseInt(textForm(state), 10) >= 80;

/** Writes an author's name, and gives his row its look. */
export function markRow(
  cell: HTMLElement,
  author: string,
  look: 'resolved' | 'private' | 'support' | false,
): void {
  // This replaces all that the cell holds, so it has to come before the badge is appended.
  cell.textContent = author;
  if (!look) return;
  // The assignment drops the classes that the row had before, which is why a row without a look
  // returns earlier.
  cell.parentElement!.className = `monitoring-row-${look}`;
  // A resolved row is told by its class alone, the other two looks also get a badge after the
  // name.
  if (look === 'resolved') return;
  const name = look === 'private' ? T('report_private') : T('report_support');
  showFragment(cell, html` <span class="classic-status classic-status--info">${name}</span>`, 'append');
}

/** The notes on one incident, the latest first. */
export class MonitoringDiscussionsOnIncident extends DataTable<NoteRow> {
  /**
   * Line breaks of the typed note become br elements: "a\nb" gives two lines with one break
   * between them, and none before the first.
   */
  static readonly formatDiscussion = ({ value }: { value: unknown }) =>
    html`${textForm(value)
      .split(/\r?\n/)
      .map((line, index) => html`${index > 0 && html`<br />`}${line}`)}`;

  /**
   * Private goes before support, so a note that is both gets the private look only.
   */
  static readonly formatRow = ({ cell, data }: { cell: HTMLElement; data: NoteRow }) =>
    markRow(cell, data.author, isOn(data.private) ? 'private' : isOn(data.support) && 'support');

  constructor(
    private readonly sourceKey: Id,
    incidentId: Id,
  ) {
    // The incident's id serves as the table's id, and readNotes sends it back to the server as
    // incident_id.
    super(String(incidentId), { sortData: 'date', sortAsc: false });
  }

  getColumnsDef(): Column<NoteRow>[] {
    return [
      {
        key: 'author',
        label: T('report_author'),
        width: '130px',
        nodeFormatter: MonitoringDiscussionsOnIncident.formatRow,
      },
      { key: 'date', label: T('report_note_date'), width: '110px', formatter: formatDate },
      {
        key: 'discussion',
        label: T('report_note'),
        formatter: MonitoringDiscussionsOnIncident.formatDiscussion,
      },
    ];
  }

  readNotes(callback: (data?: IncidentData) => void): Promise<void> {
    const fields = { action: 'getdiscussionsonincident', sourceKey: this.sourceKey, incident_id: this.id };
    return this.getData('ajax.php', { ...MONITORING, ...fields }, { callback });
  }
}

const headerEntry = (title: Html, content: Html | string = '') =>
  html`<div><span class="monitoring-incidents-header-title">${title}</span>&nbsp;${content}</div>`;

function headerOf({
  label,
  url = '',
  type,
  mode,
  creation_date,
  modification_date,
}: IncidentData['globalData'] & {}): Html {
  // A missing moment, or 0, gives an empty text and not a formatted date.
  const dayOf = (moment?: number) => (moment ? formatDate(moment, true) : '');
  // The name becomes a link only where Qiv.isCairnel() holds and the address begins with http: or
  // https:. In other cases the plain label shows.
  const address = Qiv.isCairnel() && /^https?:/i.test(url) && safeUrl(url);
  const source = address
    ? html`<a href="${address}" target="_blank" rel="noopener noreferrer">${label}</a>`
    : label;
  // The right half is hidden only if both dates are missing. With one of them it shows, and the
  // other entry stays empty.
  return html`<div class="monitoring-incidents-header-left">
      ${headerEntry(htmlLabel('report_header_source'), source)}
      ${Qiv.isCairnel() && headerEntry(htmlLabel('report_header_type'), type)}
      ${headerEntry(htmlLabel('report_header_mode'), mode)}
    </div>
    <div class="monitoring-incidents-header-right" ${!creation_date && !modification_date && html`hidden`}>
      ${headerEntry(htmlLabel('report_header_creation_date'), dayOf(creation_date))}
      ${headerEntry(htmlLabel('report_header_last_date'), dayOf(modification_date))}
    </div>`;
}

/** The incident 0 is the source's current one, or a new one. It rejects unless the server has kept the note. */
export async function addNote(sourceKey: Id, incidentId: Id, discussion: string): Promise<void> {
  const fields = { section: 'monitoring', sourceKey, incident_id: incidentId, discussion } as const;
  const { YUIParam } = await change('sources.adddiscussiononincident', fields);
  // The request can succeed while the server refuses the note. Only an explicit false counts as a
  // refusal, and it is thrown as a RequestFailure so that callers handle it like a request that
  // failed.
  if (YUIParam.data?.status === false)
    throw new RequestFailure('unreadable', { status: 200, statusText: '', responseText: '' });
}

/** Shows an incident, and takes a note on it. After that the list of incidents shows, of that section's server if it can. */
export function showSourceIncident(sourceKey: Id, incidentId: Id, section?: SectionSourceMonitoring): void {
  const id = `srcDiscussions_${incidentId}`;
  const content = html`<div id="Box_${id}" class="discussion_incident_container">
    <div id="header_incidents" class="monitoring-incidents-header"></div>
    <label class="monitoring-add-note-header" for="textarea_${incidentId}"
      >${htmlLabel('report_add_note_header')}</label
    >
    <textarea
      id="textarea_${incidentId}"
      class="monitoring-add-note form-control"
      rows="3"
      placeholder="${T('report_add_note')}"
    ></textarea>
    <div id="datatable_${incidentId}" class="monitoring-notes" tabindex="0"></div>
  </div>`;
  const dialog = createQIVDialog(false, validate, id, htmlLabel('report_source_dialog_label'), {
    content: { html: content },
    validateLabel: htmlLabel('report_send'),
    modal: true,
  });
  // The search stays within this dialog's body, and it finds something only once the dialog has
  // rendered.
  const part = <E extends HTMLElement>(selector: string) => dialog.getBody().querySelector<E>(selector)!;
  // Stays undefined until the notes have arrived. Up to then validate finds no header and asks the
  // question for a new incident.
  let incident: IncidentData | undefined;

  // If addNote rejects, nothing after it runs: the dialog isn't destroyed here and the list stays
  // as it is.
  async function send(note: string): Promise<true> {
    await addNote(sourceKey, incidentId, note);
    // Whoever has closed it meanwhile is somewhere else by now.
    if (dialog.owner.hasEnded) return true;
    dialog.destroy();
    // Whoever works through the list keeps its order.
    if (section?.sub_section === INCIDENTS) {
      section.refreshRows();
      return true;
    }
    const server = section?.getCurrentServer();
    // The server is passed on only if it is a saas one or Qiv.isCairnel() holds. Otherwise the
    // spread of false or undefined adds nothing, and the module opens without a selserver.
    const stays = server && (server.saas || Qiv.isCairnel()) && { selserver: String(server.id) };
    setCurrentModule({ ...MONITORING, sub_section: INCIDENTS, ...stays });
    return true;
  }

  function validate(): Promise<true> | void {
    const field = part<HTMLTextAreaElement>('textarea');
    const note = field.value.trim();
    if (!note) return showFieldProblem(htmlLabel('report_empty_note'), field);
    // Data without any note counts as no incident, even if it has a header.
    const header = incident?.raws?.length ? incident.globalData : undefined;
    // With notes and state 40 the note goes out at once. State 80 leads to the question about
    // reopening, and an incident without notes to the one about opening.
    if (header && !isClosed(header.status_num)) return send(note);
    const question = header ? htmlLabel('report_reopen_confirm') : htmlLabel('report_open_confirm');
    return showConfirmDialog(question, () => send(note), dialog.get('label'), {
      validateLabel: htmlLabel('report_send'),
    });
  }

  // Must be set before initAndShow at the end, as the dialog calls it while it renders.
  dialog.onRendering = () => {
    const [place, header] = [part('.monitoring-notes'), part('.monitoring-incidents-header')];
    const notes = new MonitoringDiscussionsOnIncident(sourceKey, incidentId);
    dialog.setWidth(644);
    notes.render(place).showMessage(waitingMessage());
    void notes.readNotes((data) => {
      // Kept for validate, which reads it when the user sends.
      incident = data;
      if (data?.globalData) showFragment(header, headerOf(data.globalData));
      // An incident without notes has nothing to list. The table goes first, then its place, and
      // the title changes to that of a new report.
      if (!data?.raws?.length) {
        notes.remove();
        place.remove();
        dialog.set('label', htmlLabel('report_incident'));
      }
      // Header and notes have changed the height by now, so the dialog is placed anew.
      dialog.updatePosition();
    });
  };
  dialog.initAndShow();
}
