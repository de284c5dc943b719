import type { ClassicModule } from '../../classic-pages';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { isMine } from '../../pages';
import { label } from '../pieces/labels';
import { header } from '../pieces/page';
import { table } from '../pieces/table';

export default {
  page: (call) => ({
    right: html`${header(label(call, 'space_module_name'))}
    ${table(
      call.table('dashboards').filter((page) => !page.parentId && isMine(page, call)),
      [{ title: call.say(words('Topic', 'Sujet')), cell: ({ name }) => name }],
      call.say(words('You have no topic yet.', "Vous n'avez pas encore de sujet.")),
    )}`,
  }),
} satisfies ClassicModule;
