import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import type { User } from '../../data/types';

const chosen = new WeakMap<User, string>();

/** The section whose rules the person looked at last; "0" is the whole plan. */
export const currentSection = ({ user, table }: Call) => table('rubriques').get(chosen.get(user))?.id ?? '0';

export default {
  page({ user, asked }) {
    chosen.set(user, asked.text('id_rubrique'));
    return {};
  },
} satisfies ClassicModule;
