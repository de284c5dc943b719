import { File } from 'node:buffer';
import type { ClassicModule } from '../../pages/classic-pages';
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

export default {
  page: (call) => ({
    jsFiles: ['scripts/qivDDFileUploader.js'],
    left: groupMenu(call, ''),
    right: html`${header(call.say(IMPORT), call.say(FORM))}
      <div id="people_file"></div>
      ${script(js`{
        const uploader = new DDFileUploader({
          url: '/ajax.php',
          requestParams: { mod: 'users', action: 'import_users' },
          labels: { error_details: ${call.say(FORM)} },
          uploadCallback(answer) {
            if (JSON.parse(answer).respType !== 'OK') uploader.onError();
            else if (Qiv.one('#people_file')) Qiv.getView().requestContent('mod=users&section=users');
            else if (Qiv.getCurrentModule() === 'users') Qiv.getView().reload();
          },
        });
        Qiv.one('#people_file').append(uploader.render());
      }`)}`,
  }),

  /** Whoever is known already stays as he is. */
  async import_users(call) {
    const { file } = call.body;
    const lines = (file instanceof File ? await file.text() : '').trim().split(/\s*\n\s*/);
    if (!lines.every((line) => /^[^;]+;\s*[^@\s;]+@[^@\s;]+\s*(;|$)/.test(line))) return refuse(call, FORM);
    const users = call.table('users');
    for (const line of lines) {
      const [name = '', email = '', job = ''] = line.split(';').map((part) => part.trim());
      if (users.find((user) => user.email === email)) continue;
      const account = { role: 'reader', login: email, lang: call.language } as const;
      users.add({ name, email, job, ...account, avatar: '', preferences: {}, follows: [] });
    }
    return {};
  },
} satisfies ClassicModule;
