import { Consts } from '@/consts';
import type { FilterInput, SourceFilter, Steering } from '@/corvex/helpers/source-catalogue';
import type { Id } from '@/lib/mvc';

/** Its members always stand in one order: two filters are the same when their JSON is. */
export function toFilter(input: FilterInput): SourceFilter {
  const { type = false, value = '', server = 'none', subtype = '', category = false } = input;
  return {
    type,
    value,
    server,
    subtype,
    category,
    ...(input.parent !== undefined && { parent: input.parent }),
    ...(input.source_ids?.length && { source_ids: input.source_ids.join(',') }),
  };
}

export function serverIdOf({ server = 'none' }: Pick<FilterInput, 'server'>): Id | undefined {
  if (typeof server === 'object') return server.id;
  return server === 'none' ? undefined : server;
}

/** Tells the nodes of a tree apart. A category and a type may have one key. */
export const keyOf = (filter: Omit<FilterInput, 'source_ids'>) =>
  [serverIdOf(filter), filter.subtype, filter.value].join('/');

/** The page of the catalogue that belongs to a node, as a navigation and as the address of a new frame. */
export function pageOf({ subtype, value }: SourceFilter): { navigate: Steering; url: string } {
  if (!subtype || value === '')
    return { navigate: { route: [Consts.TYPE_SOURCE_CATEGORIES], ids: {} }, url: 'sourcecat' };
  const [state, route] =
    subtype === 'category'
      ? ([Consts.TYPE_SOURCE_CATEGORY, 'sourcecat'] as const)
      : ([Consts.TYPE_SOURCE_TYPE, 'sourcetype'] as const);
  return {
    navigate: { route: [state], ids: { [state]: value } },
    url: `${route}/${encodeURIComponent(value)}`,
  };
}
