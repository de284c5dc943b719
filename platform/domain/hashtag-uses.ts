import type { Call } from '../core/call';
import { asText, isRecord } from '../core/form';
import type { User } from '../data/types';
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

const renamed = new WeakSet<User>();

/** The filters of somebody's dissemination, if a hashtag in them has another name since the page last had them. */
export const renamedFilters = (user: User) =>
  renamed.delete(user) ? asText(user.preferences.diff?.diff_search_filters) : undefined;

/** Queries name a hashtag by its text: those of newsletters and filters, and saved searches with their addresses. */
export function replaceInQueries(value: string, kept: string, { table }: Call): void {
  const replaced = (query: string) =>
    query.replace(/#[^\s()"]+/g, (found) =>
      found.toLowerCase() === `#${value.toLowerCase()}` ? `#${kept}` : found,
    );
  for (const newsletter of table('newsletters').all())
    newsletter.hashtagsQuery = replaced(newsletter.hashtagsQuery);
  for (const user of table('users').all()) {
    const stored = asText(user.preferences.diff?.diff_search_filters);
    const diff_search_filters = replaced(stored);
    if (diff_search_filters === stored) continue;
    user.preferences.diff = { ...user.preferences.diff, diff_search_filters };
    renamed.add(user);
  }
  for (const { filters, config } of table('search/requests').all()) {
    const wanted = filters['filter.hashtag'];
    if (!Array.isArray(wanted) || !wanted.includes(`#${value}`)) continue;
    filters['filter.hashtag'] = wanted.map(String).map(replaced);
    config.portal_route = config.portal_route.replace(/%23[^&]+/g, (found) =>
      encodeURIComponent(replaced(decodeURIComponent(found))),
    );
  }
}
