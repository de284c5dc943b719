import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { asText, isRecord } from '../../core/form';
import type { User } from '../../data/types';

const ENVELOPE = new Set(['pos', 'includeJS', 'returnJSON']);

const places = new WeakMap<User, object>();

/** Where the person was last in the classic pages. */
export const lastPlace = (user: User) => places.get(user);

/** The client begins at the start of the dissemination, and names another of its pages in a field of its own. */
export const askedSection = ({ asked }: Call) =>
  asked.text(asked.text('section') === 'init_validate' ? 'linked' : 'section');

/** A page of the panes is a place, and so is a `current_path`. An action isn't: coming back would repeat it. */
export function rememberPlace({ asked, body, user }: Call): void {
  if (asked.has('current_path')) {
    const path: unknown = JSON.parse(asked.texts('current_path')[0] ?? 'null');
    if (isRecord(path)) places.set(user, path);
  } else if (asked.has('pos') && !asked.has('action')) {
    const fields = Object.entries(body).filter(([name]) => !ENVELOPE.has(name));
    places.set(user, Object.fromEntries(fields.map(([name, value]) => [name, asText(value)])));
  }
}

export default { set_path: () => ({}), set_current_path: () => ({}) } satisfies ClassicModule;
