import type { Call } from '../core/call';
import { isRecord } from '../core/form';
import type { World } from '../data/world';
import { dropFromRules, replaceInRules } from './rule-uses';

/* Where hashtags are used, and how those places follow one that is renamed, merged or deleted. */

/** What carries a hashtag, by the names under which the client asks for the numbers. */
export const carriers = {
  documents: (id: string, { table }: Call) =>
    table('capitalized-documents').filter(
      ({ hashtags, status }) => status !== 'trash' && hashtags.includes(id),
    ),
  sources: (id: string, { table }: Call) => table('sources').filter(({ tags }) => tags.includes(id)),
  entities: (id: string, { table }: Call) =>
    table('entities').filter(({ hashtags }) => hashtags.includes(id)),
  lists: (id: string, { table }: Call) => table('kdb/lists').filter(({ hashtags }) => hashtags.includes(id)),
};

/** Gives what carries a hashtag another one instead, or none. */
export function replaceOnCarriers(id: string, kept: string | null, call: Call): void {
  const replaced = (ids: string[]) => [
    ...new Set(ids.flatMap((other) => (other === id ? (kept ?? []) : other))),
  ];
  for (const row of carriers.sources(id, call)) row.tags = replaced(row.tags);
  // A deleted document isn't counted, but may be restored.
  const documents = call.table('capitalized-documents').filter(({ hashtags }) => hashtags.includes(id));
  for (const row of [...documents, ...carriers.entities(id, call), ...carriers.lists(id, call)])
    row.hashtags = replaced(row.hashtags);
}

/** Gives the rules that name a hashtag another one, or does without it. */
export function replaceOnRules(id: string, kept: string | null, call: Call): void {
  const isNamed = (key: string, value: string) =>
    (key === 'article_hashtag' || key === 'hashtag_add') && value === id;
  if (kept === null) dropFromRules(call, isNamed);
  else replaceInRules(call, isNamed, kept);
}

/** The headings of newsletters that are ordered by hashtags. */
export function replaceInSummaries(id: string, kept: string, { table }: Call): void {
  for (const { presentation } of table('newsletters').all()) {
    const summary = presentation.summary_hashtags;
    if (!isRecord(summary) || !Array.isArray(summary.items)) continue;
    const headings = summary.items.filter(isRecord);
    const [old, twin] = [id, kept].map((one) => headings.find((heading) => String(heading.item) === one));
    if (old && twin) summary.items = headings.filter((heading) => heading !== old);
    else if (old) old.item = kept;
  }
}

/** Names that hashtags have given up, in lower case, with those that took their place. */
const formerNames = new WeakMap<World, Map<string, string>>();

/** Open pages, addresses and the browser's history go on asking for hashtags by the names that they had. */
export function withNamesOfToday(query: string, { table, world }: Call): string {
  const names = formerNames.get(world);
  if (!names) return query;
  return query.replace(/#([^\s()"]+)/g, (found, value: string) => {
    const name = names.get(value.toLowerCase());
    const isTaken = name && table('hashtags').find((hashtag) => hashtag.value === value);
    return name && !isTaken ? `#${name}` : found;
  });
}

/** Queries name a hashtag by its text: those of newsletters, and saved searches with their addresses. */
export function replaceInQueries(value: string, kept: string, call: Call): void {
  const { table, world } = call;
  const names = formerNames.get(world) ?? new Map<string, string>();
  for (const [former, name] of names) if (name === value) names.set(former, kept);
  formerNames.set(world, names.set(value.toLowerCase(), kept));
  const replaced = (query: string) => withNamesOfToday(query, call);
  for (const newsletter of table('newsletters').all())
    newsletter.hashtagsQuery = replaced(newsletter.hashtagsQuery);
  for (const { filters, config } of table('search/requests').all()) {
    const wanted = filters['filter.hashtag'];
    if (!Array.isArray(wanted) || !wanted.includes(`#${value}`)) continue;
    filters['filter.hashtag'] = wanted.map(String).map(replaced);
    config.portal_route = config.portal_route.replace(/%23[^&]+/g, (found) =>
      encodeURIComponent(replaced(decodeURIComponent(found))),
    );
  }
}
