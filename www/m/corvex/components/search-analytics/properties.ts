import { filterNamed } from '@/corvex/state-modules/meta-search/all-filters';
import { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import { noneLabel } from '@/corvex/state-modules/meta-search/searched-filter';
import type { FilterEntry } from '@/corvex/state-modules/meta-search/selected-filters';

/** What documents can be counted by: its label, and the filter that it becomes. */
export const analyticsProperties: Record<string, { label: string; filter?: string }> = {
  source: { label: 'main:search-filters.source', filter: 'source' },
  hashtag: { label: 'main:search-filters.hashtag', filter: 'hashtag' },
  rubrique: { label: 'main:search-filters.rubriques', filter: 'section' },
  entity: { label: 'main:searchAnalytics.labels.entity', filter: 'query' },
  domain: { label: 'main:search-filters.domain', filter: 'domain' },
  language: { label: 'main:search-filters.language', filter: 'language' },
  status: { label: 'main:search-filters.status', filter: 'status' },
  date_article: { label: 'main:searchAnalytics.labels.month' },
};

/** The platform's label for documents that carry no hashtag, in whatever language. */
const NO_HASHTAG = 'Pas de hashtag';

/** The platform names most values itself. Two it gives as codes, hashtags without their sign, and no value as an empty text. */
export function nameOfValue(type: string, value: string): string {
  if (type === 'hashtag' && value && value !== NO_HASHTAG) return value.replace(/^#?/, '#');
  const isCode = type === 'status' || type === 'language';
  return (isCode && value && filterNamed(type)?.getFilterLabel?.(value)) || value || noneLabel();
}

/** The filter that a cell stands for. Cells have names, where most filters have ids. */
export function filterOf(type: string, label: string): FilterEntry {
  if (type === 'hashtag') {
    return { type, value: label === NO_HASHTAG ? 0 : label.replace(/^#?/, '#') };
  }
  const filter = analyticsProperties[type]?.filter ?? type;
  const entry = useMetaSearch()
    .getStatValuesByFilter(filter)
    .find((known) => known.label === label);
  return { type: filter, value: entry?.key ?? label };
}

/** The entity that a cell stands for, if the results name it. */
export function entityIdOf(type: string, label: string): string | undefined {
  if (type !== 'entity') return undefined;
  const { searchStats } = useMetaSearch();
  const known = Object.entries(searchStats).flatMap(([key, entries]) =>
    key.startsWith('concept.o_entity') && Array.isArray(entries)
      ? (entries as { key: string | number; label?: string }[])
      : [],
  );
  const found = known.find((entry) => entry.label === label);
  return found && String(found.key);
}
