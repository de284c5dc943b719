/** What each source server offers, and the tree of all sources. */
import type { FastifyRequest } from 'fastify';
import type { Call } from '../core/call';
import {
  OWN_SERVER,
  serverOf,
  servers,
  sourceCategories,
  sourceTypes,
  type CollectedSource,
  type SourceServer,
} from '../data/sources';

export const categoryOf = ({ mode }: CollectedSource) => sourceTypes[mode]?.category ?? 'other';

/** The server that a request was passed on to; otherwise the platform's own. */
export const askedServer = ({ originalUrl }: FastifyRequest) =>
  serverOf(/^\/crn\/([^/?]+)\//.exec(originalUrl)?.[1] ?? OWN_SERVER) ?? serverOf(OWN_SERVER)!;

const SHARED_PICTURES: Record<string, string> = { qiv_news: 'press', custom: 'rss' };

export const pictureOf = (type: string) =>
  `/m/fenwold/cairnel/assets/img/sourcetype/${SHARED_PICTURES[type] ?? type}.svg`;

/** The categories of a server with their types. One that runs scripts has nothing else. */
export function offerOf(server: SourceServer, call: Call) {
  const types = Object.entries(sourceTypes)
    .filter(([key]) => !server.script || key === 'script')
    .map(([key, { category, label, enabled }]) => ({
      key,
      category,
      label: call.say(label),
      icon: pictureOf(key),
      enabled: key === 'script' ? server.script : enabled,
    }));
  return Object.entries(sourceCategories)
    .map(([key, label]) => ({
      key,
      label: call.say(label),
      types: Object.fromEntries(
        types.filter(({ category }) => category === key).map((type) => [type.key, type]),
      ),
    }))
    .filter((category) => Object.keys(category.types).length > 0);
}

function branchOf(server: SourceServer, call: Call) {
  const own = call.table('sources').filter(({ serverId }) => serverId === server.id);
  const categories = offerOf(server, call).flatMap(({ key, label, types: all }) => {
    const types = Object.values(all)
      .map((type) => ({ ...type, count: own.filter(({ mode }) => mode === type.key).length }))
      // The media library takes no new sources.
      .filter(({ enabled, count }) => count > 0 || (enabled && server.type === ''));
    const count = types.reduce((sum, type) => sum + type.count, 0);
    const byKey = Object.fromEntries(types.map((type) => [type.key, type]));
    return types.length > 0 ? [[key, { label, count, types: byKey }] as const] : [];
  });
  return { ...server, count: own.length, categories: Object.fromEntries(categories) };
}

/** As the keys of a record, the ids would lose their order: the platform's own server comes first. */
export const tree = (call: Call) => ({
  count: call.table('sources').all().length,
  servers: Object.fromEntries(servers.map((server) => [`server${server.id}`, branchOf(server, call)])),
});
