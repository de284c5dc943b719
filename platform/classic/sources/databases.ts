/*
 * Answers with an admin page that lists the source servers in one table, with the kind of each,
 * the number of sources that name it and a button to refresh it. The table of sources is read
 * once, and the cell of each row then filters that array by `serverId`. The button hands the
 * server's id to the client's `updateSourcesList`.
 */
import type { ClassicModule } from '../../core/classic-module';
import { html } from '../../core/html';
import { labelled, words } from '../../core/words';
import { servers, type SourceServer } from '../../data/sources';
import { label } from '../pieces/labels';
import { buttonBar, header } from '../pieces/page';
import { js } from '../pieces/script';
import { table } from '../pieces/table';

/**
 * The first flag that holds decides: a server with both `saas` and `script` counts as a cloud
 * service, and `type` matters when neither is set.
 */
function kindOf({ saas, script, type }: SourceServer) {
  if (saas) return words('Cloud service', 'Service en ligne');
  if (script) return words('Scripts', 'Scripts');
  return type ? words('Media search', 'Recherche de médias') : words('Index', 'Index');
}

const REFRESH = words('Refresh its sources', 'Actualiser ses sources');

export default {
  page(call) {
    call.need('admin');
    const sources = call.table('sources').all();
    const refresh = ({ id, name }: SourceServer) =>
      buttonBar([
        {
          label: labelled(call, call.say(REFRESH), name),
          icon: 'refresh',
          look: 'icon',
          onclick: js`updateSourcesList(${id})`,
        },
      ]);
    return {
      right: html`${header(label(call, 'sources_section_databases'))}
      ${table(servers, [
        { title: label(call, 'bm_name'), cell: ({ name }) => name },
        { title: call.say(words('Kind', 'Nature')), cell: (server) => call.say(kindOf(server)) },
        {
          title: label(call, 'sources_module_name'),
          cell: ({ id }) => sources.filter(({ serverId }) => serverId === id).length,
          atEnd: true,
        },
        { title: label(call, 'main_actions'), cell: refresh, atEnd: true },
      ])}`,
    };
  },
} satisfies ClassicModule;
