import type { Call } from '../core/call';
import { flag, many, number, text } from '../core/fields';
import { resource } from '../core/resource';
import {
  createSources,
  OWN_SERVER,
  serverOf,
  servers,
  sourceTypes,
  type CollectedSource,
} from '../data/sources';

declare module '../core/resource' {
  interface Resources {
    sources: CollectedSource;
  }
}

const categoryNames = [...new Set(Object.values(sourceTypes).map(({ category }) => category))];
const categoryOf = ({ mode }: CollectedSource) => sourceTypes[mode]?.category ?? 'other';

/** The types that the client asks for, with their names in the person's language. */
const typesIn = (call: Call) =>
  Object.entries(sourceTypes).map(([key, type]) => ({ ...type, key, label: call.say(type.label) }));

/** The sources of each server by category and type, with the numbers that the source tree shows. */
function tree(call: Call) {
  const sources = call.table('sources').all();
  const types = typesIn(call);
  const branches = servers.map((server) => {
    const own = sources.filter(({ serverId }) => serverId === server.id);
    const branch = (name: string) => ({
      count: own.filter((source) => categoryOf(source) === name).length,
      types: Object.fromEntries(
        types
          .filter(({ category }) => category === name)
          .map(({ key, label, icon }) => [
            key,
            { label, icon, count: own.filter(({ mode }) => mode === key).length },
          ]),
      ),
    });
    const categories = Object.fromEntries(categoryNames.map((name) => [name, branch(name)]));
    return [server.id, { ...server, count: own.length, categories }] as const;
  });
  return { count: sources.length, servers: Object.fromEntries<unknown>(branches) };
}

/** Handles the sources that a form names, and answers how many there were. */
const handled = (name: string, change: (source: CollectedSource, call: Call) => void) => (call: Call) => {
  call.need('editor');
  const sources = many('sources')(call.body[name], call.data).map((id) => call.find('sources', id));
  for (const source of sources) change(source, call);
  return sources.length;
};

/** Documents, bouquets and statistics name their sources by the sample world's list. */
function tellWorld({ id, name, url, status }: CollectedSource, { world, language }: Call): void {
  const values = { name, url, active: status === 1 };
  const known = world.sources.find((source) => source.id === id);
  if (known) Object.assign(known, values);
  else world.sources.push({ id, type: 'web', lang: language, country: '', sectorId: null, ...values });
}

const columns = new Set([
  'id',
  'name',
  'mode',
  'serverId',
  'url',
  'tags',
  'status',
  'remoteId',
  'sourceType',
]);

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
  write: 'editor',
  accepts: {
    name: text({ required: true }),
    url: text({ max: 4000 }),
    mode: text({ required: true }),
    serverId: number(),
    tags: many('hashtags'),
    status: (value, data) => (flag()(value, data) ? 1 : 0),
  },
  blank: ({ world }) => ({
    name: '',
    url: '',
    mode: '',
    serverId: OWN_SERVER,
    x_options: {},
    tags: [],
    creation: world.now,
    modification: world.now,
    status: 1 as const,
  }),
  saved(source, call) {
    const { body, world } = call;
    source.modification = world.now;
    tellWorld(source, call);
    // Whatever else a form sends belongs to the type of the source.
    for (const [name, value] of Object.entries(body)) if (!columns.has(name)) source.x_options[name] = value;
  },
  actions: {
    'GET /servers': () => servers,
    'GET /tree': tree,
    'GET /server/:server/sync': ({ query }) => ({ synchronized: query.text('remoteId') }),
    'GET /categories': () => ({
      categories: Object.fromEntries(categoryNames.map((name) => [name, {}])),
    }),
    'GET /types': (call) => Object.fromEntries(typesIn(call).map(({ key, ...type }) => [key, type])),
    'POST /ticket': () => ({ ticket: crypto.randomUUID() }),
    'POST /toggle': (call) => {
      const status = flag()(call.body.status, call.data) ? 1 : 0;
      handled('ids', (source) => (source.status = status))(call);
      return { error: 0 };
    },
    'POST /reset': handled('id', () => {}),
    'POST /delete': handled('id', (source, call) => call.remove('sources', source)),
    'POST /update-hashtags'(call) {
      const tags = many('hashtags')(call.body.hashtags, call.data);
      return handled('ids', (source) => (source.tags = tags))(call);
    },
  },
});
