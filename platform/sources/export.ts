/*
 * Turns the list of sources into a CSV download. The request's parameters become a `Query`,
 * `matching` picks the sources by it, and each source becomes one line whose cells must stand in
 * the order of `HEAD`. The headings are written as they are, while the cells of the sources pass
 * through `harmless` first.
 */
import type { Call } from '../core/call';
import { harmless, writeCsv } from '../core/csv';
import { Query } from '../core/query';
import { words } from '../core/words';
import { serverOf, sourceTypes } from '../data/sources';

const HEAD = [
  words('Name', 'Nom'),
  words('Address', 'Adresse'),
  words('Type', 'Type'),
  words('Server', 'Serveur'),
  words('Hashtags', 'Hashtags'),
  words('Active', 'Active'),
];

/** The export names in its own way what the list is asked by. */
function listQuery({ asked }: Call): Query {
  const ids = asked.list('collection').filter((id) => id !== 'null');
  // Sources picked by id win: the other filters are then left unread.
  if (ids.length > 0) return new Query({ ids });
  // Both flags or neither mean no filter by status; `active` alone gives 'enabled', `inactive`
  // alone 'disabled'.
  const [active, inactive] = [asked.flag('active'), asked.flag('inactive')];
  return new Query({
    mode: asked.text('type'),
    type: asked.text('subtype'),
    value: asked.text('value'),
    server_id: asked.number('serverId') ? asked.text('serverId') : '',
    q: asked.texts('search'),
    status: active === inactive ? 'all' : active ? 'enabled' : 'disabled',
  });
}

export function exportSources(call: Call): Response {
  const lines = call
    .matching('sources', call.table('sources').all(), listQuery(call))
    .map(({ name, url, mode, serverId, tags, status }) => [
      name,
      url,
      sourceTypes[mode] ? call.say(sourceTypes[mode].label) : mode,
      serverOf(serverId)?.name ?? '',
      tags.map((id) => call.table('hashtags').get(id)?.value).join('|'),
      String(status),
    ]);
  return new Response(
    writeCsv([HEAD.map((title) => call.say(title)), ...lines.map((line) => line.map(harmless))]),
    {
      headers: {
        'content-type': 'text/csv; charset=utf-8',
        'content-disposition': 'attachment; filename="sources.csv"',
      },
    },
  );
}
