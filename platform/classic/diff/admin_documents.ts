import type { ClassicModule } from '../../pages/classic-pages';
import { html } from '../../core/html';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { DOCUMENT_STATUSES } from '../../data/types';
import { nameOfPerson } from '../../domain/people';
import { label } from '../pieces/labels';
import { button, dateTime, header, sideMenu } from '../pieces/page';
import { goTo, js } from '../pieces/script';
import { setStatus, statusName } from '../pieces/status';
import { table } from '../pieces/table';

const PLACE = { mod: 'diff', section: 'admin_documents' };

/** The documents by their status, and a way back for the deleted ones. */
export default {
  page(call) {
    call.need('admin');
    const statuses = ['trash', ...DOCUMENT_STATUSES] as const;
    const chosen = statuses.find((code) => code === call.asked.text('status')) ?? 'trash';
    const having = (code: string) =>
      call.table('capitalized-documents').filter(({ status }) => status === code);
    const restore = (id: string) =>
      button({
        label: call.say(words('Restore', 'Restaurer')),
        onclick: js`this.disabled = true; Qiv.IOTOOLS.jsonRequest('ajax.php', { method: 'POST', data: ${{ ...PLACE, action: 'restore', id_art: id }}, on: { success: () => Qiv.one('#h_fieldset_admin_documents') && Qiv.getView().reload(), complete: () => (this.disabled = false) } })`,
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
    setStatus(call, call.find('capitalized-documents', call.asked.text('id_art')), 'prop');
    return {};
  },
} satisfies ClassicModule;
