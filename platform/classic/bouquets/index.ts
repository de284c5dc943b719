/*
 * Draws the screen of bouquets: a menu of them on the left, and on the right either a table of
 * them all or the sources of a single one. The choice lives in the request alone: menu entries and
 * names in the table call `goTo` with an `id_bouquet`, and `page` draws both panes again from it.
 * Nothing is changed here.
 */
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { html } from '../../core/html';
import { words } from '../../core/words';
import { label } from '../pieces/labels';
import { header, sideMenu } from '../pieces/page';
import { goTo } from '../pieces/script';
import { status, table } from '../pieces/table';

const NAME = words('Name', 'Nom');

const open = (id: string) => goTo({ mod: 'bouquets', id_bouquet: id });

const overview = (call: Call) =>
  html`${header(label(call, 'bouquets_module_name'))}
  ${table(call.table('bouquets').all(), [
    { title: call.say(NAME), cell: ({ id, name }) => html`<a href="#" onclick="${open(id)}">${name}</a>` },
    { title: call.say(words('Sources', 'Sources')), cell: ({ sources }) => sources.length, atEnd: true },
  ])}`;

/**
 * The rows follow the order of the world's sources, not that of the bouquet's own list. An id in
 * the bouquet that belongs to no source gives no row, and with no rows at all the last argument of
 * `table` is the text for it.
 */
function sourcesOf(call: Call, id: string) {
  const { name, sources } = call.find('bouquets', id);
  const [on, off] = [words('Active', 'Active'), words('Paused', 'En pause')].map((text) => call.say(text));
  return html`${header(name, label(call, 'bouquets_module_name'))}
  ${table(
    call.world.sources.filter((source) => sources.includes(source.id)),
    [
      { title: call.say(NAME), cell: (source) => source.name },
      { title: call.say(words('Address', 'Adresse')), cell: ({ url }) => url },
      {
        title: call.say(words('State', 'État')),
        cell: ({ active }) => (active ? status(on!, 'good') : status(off!)),
      },
    ],
    call.say(words('This bouquet has no source.', 'Ce bouquet n’a aucune source.')),
  )}`;
}

export default {
  page(call) {
    // With no bouquet chosen this is empty: no entry is marked, "All" is, and the right pane shows
    // the overview.
    const chosen = call.asked.text('id_bouquet');
    const entries = call
      .table('bouquets')
      .all()
      .map(({ id, name, sources }) => ({
        label: name,
        count: sources.length,
        selected: id === chosen,
        onclick: open(id),
      }));
    return {
      left: sideMenu('bouquets', label(call, 'bouquets_module_name'), [
        { label: call.say(words('All', 'Tous')), selected: !chosen, onclick: goTo({ mod: 'bouquets' }) },
        ...entries,
      ]),
      right: chosen ? sourcesOf(call, chosen) : overview(call),
    };
  },
} satisfies ClassicModule;
