/*
 * Renders the first statistics page: a table with one row for each kind of content and the number
 * of records the platform holds, counted when the page is asked for.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { label } from '../pieces/labels';
import { header } from '../pieces/page';
import { table } from '../pieces/table';
import { statsMenu } from './activity';

/**
 * Each pair joins a table's name, passed to call.table, with the words shown for it, and the rows
 * keep this order. The const assertion keeps the names as literal types instead of plain strings.
 */
const COUNTED = [
  ['capitalized-documents', words('Documents', 'Documents')],
  ['sources', words('Sources', 'Sources')],
  ['entities', words('Entities', 'Entités')],
  ['dashboards', words('Pages', 'Pages')],
  ['newsletters', words('Newsletters', 'Newsletters')],
  ['comments', words('Comments', 'Commentaires')],
  ['users', words('Users', 'Utilisateurs')],
] as const;

export default {
  page: (call) => ({
    left: statsMenu(call),
    right: html`${header(label(call, 'stats_section_activity'))}
    ${table(COUNTED, [
      {
        title: call.say(words('The platform holds', 'La plateforme contient')),
        cell: ([, name]) => call.say(name),
      },
      {
        title: call.say(words('Number', 'Nombre')),
        cell: ([resource]) => call.table(resource).all().length.toLocaleString(call.language),
        atEnd: true,
      },
    ])}`,
  }),
} satisfies ClassicModule;
