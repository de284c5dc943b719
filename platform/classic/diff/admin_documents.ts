/*
 * Shows administrators the documents of one status, beside a menu that counts those of each
 * status, and brings deleted ones back. In the trash, each row gets a button that posts to
 * `restore`, which answers with a message. The browser keeps that message on `window` and reloads
 * the view; the script in the new page then shows it once and deletes it. This handover is needed
 * because the reload replaces the page in which the button was pressed.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { record } from '../../domain/documents';
import { nameOfPerson } from '../../domain/people';
import { label } from '../pieces/labels';
import { button, dateTime, header, sideMenu } from '../pieces/page';
import { goTo, js, script } from '../pieces/script';
import { statusName } from '../pieces/status';
import { table } from '../pieces/table';

const PLACE = { mod: 'diff', section: 'admin_documents' };

/** What became of the document that was restored last, in the page that is shown right after it. */
const SAY_RESTORED = `{
  const place = Qiv.one('#restored_text');
  place.hidden = !window.restoredText;
  place.textContent = window.restoredText ?? '';
  delete window.restoredText;
}`;

/** The documents by their status, and a way back for the deleted ones. */
export default {
  page(call) {
    call.need('admin');
    const statuses = ['trash', ...DOCUMENT_STATUSES] as const;
    // A missing or unknown status falls back to the trash, so what is asked never goes further
    // than this fixed list.
    const chosen = statuses.find((code) => code === call.asked.text('status')) ?? 'trash';
    const having = (code: string) =>
      call.table('capitalized-documents').filter(({ status }) => status === code);
    // The button stays disabled until the request completes, so a second click sends nothing
    // meanwhile. The message must be stored before the reload, whose page reads it. Nothing is
    // reloaded if the reader has gone elsewhere and the fieldset is no longer there.
    const restore = (id: string) =>
      button({
        label: call.say(words('Restore', 'Restaurer')),
        onclick: js`this.disabled = true; Qiv.IOTOOLS.jsonRequest('ajax.php', { method: 'POST', data: ${{ ...PLACE, action: 'restore', id_art: id }}, on: { success: ({ YUIParam: { told } }) => { window.restoredText = told; if (Qiv.one('#h_fieldset_admin_documents')) Qiv.getView().reload(); }, complete: () => (this.disabled = false) } })`,
      });
    return {
      left: sideMenu(
        'admin_documents',
        call.say(words('By status', 'Par statut')),
        statuses.map((status) => ({
          label: statusName(call, status),
          count: having(status).length,
          selected: status === chosen,
          onclick: goTo({ ...PLACE, status }),
        })),
      ),
      right: html`${header(label(call, 'diff_section_admin'), statusName(call, chosen))}
        <p id="restored_text" role="status" style="margin-bottom: var(--s3)"></p>
        ${script(SAY_RESTORED)}
        ${table(
          having(chosen),
          [
            { title: call.say(words('Document', 'Document')), cell: ({ title }) => title },
            {
              title: call.say(words('Added', 'Ajouté le')),
              cell: ({ datetimeCapitalize }) => dateTime(call, datetimeCapitalize),
            },
            {
              title: call.say(words('In the care of', 'Confié à')),
              cell: ({ user }) => nameOfPerson(user, call),
            },
            ...(chosen === 'trash'
              ? [
                  {
                    title: call.say(words('Actions', 'Actions')),
                    cell: ({ id }: CapturedDocument) => restore(id),
                    atEnd: true,
                  },
                ]
              : []),
          ],
          call.say(words('No document has this status.', 'Aucun document n’a ce statut.')),
        )}`,
    };
  },

  restore(call) {
    call.need('admin');
    const document = call.find('capitalized-documents', call.asked.text('id_art'));
    // Restoring a document that has left the trash already, for instance from a second window,
    // changes and records nothing. The answer still names its present status.
    if (document.status === 'trash') {
      // A document that doesn't know its earlier status comes back as `prop`.
      document.status = document.statusBefore ?? 'prop';
      record(call, `capitalized-documents/${document.id}`, { action: 'status', status: document.status });
    }
    // Read after the change, so that the message names the status it came back to and not the
    // trash.
    const { title, status } = document;
    const name = statusName(call, status);
    return {
      YUIParam: {
        told: call.say(words(`“${title}” is back: ${name}`, `« ${title} » est de retour : ${name}`)),
      },
    };
  },
} satisfies ClassicModule;
