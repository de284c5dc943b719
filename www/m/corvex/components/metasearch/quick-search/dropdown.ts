import { Consts } from '@/consts';
import Dashboard from '@/corvex/models/dashboard.model';
import { getDataSources, getOfferedTypes } from '@/corvex/state-modules/meta-search/search-types';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { Collection, type AnyModel } from '@/lib/mvc';

/** A group of the drop-down: a kind of things, or one index of documents. */
export interface SearchTypeEntry {
  key: string;
  idx?: string;
}

/** Ids joined by commas: the topic that is searched, its widgets and its sections. */
export interface TopicRestriction {
  dashboard?: string;
  widget?: string;
  rubrique?: string;
}

export interface DropdownFilters extends TopicRestriction {
  query: string;
  queryContext: string | null;
}

/** The kinds that the scopes offer, but entities only for users who may edit them. */
export function getEntries(): SearchTypeEntry[] {
  const hasEntities = checkUserRight(Consts.MODULE_ONTO, Consts.RIGHT_EDIT);
  return [
    ...getOfferedTypes()
      .filter((key) => hasEntities || key !== Consts.TYPE_ENTITY)
      .map((key) => ({ key })),
    ...Object.keys(getDataSources()).map((idx) => ({ key: Consts.TYPE_INDEXED_DOCUMENT, idx })),
  ];
}

function idsOf(topic: AnyModel, relation: string): string {
  const members: unknown = topic.get(relation);
  if (members instanceof Collection) return members.map(({ id }: AnyModel) => id).join(',');
  // Sections are ids, and no models.
  return Array.isArray(members) ? members.join(',') : '';
}

export function restrictionTo(topic: unknown): TopicRestriction {
  if (!(topic instanceof Dashboard)) return {};
  const [widget, rubrique] = [idsOf(topic, 'widgets'), idsOf(topic, 'rubriques')];
  return { dashboard: String(topic.id), ...(widget && { widget }), ...(rubrique && { rubrique }) };
}
