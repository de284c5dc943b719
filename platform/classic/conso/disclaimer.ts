import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import type { User } from '../../data/types';
import { buttonBar } from '../pieces/page';

/** The people of the sample data have all accepted, until an administrator asks again. */
const due = new WeakSet<User>();

const SHOW = "QivClassic.use('qivDisclaimer', () => new qivDisclaimer());";

/** What the page runs for somebody who has yet to accept. */
export const disclaimerScript = (user: User) => (due.has(user) ? SHOW : '');

export const askAgainButton = (call: Call) =>
  buttonBar([
    {
      label: call.say(
        words(
          'Ask everybody on the analysts’ page to accept the terms',
          'Demander à tous les analystes d’accepter les conditions',
        ),
      ),
      onclick:
        "this.disabled = true; Qiv.IOTOOLS.jsonRequest('ajax.php?mod=conso&action=disclaimer_reset', { method: 'POST', on: { complete: () => (this.disabled = false) } })",
    },
  ]);

export default {
  disclaimer_read({ user }) {
    due.delete(user);
    return {};
  },

  disclaimer_reset(call) {
    call.need('admin');
    for (const user of call.table('users').all()) due.add(user);
    return { js: SHOW };
  },
} satisfies ClassicModule;
