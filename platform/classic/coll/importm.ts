/*
 * Moves a collection out to a CSV file and back in, one line per scenario under fixed columns. The
 * admin's page opens a dialog filled by `import_form`, whose form posts the file to `import_file`.
 * That action checks the header and then every line before it writes, so a refused file changes
 * nothing. The closing script finds the form by the id `coll_import_form`, so the two must agree.
 */
import { File } from 'node:buffer';
import type { ClassicAnswer, ClassicModule } from '../../core/classic-module';
import { scenariosOf, subjectsOf, subscribers } from '../../sources/collection';
import type { Call } from '../../core/call';
import { decodeText, readCsv, writeCsv } from '../../core/csv';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { blankScenario } from '../../data/collection';
import { refuse } from '../pieces/answers';
import { field, form } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { isTaken } from './changes';

/**
 * The order counts: the export writes its cells in it and the import reads them by position, so a
 * change here has to reach both.
 */
const COLUMNS = ['subscriber', 'subject', 'scenario', 'query'];

export function exportCollection(call: Call): ClassicAnswer {
  // A subscriber without subjects, or a subject without scenarios, yields no line, so it isn't in
  // the file.
  const lines = subscribers(call).flatMap(({ id, login }) =>
    subjectsOf(call, id).flatMap((subject) =>
      scenariosOf(call, subject).map(({ name, containing }) => [login, subject.name, name, containing]),
    ),
  );
  return {
    file: { name: 'collection.csv', type: 'text/csv; charset=utf-8', content: writeCsv([COLUMNS, ...lines]) },
  };
}

export default {
  page(call) {
    call.need('admin');
    const title = label(call, 'menu_import');
    const about = words(
      `The file is one like the export, with the columns ${COLUMNS.join(', ')}. New subjects come paused, until they have a section; scenarios that are there already stay as they are.`,
      `Le fichier a la forme de l’export, avec les colonnes ${COLUMNS.join(', ')}. Les nouveaux sujets arrivent en pause, le temps de leur donner une rubrique ; les scénarios existants ne changent pas.`,
    );
    const onclick = js`showQIVDialog('ajax.php?mod=coll&action=import_form', null, 'coll_import', ${title}, ${{ modal: true, validateLabel: label(call, 'main_import') }})`;
    return {
      right: html`${header(title)}
        <div class="classic-prose">
          <p>${call.say(about)}</p>
          ${buttonBar([{ label: call.say(words('Import a file', 'Importer un fichier')), icon: 'upload', look: 'main', onclick }])}
        </div>`,
    };
  },

  import_form: (call) => ({
    html: form(
      'coll_import_form',
      { mod: 'coll', action: 'import_file' },
      field(
        { name: 'file', label: call.say(words('CSV file', 'Fichier CSV')) },
        html`<input type="file" id="file" name="file" accept=".csv,text/csv" />`,
      ),
    ),
  }),

  async import_file(call) {
    call.need('admin');
    const { file } = call.body;
    // A browser form sent without a choice still brings a file with an empty name, which the
    // second test catches.
    if (!(file instanceof File) || !file.name)
      return refuse(call, words('Choose a file.', 'Choisissez un fichier.'), 'file');
    // A file without lines leaves `heads` as an empty list, which then fails the comparison with
    // the columns.
    const [heads = [], ...lines] = readCsv(decodeText(await file.arrayBuffer()));
    if (heads.join() !== COLUMNS.join())
      return refuse(
        call,
        words('This is no export of a collection.', 'Ce fichier n’est pas un export de collecte.'),
      );
    const personOf = (login?: string) => subscribers(call).find((person) => person.login === login);
    // The query may be empty; the other three cells may not.
    const faulty = lines.find(([login, subject, scenario]) => !personOf(login) || !subject || !scenario);
    if (faulty)
      return refuse(
        call,
        words(
          `This line lacks a name or a known subscriber: “${faulty.join(', ')}”. Nothing was imported.`,
          `Il manque un nom ou un abonné connu à cette ligne : « ${faulty.join(', ')} ». Rien n’a été importé.`,
        ),
      );
    let added = 0;
    for (const [login, subjectName = '', name = '', containing = ''] of lines) {
      const subscriber = personOf(login)!.id;
      // Only this subscriber's subjects are searched, so two people can each have a subject of the
      // same name.
      const subject =
        subjectsOf(call, subscriber).find((known) => known.name === subjectName) ??
        call
          .table('subjects')
          .add({ name: subjectName, description: '', subscriber, section: '', active: 0 });
      // A taken name is skipped even when the file has another query for it.
      if (isTaken(name, scenariosOf(call, subject))) continue;
      // The blank values come first so that the file's cells replace them. An empty query makes
      // the scenario exhaustive: `ann,Energy,Prices,` is added with `exhaustive: true`.
      call
        .table('scenarios')
        .add({ ...blankScenario(subject.id), name, containing, exhaustive: !containing });
      added++;
    }
    // Each line is either added or skipped, so 10 lines with 7 added leave 3.
    const known = lines.length - added;
    const outcome = words(
      `New scenarios: ${added}. Left out, because they were there already: ${known}.`,
      `Nouveaux scénarios : ${added}. Laissés de côté, car déjà présents : ${known}.`,
    );
    return {
      // Whoever has closed the form is somewhere else by now, and is told there that the import has ended.
      js: js`if (Qiv.one('#coll_import_form')) {
          Qiv.setCurrentModule({ mod: 'coll', section: 'navigate' });
          showInformDialog(${call.say(outcome)}, () => { Qiv.one('.coll-form')?.focus(); }, ${label(call, 'menu_import')});
        }`,
    };
  },
} satisfies ClassicModule;
