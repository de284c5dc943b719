/* To the news feed a dashboard is its lists of documents: those that it holds, and what is found on its subject. */
import { Consts } from '@/consts';
import type { Call } from '../core/call';
import { words } from '../core/words';
import type { Dashboard } from '../data/portal';
import { documentsOf } from '../data/widget-contents';
import { searchDocuments } from './documents';
import { widgetsOf } from './topic-pages';

/** The list of what is found stands on no page: its id is this, and its dashboard's. */
const FOUND = 9000;

export const isFeed = ({ request }: Call) => request.headers.mode === Consts.APP_LANTERNEL;

const inState = (state: string) => (document: { state: string; status: string }) =>
  document.state === state && document.status !== 'trash';

function held(dashboard: Dashboard, state: string, { table, world }: Call) {
  return documentsOf(dashboard, world)
    .flatMap(({ id }) => table('capitalized-documents').get(id) ?? [])
    .filter(inState(state));
}

/** What is processed has been taken into the platform. */
function found(dashboard: Dashboard, state: string, { table, world }: Call) {
  const ids = new Set(documentsOf(dashboard, { ...world, documents: world.found }).map(({ id }) => id));
  const taken = table('capitalized-documents').filter(({ origin }) => ids.has(origin ?? ''));
  for (const { origin } of taken) ids.delete(origin ?? '');
  const indexed =
    state === Consts.ARTICLE_UNPROCESSED ? table('indexed-documents').filter(({ id }) => ids.has(id)) : [];
  return { taken: taken.filter(inState(state)), indexed };
}

export function feedListsOf(dashboard: Dashboard, call: Call) {
  const state = Consts.ARTICLE_UNPROCESSED;
  const { taken, indexed } = found(dashboard, state, call);
  const own = widgetsOf(dashboard, call).filter(({ identifier }) => identifier === 'diff.recent');
  if (own.length === 0) return [];
  const list = (id: string | number, name: string, items: number) => ({
    '@id': `/rest/widgets/${id}`,
    '@type': own[0]!.type,
    name,
    'nb-items': items,
  });
  return [
    ...own.map(({ id, name }) => list(id, name, held(dashboard, state, call).length)),
    list(
      FOUND + Number(dashboard.id),
      call.say(words('Found on the web', 'Trouvés sur le web')),
      taken.length + indexed.length,
    ),
  ];
}

/** The documents of a list, as far as the reader left them in one state. */
export function feedDocuments(call: Call): object {
  const state = call.query.text('state') || Consts.ARTICLE_UNPROCESSED;
  const withState: Call = Object.create(call, { query: { value: call.query.with({ with_state: 'true' }) } });
  const id = Number(call.params.id);
  if (id < FOUND) {
    const dashboard = call.find('dashboards', call.find('widgets').dashboard ?? '');
    return searchDocuments('capitalized-documents', withState, held(dashboard, state, call));
  }
  const { taken, indexed } = found(call.find('dashboards', String(id - FOUND)), state, call);
  const members = [
    ...taken.map((row) => withState.item('capitalized-documents', row)),
    ...indexed.map((row) => ({ ...call.item('indexed-documents', row), state })),
  ];
  const [page, perPage] = [call.query.number('page') ?? 1, call.query.number('perPage') ?? members.length];
  return {
    '@type': 'hydra:PagedCollection',
    'hydra:totalItems': members.length,
    'hydra:member': members.slice((page - 1) * perPage, page * perPage),
  };
}
