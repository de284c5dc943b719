/*
 * Answers three small panels as HTML: the browser bookmarks, a few words about the platform, and
 * the list of the person's background jobs. None of them takes fields of its own from the request
 * or changes anything here; the jobs come from jobsOf, and this code only turns them into rows.
 */
import { bookmarks } from '../../capture/bookmarks';
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { jobsOf } from '../../domain/jobs';
import { dateTime } from '../pieces/page';
import { status, table } from '../pieces/table';

export default {
  browser_ext: (call) => ({ html: html`<div class="classic-prose">${bookmarks(call)}</div>` }),

  about: (call) => ({
    html: html`<div class="classic-prose">
      <p>
        <b>Korvane</b> ·
        ${call.say(words('Business intelligence, shared', 'L’intelligence économique, partagée'))}
      </p>
      <p>
        ${call.say(words('This platform is a stand-in with invented data.', 'Cette plateforme est une doublure aux données inventées.'))}
      </p>
    </div>`,
  }),

  /** The person's background jobs. */
  jobs: (call) => ({
    html: table(jobsOf(call), [
      { title: call.say(words('Job', 'Tâche')), cell: ({ name }) => call.say(name) },
      {
        title: call.say(words('Started', 'Lancée le')),
        // Goes through dateTime with the call, which the formatting gets as its context.
        cell: ({ started }) => dateTime(call, started),
      },
      {
        title: call.say(words('State', 'État')),
        // A job has two states here: whatever isn't done is shown as running, so there is no
        // separate mark for one that failed.
        cell: ({ isDone }) =>
          isDone
            ? status(call.say(words('Done', 'Terminée')), 'good')
            : status(call.say(words('Running', 'En cours'))),
      },
    ]),
  }),
} satisfies ClassicModule;
