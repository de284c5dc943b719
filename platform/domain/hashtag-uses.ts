import type { Call } from '../core/call';
import { isRecord } from '../core/form';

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

export function replaceInRules(id: string, kept: string, { table }: Call): void {
  for (const { conditions, actions } of table('rules').all()) {
    for (const condition of conditions)
      if (condition.target === 'article_hashtag' && condition.value === id) condition.value = kept;
    for (const action of actions)
      if (action.action === 'hashtag_add' && action.parameter === id) action.parameter = kept;
  }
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

/** Queries name a hashtag by its text: those of newsletters, and saved searches with their addresses. */
export function replaceInQueries(value: string, kept: string, { table }: Call): void {
  const replaced = (query: string) =>
    query.replace(/#[^\s()]+/g, (found) =>
      found.toLowerCase() === `#${value.toLowerCase()}` ? `#${kept}` : found,
    );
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
