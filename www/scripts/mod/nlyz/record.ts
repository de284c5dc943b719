/*
 * Turns the server's record of an analysis into the form that the views use, and converts between
 * criteria and their ids. The reader looks up the current criterion by the name that its id
 * contains.
 */
import type { AnalysisRecord, Criterion, ToolbarIcon } from './protocol';

/** A record with its choices as lists. */
export interface ReadRecord extends Omit<AnalysisRecord, 'criteriaForSelect' | 'criteriaForProjection'> {
  criteriaForSelect: { text: string; submenu: { id: string; itemdata: string }[] }[];
  criteriaForProjection: Record<string, { id: string; name: string }[]>;
  toolbarIconsHome?: ToolbarIcon[];
  criteriaCurrent?: Criterion;
}

/** The id of a date criterion is "D,<name>,<unit>"; that of any other is its name. */
export function splitCriterionId(id: string): { name: string; unit?: string } {
  // "D,created,month" gives the name "created" and the unit "month". Without a match nothing is
  // destructured, so the whole id becomes the name and the unit stays undefined.
  const [, name = id, unit] = /^D,([^,]+),([^,]+)$/.exec(id) ?? [];
  return { name, unit };
}

export const criterionId = ({ m_name, m_Unit }: Criterion) => (m_Unit ? `D,${m_name},${m_Unit}` : m_name);

/**
 * Compares names only: the unit within `id` plays no part, and the criterion found keeps its own.
 */
export const findCriterion = ({ criteriasConfig = {} }: Pick<AnalysisRecord, 'criteriasConfig'>, id = '') =>
  Object.values(criteriasConfig).find(({ m_name }) => m_name === splitCriterionId(id).name);

/**
 * The spread comes first, so that the lists replace the maps of the same name. Missing choices
 * become empty, while missing icons leave `toolbarIconsHome` out.
 */
export function readRecord(record: AnalysisRecord): ReadRecord {
  const { criteriaForSelect = {}, criteriaForProjection = {}, toolbarIconsFoHome: icons } = record;
  const projections = Object.entries(criteriaForProjection).map(
    ([category, names]) => [category, Object.entries(names).map(([id, name]) => ({ id, name }))] as const,
  );
  return {
    ...record,
    ...(icons && { toolbarIconsHome: Object.values(icons).map(({ action, title }) => ({ action, title })) }),
    criteriaCurrent: findCriterion(record, record.criteriaIdCurrent),
    criteriaForSelect: Object.entries(criteriaForSelect).map(([text, names]) => ({
      text,
      submenu: Object.entries(names).map(([id, itemdata]) => ({ id, itemdata })),
    })),
    criteriaForProjection: Object.fromEntries(projections),
  };
}
