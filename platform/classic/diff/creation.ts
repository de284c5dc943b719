import { File } from 'node:buffer';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { badRequest } from '../../core/refusal';
import { words } from '../../core/words';
import { putIntoInbox } from '../../domain/notices';
import { keepUpload } from '../../rest/attachments';
import { fromAddress, fromFile } from '../../rest/document-guess';
import { checkBox, form, textArea, textField } from '../pieces/form';
import { label } from '../pieces/labels';
import { sectionField } from '../pieces/pickers';
import { searchOf } from './list-search';

const name = 'capitalized-documents';
const PROGRAM = /\.(exe|bat|cmd|com|js|msi|sh)$/i;

/** Says so before anything is filled in. */
function needCreator(call: Call): true {
  if (call.may('editor')) return true;
  throw badRequest(words('You may not create documents.', 'Vous ne pouvez pas créer de documents.'));
}

/** A new document starts in the section that the list shows. */
const sections = (call: Call) =>
  sectionField(call, {
    name: 'section_hierarchy',
    label: call.say(words('Sections', 'Rubriques')),
    required: true,
    ids: searchOf(call)
      .list('id_rubrique')
      .filter((id) => id !== '0'),
  });

function askedSections(ids: string[]): string[] {
  const real = ids.filter((id) => id && id !== '0');
  if (real.length === 0)
    throw badRequest(words('Choose at least one section.', 'Choisissez au moins une rubrique.'));
  return real;
}

/** A document of an uploaded file or of an address. */
export function createFromSource(call: Call): ClassicAnswer {
  call.need('editor');
  const { asked, user } = call;
  const [[address], [fileName = ''], [title]] = [
    asked.texts('url'),
    asked.texts('tmp_file'),
    asked.texts('title'),
  ];
  const found = address ? fromAddress(address, call) : fromFile(fileName, call, title);
  const { id } = call.create(name, { ...found, rubriques: askedSections(asked.text('rubs').split(':')) });
  const file = call.table('attachments').find((row) => !row.article && row.fileName === fileName);
  if (file && !address) Object.assign(file, { article: id, isMain: true });
  if (asked.flag('add_to_basket')) putIntoInbox(user.id, id, user.id, call);
  return { YUIParam: { id_art: id } };
}

export default {
  ag_new_doc: (call) => ({
    YUIParam: { title: needCreator(call) && label(call, 'diff_myspace_new_empty_doc'), width: 520 },
    jsFiles: ['scripts/qivTreeView.js', 'server-scripts/desk.js'],
    js: `window.createArticle = () => Qiv.one('#new_doc_form').reportValidity() && desk.post().then(desk.openNext);`,
    html: form('new_doc_form', { mod: 'diff', action: 'ag_new_doc_validate' }, [
      textField({
        name: 'title',
        id: 'new_doc_title',
        label: call.say(words('Title', 'Titre')),
        required: true,
      }),
      textArea({ name: 'summary', id: 'new_doc_summary', label: call.say(words('Summary', 'Résumé')) }),
      sections(call),
    ]),
  }),

  ag_new_doc_validate(call) {
    call.need('editor');
    const [[title], [summary = '']] = [call.asked.texts('title'), call.asked.texts('summary')];
    const rubriques = askedSections(call.asked.list('_CF_section_hierarchy'));
    const markup = html`${summary}`.text.replaceAll(/\r?\n/g, '<br>');
    const values = { title, summary: markup, rubriques, status: 'prepa', lang: call.language };
    return { YUIParam: { id_art: call.create(name, values).id } };
  },

  ag_doc_sync(call) {
    needCreator(call);
    const choice = (kind: string, text: string) =>
      html`<label class="checkbox"><input type="radio" name="source" class="from-${kind}" />${text}</label>`;
    const address = call.say(words('From a web page', 'Depuis une page web'));
    return {
      YUIParam: { title: label(call, 'diff_section_create_sync_doc'), width: 520 },
      jsFiles: ['scripts/qivTreeView.js'],
      html: html`<div class="desk-form">
        ${sections(call)}
        <div class="classic-field">
          ${choice('file', call.say(words('From a file', 'Depuis un fichier')))}
          <div id="form_file"></div>
        </div>
        <div class="classic-field">
          ${choice('url', address)}
          <input
            type="url"
            class="form-control url_value"
            placeholder="https://"
            aria-label="${call.say(words('Address', 'Adresse'))}"
          />
          <label id="download_videos_container" class="checkbox" hidden
            ><input
              type="checkbox"
              id="download_videos"
            />${call.say(words('Download its videos', 'Télécharger ses vidéos'))}</label
          >
        </div>
        ${checkBox({ name: 'add_to_basket', label: call.say(words('Put it into my inbox', 'Le mettre dans ma boîte de réception')) })}
      </div>`,
    };
  },

  async a_edit_new_tmp(call) {
    call.need('editor');
    const { file } = call.body;
    if (!(file instanceof File) || file.size === 0 || PROGRAM.test(file.name))
      return { YUIParam: { tmp_file_path: '' } };
    const row = await keepUpload(file, call);
    return { YUIParam: { tmp_file_path: row.fileName, tmp_file_content_type: row.mimeType } };
  },
} satisfies ClassicModule;
