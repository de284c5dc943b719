/*
 * Shows the topics of all users in one table, with a choice of owner above it and a delete button
 * in each row. `page` demands the admin right and builds everything anew from the tables of
 * dashboards and users. The chosen owner arrives as `my_user` and narrows the rows, while the
 * choice itself is made from all topics.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { labelled, words } from '../../core/words';
import { ownersOf, widgetsOf } from '../../domain/topic-pages';
import { options } from '../pieces/form';
import { label } from '../pieces/labels';
import { buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { table } from '../pieces/table';

export default {
  /** Everybody's topics. */
  page(call) {
    call.need('admin');
    // Blank stands for everybody, like the value of the first option.
    const chosen = call.asked.text('my_user');
    // A page with a parent belongs to a topic and isn't listed as one.
    const topics = call.table('dashboards').filter(({ parentId }) => !parentId);
    // Users without a topic aren't offered. This looks at the unfiltered topics, so the other
    // owners can still be chosen once one is selected. A topic with two owners shows up under
    // either.
    const owners = call.table('users').filter(({ id }) => topics.some((page) => page.owners.includes(id)));
    const owner = label(call, 'stats_myspace_owner');
    const selector = html`<div class="classic-search">
      <select class="form-control" id="my_user" aria-label="${owner}" onchange="onChangeMyAdminSelect()">
        <option value="">${call.say(words('Everybody', 'Tout le monde'))}</option>
        ${options(Object.fromEntries(owners.map(({ id, name }) => [id, name])), chosen)}
      </select>
    </div>`;
    return {
      jsFiles: ['scripts/qivSpaceStatic.js'],
      right: html`${header(call.say(words('Topics by owner', 'Sujets par propriétaire')), '', selector)}
      ${table(
        topics.filter((page) => !chosen || page.owners.includes(chosen)),
        [
          { title: label(call, 'stats_myspace_topic'), cell: ({ name }) => name },
          { title: owner, cell: (page) => ownersOf(page, call) },
          {
            title: label(call, 'stats_myspace_widgets'),
            cell: (page) => widgetsOf(page, call).length,
            atEnd: true,
          },
          {
            title: label(call, 'main_actions'),
            atEnd: true,
            cell: ({ id, name }) =>
              buttonBar([
                {
                  label: labelled(call, label(call, 'main_delete'), name),
                  icon: 'trash',
                  look: 'icon',
                  onclick: js`deleteSpaceArea(${id})`,
                },
              ]),
          },
        ],
        call.say(words('There is no topic.', 'Il n’y a aucun sujet.')),
      )}`,
    };
  },

  // Takes the topic's id as `id_area` and answers with nothing to draw; the shorter table comes
  // with the next `page`.
  deleteArea(call) {
    call.removeById('dashboards', call.asked.text('id_area'));
    return {};
  },
} satisfies ClassicModule;
