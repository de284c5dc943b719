import type { Call } from '../core/call';
import { asText } from '../core/form';
import { flag, listOf, many, number, readId, text } from '../core/fields';
import { resource } from '../core/resource';
import { Refusal } from '../core/refusal';
import {
  createSources,
  OWN_SERVER,
  serverOf,
  servers,
  sourceTypes,
  type CollectedSource,
} from '../data/sources';
import { dropFromRules } from '../domain/rule-uses';
import { askedServer, categoryOf, offerOf, tree } from '../sources/catalogue';
import { exportSources } from '../sources/export';
import { keepSettings, problemsOf, READ_ONLY } from '../sources/settings';

declare module '../core/resource' {
  interface Resources {
    sources: CollectedSource;
  }
}

/** The sources that a form names. */
function named(call: Call, name: string): CollectedSource[] {
  call.need('editor');
  return many('sources')(call.body[name], call.data).map((id) => call.find('sources', id));
}

/** Handles those of the named sources that may be changed, and answers how many they were. */
const handled = (name: string, change: (source: CollectedSource, call: Call) => void) => (call: Call) => {
  const sources = named(call, name).filter(({ readOnly }) => !readOnly);
  for (const source of sources) change(source, call);
  return sources.length;
};

/** What was chosen among the sources does without one. A scenario of this source alone would now ask all of them: it is paused. */
function forget({ id }: CollectedSource, call: Call): void {
  const others = (sources: string[]) => sources.filter((source) => source !== id);
  for (const bouquet of call.table('bouquets').all()) bouquet.sources = others(bouquet.sources);
  for (const scenario of call.table('scenarios').all()) {
    if (scenario.sources.join() === id && scenario.active > 0) scenario.active = 0;
    scenario.sources = others(scenario.sources);
  }
  dropFromRules(call, (key, value) => key === 'article_source' && value === id);
}

/** Documents and statistics name their sources by the sample world's list, which keeps those that were deleted. */
function tellWorld({ id, name, url, status }: CollectedSource, { world, language }: Call): void {
  const values = { name, url, active: status === 1 };
  const known = world.sources.find((source) => source.id === id);
  if (known) Object.assign(known, values);
  else world.sources.push({ id, type: 'web', lang: language, country: '', sectorId: null, ...values });
}

export default resource('sources', {
  type: 'Source',
  rows: createSources,
  relations: { tags: 'hashtags' },
  show: (source) => ({
    // The form reads the answer as it comes.
    id: source.id,
    sourceKey: source.id,
    serverType: serverOf(source.serverId)?.type ?? '',
    readOnly: source.readOnly ?? false,
    // The partner's server knows it under the same number.
    remoteId: source.serverId > 0 ? Number(source.id) : 0,
  }),
  filters: {
    status: ({ status }, [wanted]) => wanted === 'all' || (status === 1) === (wanted === 'enabled'),
    server_id: ({ serverId }, ids) => ids.includes(String(serverId)),
    ids: ({ id }, ids) => ids.includes(id),
    keys: ({ id }, keys) => keys.includes(id),
    /** A node of the source tree: a hashtag, "none" for no hashtag, a category or a type. */
    value(source, [value], { query }) {
      if (query.text('mode') === 'tag')
        return value === 'none' ? source.tags.length === 0 : source.tags.includes(value!);
      return query.text('type') === 'category' ? categoryOf(source) === value : source.mode === value;
    },
  },
  pageSize: 15,
  order: () => 'name',
  sorts: { mode: ({ mode }, call) => (sourceTypes[mode] ? call.say(sourceTypes[mode].label) : mode) },
  write: (call, source) => call.may('editor') && !source?.readOnly,
  accepts: {
    name: text({ required: true }),
    url: text({ max: 4000 }),
    mode: text({ required: true }),
    serverId: number(),
    tags: many('hashtags'),
    status: (value, data) => (flag()(value, data) ? 1 : 0),
  },
  blank: ({ world, body }) => ({
    name: '',
    url: '',
    mode: asText(body.sourceTypeKey),
    serverId: OWN_SERVER,
    x_options: {},
    tags: [],
    creation: world.now,
    modification: world.now,
    status: 1 as const,
  }),
  // The catalogue's forms name their type. What comes from the bookmarklet is taken as it is.
  check: (source, call) => (call.body.sourceTypeKey ? problemsOf(source, call) : {}),
  saved(source, call) {
    source.modification = call.world.now;
    tellWorld(source, call);
    keepSettings(source, call.body);
  },
  removed: forget,
  actions: {
    'GET /servers': () => servers,
    'GET /tree': tree,
    'GET /server/:server/sync': ({ query }) => ({ synchronized: query.text('remoteId') }),
    'GET /categories': (call) => ({
      categories: Object.fromEntries(offerOf(askedServer(call.request), call).map(({ key }) => [key, {}])),
    }),
    'GET /types': (call) =>
      Object.fromEntries(
        offerOf(askedServer(call.request), call).flatMap(({ types }) => Object.entries(types)),
      ),
    // A real server would lead the user to the network's own page first.
    'POST /ticket': ({ user }) => ({ ticket: crypto.randomUUID(), account: `@${user.login}` }),
    'POST /export': exportSources,
    'POST /toggle'(call) {
      const status: 0 | 1 = flag()(call.body.status, call.data) ? 1 : 0;
      const sources = named(call, 'ids');
      const switched = sources.filter(({ readOnly, mode }) => !readOnly && mode !== 'script');
      for (const source of switched) tellWorld(Object.assign(source, { status }), call);
      return { error: sources.length - switched.length };
    },
    'POST /reset': handled('id', (source, { world }) => (source.resetAt = world.now)),
    'POST /delete'(call) {
      call.need('editor');
      const ids = listOf(readId)(call.body.id, call.data);
      const handled = ids.filter((id) => !call.table('sources').get(id)?.readOnly);
      for (const id of handled) call.removeById('sources', id);
      return handled.length || call.say(READ_ONLY);
    },
    /** One id is given all its hashtags; a list of ids gets some more. */
    'POST /update-hashtags'(call) {
      const tags = many('hashtags')(call.body.hashtags, call.data);
      if (named(call, 'ids').some(({ readOnly }) => readOnly)) throw new Refusal(403, READ_ONLY);
      const keeps = Array.isArray(call.body.ids);
      return handled(
        'ids',
        (source) => (source.tags = [...new Set([...(keeps ? source.tags : []), ...tags])]),
      )(call);
    },
  },
});
