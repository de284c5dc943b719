import { bookmarks } from '../../capture/bookmarks';
import type { ClassicModule } from '../../classic-pages';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { dateTime } from '../pieces/page';
import { status, table } from '../pieces/table';

const JOBS = [
  { name: words('Export of documents', 'Export de documents'), minutesAgo: 2, isDone: false },
  { name: words('Translation of 12 documents', 'Traduction de 12 documents'), minutesAgo: 47, isDone: true },
  {
    name: words('Sending of a newsletter', "Envoi d'une lettre d'information"),
    minutesAgo: 310,
    isDone: true,
  },
];

export default {
  browser_ext: (call) => ({ html: html`<div class="classic-prose">${bookmarks(call)}</div>` }),

  about: (call) => ({
    html: html`<div class="classic-prose">
      <p>
        <b>Korvane</b> ·
        ${call.say(words('Business intelligence, shared', "L'intelligence économique, partagée"))}
      </p>
      <p>
        ${call.say(words('This platform is a stand-in with invented data.', 'Cette plateforme est une doublure aux données inventées.'))}
      </p>
    </div>`,
  }),

  /** The person's background jobs. */
  jobs: (call) => ({
    html: table(JOBS, [
      { title: call.say(words('Job', 'Tâche')), cell: ({ name }) => call.say(name) },
      {
        title: call.say(words('Started', 'Lancée le')),
        cell: (job) => dateTime(call, Date.now() / 1000 - job.minutesAgo * 60),
      },
      {
        title: call.say(words('State', 'État')),
        cell: ({ isDone }) =>
          isDone
            ? status(call.say(words('Done', 'Terminée')), 'good')
            : status(call.say(words('Running', 'En cours'))),
      },
    ]),
  }),
} satisfies ClassicModule;
