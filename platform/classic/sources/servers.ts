import type { ClassicModule } from '../../core/classic-module';
import { words } from '../../core/words';
import { OWN_SERVER, serverOf, servers } from '../../data/sources';
import { refuse } from '../pieces/answers';

export default {
  getServersData: () => ({ YUIParam: { servers, default_server: OWN_SERVER, data: {} } }),

  /** All servers keep their sources in one table here, so there is nothing to fetch. */
  update_sources: (call) =>
    call.asked.has('db') && !serverOf(call.asked.text('db'))
      ? refuse(call, words('There is no such server.', 'Ce serveur n’existe pas.'))
      : {},
} satisfies ClassicModule;
