/*
 * Lists the topics that `topicsOf` yields for the user as a table of links, where the topic's id
 * stands in the fragment of the address. With no topics, a sentence takes the place of the rows.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { topicsOf } from '../../domain/topic-pages';
import { label } from '../pieces/labels';
import { header } from '../pieces/page';
import { table } from '../pieces/table';

export default {
  /** The client shows the portal's topics above it. */
  page: (call) => ({
    right: html`${header(label(call, 'space_module_name'))}
    ${table(
      topicsOf(call),
      [
        {
          title: label(call, 'stats_myspace_topic'),
          cell: ({ id, name }) => html`<a href="/m/#dashboards/${id}">${name}</a>`,
        },
      ],
      call.say(words('You have no topic yet.', 'Vous n’avez pas encore de sujet.')),
    )}`,
  }),
} satisfies ClassicModule;
