import { File } from 'node:buffer';
import { decodeText, harmless, writeCsv } from '../../core/csv';
import { isoDate } from '../../core/dates';
import { html } from '../../core/html';
import { decoded, plainParagraphs } from '../../core/plain-text';
import { badRequest } from '../../core/refusal';
import { escapeHtml } from '../../core/web';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { writerOf } from '../../domain/authors';
import type { ClassicModule } from '../../core/classic-module';
import { checkBox, field, fieldGroup, form } from '../pieces/form';
import { js, script } from '../pieces/script';
import { statusName } from '../pieces/status';
import { actionDialog, askedDocuments, radios } from './list-pieces';
import { findInList, searchOf } from './list-search';

/* Documents on their way into files, onto paper, and back. */

const FIELDS = ['title', 'summary', 'body', 'url', 'author', 'lang'] as const;
const WITH_TEXT = words('With the whole text', 'Avec le texte intégral');

const onPaper = (documents: CapturedDocument[], withText: boolean) =>
  html`<meta charset="utf-8" /><title>Korvane</title>
    <body style="font: 11pt/1.5 Georgia, serif; max-width: 44rem; margin: 2rem auto">
      ${documents.map(
        ({ title, url, summary, body }) =>
          html`<h2>${title}</h2>
            <p><small>${url}</small></p>
            ${plainParagraphs(withText ? body : summary).map((text) => html`<p>${text}</p>`)}`,
      )}
    </body>`;

const print = (page: string) => js`window.fprintDocuments = () => new Promise((resolve) => {
  const form = Qiv.one('#global');
  const { f_doc, with_text = 0 } = Object.fromEntries(new FormData(form));
  // The press itself opens it: later, browsers would block it.
  const opened = window.open('', '_blank', 'width=800,height=700');
  if (!opened) return resolve(false);
  let isThere = false;
  const show = ({ html }) => {
    // He has cancelled, or closed the window.
    if (!form.isConnected || opened.closed) return;
    isThere = true;
    opened.document.write(html);
    opened.document.close();
    setTimeout(() => opened.print());
  };
  // A success follows at once.
  const complete = () => setTimeout(() => {
    if (!isThere) opened.close();
    resolve(isThere);
  });
  Qiv.IOTOOLS.jsonRequest(${page} + '&' + new URLSearchParams({ f_doc, with_text }), { on: { success: show, complete } });
});`;

export default {
  ag_export: (call) =>
    actionDialog(
      call,
      words('Export as XML', 'Exporter en XML'),
      'ag_export_validate',
      checkBox({ name: 'with_text', label: call.say(WITH_TEXT), checked: true }),
    ),

  ag_export_validate(call) {
    const fields = FIELDS.filter((name) => name !== 'body' || call.asked.has('with_text'));
    const entries = askedDocuments(call).map(
      (document) =>
        `  <document>\n${fields.map((name) => `    <${name}>${escapeHtml(name === 'author' ? writerOf(document) : document[name])}</${name}>\n`).join('')}  </document>\n`,
    );
    const content = `<?xml version="1.0" encoding="UTF-8"?>\n<documents>\n${entries.join('')}</documents>\n`;
    return { file: { type: 'application/xml', name: 'documents.xml', content } };
  },

  ag_export_office(call) {
    const formats = call.sayAll({
      doc: words('A text', 'Un texte'),
      csv: words('A spreadsheet', 'Un tableau'),
    });
    const choice = fieldGroup(
      call.say(words('Save as', 'Enregistrer comme')),
      radios('format', formats, 'doc'),
    );
    return actionDialog(
      call,
      words('Export for an office program', 'Exporter pour la bureautique'),
      'ag_export_office_validate',
      choice,
    );
  },

  ag_export_office_validate(call) {
    const documents = askedDocuments(call);
    if (call.asked.text('format') !== 'csv')
      return {
        file: {
          type: 'application/msword',
          name: 'documents.doc',
          content: onPaper(documents, true).text,
        },
      };
    const rows = documents.map(({ title, timestamp, status, url, summary }) =>
      [
        title,
        isoDate(timestamp).slice(0, 10),
        statusName(call, status),
        url,
        plainParagraphs(summary).join(' '),
      ].map(harmless),
    );
    return {
      file: {
        type: 'text/csv; charset=utf-8',
        name: 'documents.csv',
        content: writeCsv(rows, ';'),
      },
    };
  },

  print_dialog(call) {
    const asked = call.asked.text('f_list_url');
    const page = asked.startsWith('mod.php?') ? asked : 'mod.php?mod=diff&action=print';
    return actionDialog(call, words('Print', 'Imprimer'), 'print', [
      checkBox({ name: 'with_text', label: call.say(WITH_TEXT) }),
      script(print(page)),
    ]);
  },

  print: (call) => ({ html: onPaper(askedDocuments(call), call.asked.flag('with_text')) }),

  a_importxml(call) {
    const file = {
      name: 'import_file',
      label: call.say(
        words('An XML file, as the export writes it', 'Un fichier XML, tel que l’export l’écrit'),
      ),
    };
    const hidden = {
      mod: 'diff',
      section: 'import',
      action: 'a_importxml_validate',
      id_rubrique: call.asked.text('id_rubrique'),
    };
    return {
      YUIParam: { title: call.say(words('Import from XML', 'Importer du XML')), width: 480 },
      html: form(
        'global',
        hidden,
        field(file, html`<input type="file" id="${file.name}" name="${file.name}" accept=".xml" required />`),
      ),
      js: `window.ValidateForm = () => Qiv.one('#global').reportValidity();`,
    };
  },

  async a_importxml_validate(call) {
    const file = call.body.import_file;
    const text = file instanceof File ? decodeText(await file.arrayBuffer()) : '';
    const entries = text.match(/<document>[\s\S]*?<\/document>/g) ?? [];
    const valueIn = (entry: string, name: string) =>
      decoded(new RegExp(`<${name}>([^<]*)</${name}>`).exec(entry)?.[1] ?? '');
    if (entries.length === 0 || entries.some((entry) => !valueIn(entry, 'title')))
      throw badRequest(
        words(
          'This file holds no documents with titles.',
          'Ce fichier ne contient pas de documents avec un titre.',
        ),
      );
    const rubriques = call.asked.list('id_rubrique').filter((id) => id !== '0');
    const imported = entries.map((entry) =>
      call.create('capitalized-documents', {
        ...Object.fromEntries(FIELDS.map((name) => [name, valueIn(entry, name)])),
        rubriques,
      }),
    );
    const { length } = imported;
    const message = call.say(words(`Documents imported: ${length}.`, `Documents importés : ${length}.`));
    const shown = findInList(searchOf(call), call);
    if (imported.every((document) => shown.includes(document))) return { YUIParam: { message } };
    // Who doesn't find them would import them again.
    const hidden = words(
      'The current search or its filters hide some of them.',
      'La recherche en cours ou ses filtres en masquent.',
    );
    return { YUIParam: { message: `${message} ${call.say(hidden)}` } };
  },
} satisfies ClassicModule;
