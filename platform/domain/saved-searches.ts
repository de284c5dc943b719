import type { Call } from '../core/call';
import type { CapturedDocument } from '../data/captured';
import { blankSearch, run, type SavedSearch } from '../data/searches';

const CRITERIA = /^filter[._](.+?)(\[\])?$/;
/** How many runs the platform remembers of a search. */
const RUNS = 5;
/** The length of the period "custom". */
export const CUSTOM_DAYS = 90;

const moments = ({ results }: SavedSearch) => Object.keys(results).map(Number);

const asked = (call: Call) => call.table('search/requests').get(call.query.text('request'));

const nowInSeconds = () => Math.floor(Date.now() / 1000);

/** In seconds. */
const VISIT = 3600;
/** Whoever looks at what is new, then at everything, and back sees the same new ones: since when, and when he looked. */
const looks = new WeakMap<SavedSearch, { since: number; at: number }>();

function currentLook(search: SavedSearch) {
  const look = looks.get(search);
  return look && nowInSeconds() - look.at < VISIT ? look : undefined;
}

/** Whether a document came after the last run of the search that is asked again. */
export function isNewToSearch({ datetimeCapitalize }: CapturedDocument, _: string[], call: Call): boolean {
  const search = asked(call);
  if (!search) return true;
  const since = currentLook(search)?.since ?? Math.max(0, ...moments(search).slice(0, -1));
  looks.set(search, { since, at: nowInSeconds() });
  return datetimeCapitalize > since;
}

/** The platform keeps some criteria under other names than those that it is asked by. */
const SAVED_AS: Partial<Record<string, string>> = { language: 'filter.lang', pertinence: 'pertinence' };

/** The same for two searches that ask for the same, in whatever order and with whatever left empty. */
const keyOf = (filters: object): string =>
  JSON.stringify(
    Object.entries(filters).toSorted(([one], [other]) => one.localeCompare(other)),
    (_name, value: unknown) => (value === '' ? undefined : value),
  );

/** The name of a filter's value, where it has one. */
type ValueName = (filter: string, value: string) => string | undefined;

function nameOf(filters: Record<string, unknown>, { user }: Call, nameValue: ValueName): string {
  const terms = [filters.search ?? [], filters['filter.hashtag'] ?? []].flat().map(String);
  if (terms.length > 0) return terms.join(' ');
  const names = Object.entries(filters).flatMap(([filter, values]) =>
    [values].flat().flatMap((value) => nameValue(filter.replace('filter.', ''), String(value)) ?? []),
  );
  if (names.length > 0) return names.join(', ');
  const isFiltered = Object.keys(filters).length > 1;
  const [en, fr] = isFiltered
    ? ['Filtered documents', 'Documents filtrés']
    : ['All documents', 'Tous les documents'];
  return user.lang === 'fr' ? fr : en;
}

function criteriaOf({ query, request }: Call): Record<string, unknown> {
  const names = [...new URL(request.url, 'http://localhost').searchParams.keys()];
  const filters = names.flatMap((name): [string, string[]][] => {
    const filter = CRITERIA.exec(name)?.[1];
    return filter ? [[SAVED_AS[filter] ?? `filter.${filter}`, query.texts(name.replace('[]', ''))]] : [];
  });
  return {
    ...(query.texts('q').length > 0 && { search: query.texts('q') }),
    ...(query.texts('status').some((status) => status !== 'all') && { status: query.texts('status') }),
    ...Object.fromEntries(filters),
    archiveConf: {
      sliderValue: query.text('sliderValue'),
      dateFrom: query.text('archiveFromValue'),
      dateTo: query.text('archiveToValue'),
      dateSince: query.text('archiveSinceValue'),
      ...(query.text('sliderValue') === 'custom' && { custom: CUSTOM_DAYS }),
    },
  };
}

/** Keeps what a search found, and answers the search as the client goes on with it. */
export function rememberSearch(documents: CapturedDocument[], call: Call, nameValue: ValueName): object {
  if (!call.query.flag('store_query')) return {};
  const table = call.table('search/requests');
  const filters = criteriaOf(call);
  const datasource = call.query.text('datasource');
  const key = keyOf(filters);
  const [, portal_route = ''] = call.query.text('portal_route').split('?');
  const own = table.filter(({ userId }) => userId === call.user.id);
  const search =
    asked(call) ??
    own.find((candidate) => candidate.datasource === datasource && keyOf(candidate.filters) === key) ??
    table.add({
      ...blankSearch,
      userId: call.user.id,
      name: nameOf(filters, call, nameValue),
      datasource,
      filters,
      config: { portal_route },
      results: {},
    });
  const look = currentLook(search);
  const last = look?.since ?? Math.max(0, ...moments(search));
  search.newDocsMode = call.query.flag('only_new');
  if (!search.newDocsMode) {
    search.newDocumentsCount = documents.filter(({ datetimeCapitalize }) => datetimeCapitalize > last).length;
    // The runs of one visit count as one, so that the last but one tells since when documents are new.
    const earlier = Object.entries(search.results).slice(0, look ? -1 : undefined);
    const latest = Object.entries(run(nowInSeconds(), documents.length));
    search.results = Object.fromEntries([...earlier, ...latest].slice(-RUNS));
  }
  const userRequest = { ...call.nested('search/requests', search), id: search.id };
  return { userRequest, archiveConf: filters.archiveConf };
}
