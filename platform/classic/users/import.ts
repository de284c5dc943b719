/*
 * Imports readers from an uploaded file with one person per line. The page puts an uploader on the
 * screen that posts to `import_users`, and its callback shows the error or refreshes the list.
 * `import_users` checks the whole file before it adds the first person, so a line that can't be
 * read leaves the table as it was. Known addresses are skipped, not refused, and their names go
 * back in the outcome.
 */
import { File } from 'node:buffer';
import type { ClassicModule } from '../../core/classic-module';
import { isHeadOfPeople, isSameAddress, keepReachable } from '../../domain/people';
import { decodeText, readCsv } from '../../core/csv';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { refuse } from '../pieces/answers';
import { header } from '../pieces/page';
import { js, script } from '../pieces/script';
import { groupMenu, IMPORT } from './index';

const FORM = words(
  'Each line of the file names one reader: name;e-mail address;job',
  'Chaque ligne du fichier désigne un lecteur : nom;adresse e-mail;fonction',
);

/**
 * Unlike the test in identity.ts, this one bars semicolons too, since they part the fields:
 * "a;b@c" fails.
 */
const E_MAIL = /^[^@\s;]+@[^@\s;]+$/;
/**
 * Lines are read one by one, so a person has to fit on one line. A line that yields no row gives
 * an empty list.
 */
const partsOf = (line: string) => (readCsv(line)[0] ?? []).map((part) => part.trim());

export default {
  // The empty id marks "Everybody" in the menu. The upload may end after the person has moved on,
  // so the callback looks at what is on screen: from this page it goes to the list, elsewhere in
  // the module it reloads, and in another module it leaves the view alone.
  page: (call) => ({
    jsFiles: ['scripts/qivDDFileUploader.js'],
    left: groupMenu(call, ''),
    right: html`${header(call.say(IMPORT), call.say(FORM))}
      <div id="people_file"></div>
      ${script(js`{
        const uploader = new DDFileUploader({
          url: '/ajax.php',
          requestParams: { mod: 'users', action: 'import_users' },
          uploadCallback(answer) {
            const { respType, YUIParam } = JSON.parse(answer);
            if (respType !== 'OK') {
              uploader.labels.error_details = YUIParam.error;
              uploader.onError();
            } else if (Qiv.one('#people_file')) Qiv.getView().requestContent('mod=users&section=users');
            else if (Qiv.getCurrentModule() === 'users') Qiv.getView().reload();
            if (YUIParam?.outcome) showInformDialog(YUIParam.outcome, null, ${call.say(IMPORT)});
          },
        });
        Qiv.one('#people_file').append(uploader.render());
      }`)}`,
  }),

  /** Whoever is known already stays as he is. */
  async import_users(call) {
    const { file } = call.body;
    // Without an uploaded file the text is '', and splitting that still gives one empty line, so
    // `lines[0]` exists in every case.
    const lines = (file instanceof File ? decodeText(await file.arrayBuffer()) : '').split(/\r?\n/);
    // It still counts where a line can't be read.
    if (isHeadOfPeople(partsOf(lines[0]!))) lines[0] = '';
    const people = lines.map(partsOf).filter((parts) => parts.length > 0);
    if (people.length === 0) return refuse(call, FORM);
    // The job may be missing, but the name and the address may not.
    const isWrong = ([name, email = '']: string[]) => !name || !E_MAIL.test(email);
    // This searches `lines`, not `people`, so that blank lines and the heading count. If the third
    // line is the first bad one, findIndex gives 2 and the message says 3. If none is bad, -1 + 1
    // gives 0, which passes the test below.
    const wrong = lines.findIndex((line) => line.trim() && isWrong(partsOf(line))) + 1;
    if (wrong) {
      const problem = words(
        `Line ${wrong} can’t be read: nobody was imported.`,
        `La ligne ${wrong} est illisible : personne n’a été importé.`,
      );
      return refuse(call, problem);
    }
    const users = call.table('users');
    const known: string[] = [];
    for (const [name = '', email = '', job = ''] of people) {
      // The table is searched afresh for each person, after the earlier ones were added. An
      // address that stands twice in the file is therefore imported once, and its second line
      // lands in `known`.
      if (users.find((user) => isSameAddress(user.email, email))) {
        known.push(name);
        continue;
      }
      const account = { role: 'reader', login: email, lang: call.language } as const;
      // `preferences` must be a new object for each person, because `setPreference` writes into
      // it. One object shared by the loop would give everybody the same habits.
      const person = { name, email, job, ...account, avatar: '', preferences: {}, follows: [] };
      keepReachable(users.add(person), call);
    }
    if (known.length === 0) return {};
    // With five people in the file and two known, this says three. The names listed after it are
    // those in the file, which may differ from the ones in the table.
    const outcome = words(
      `New people: ${people.length - known.length}. Left out, because their address is known already:`,
      `Nouvelles personnes : ${people.length - known.length}. Laissées de côté, car leur adresse est déjà connue :`,
    );
    return { YUIParam: { outcome: html`${call.say(outcome)} ${known.join(', ')}.` } };
  },
} satisfies ClassicModule;
