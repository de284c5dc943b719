/* What the monitoring services answer, and the forms in which the screens read it. */
import { t } from '@/lib/i18n';

/** Documents kept; cost of the source, and with that of the collection; documents indexed and collected; yields. */
const VALUE_TYPES = [
  'countArticle',
  'dpu',
  'dpuFull',
  'nbDoc',
  'nbDoc_coll',
  'dpu_perf',
  'nbDoc_perf',
  'nbArticlesTotal',
] as const;
export type ValueType = (typeof VALUE_TYPES)[number];

type Moment = { year?: number; month?: number; day?: number };

export interface DataRow extends Moment, Partial<Record<ValueType, number>> {
  haveArticle?: boolean;
  /** These four may each hold several values, joined by ";;": keys such as "source/12", and their labels. */
  criteria?: string;
  criteriaL?: string;
  projection?: string;
  projectionL?: string;
  criteriaExtra?: { extraId?: string | number };
}

/** One figure. */
export type NormalizedRow = Moment &
  Record<'haveArticle' | 'criteria' | 'criteriaL' | 'projection' | 'projectionL', string> & {
    typeVal: ValueType;
    value: number;
    /** The id of a source that still exists. */
    extraId?: string | number;
  };

export interface FacetRow {
  criteria: string;
  projection?: string;
  label: string;
  value: number;
  hierarchy?: string[];
  hierarchyL?: string[];
}

export interface FacetValue extends Pick<FacetRow, 'label' | 'hierarchy' | 'hierarchyL'> {
  key: string;
  count: number;
  cnt: number;
}

/** The values of each criterion that occur in the period. */
export type Perimeter = Record<string, FacetValue[]>;

/** The yields come as shares, and are shown for each hundred. */
export const convertDataUnit = (value: number | undefined, valueType: ValueType): number =>
  (Number(value) || 0) * (valueType.endsWith('_perf') ? 100 : 1);

export function perimeterOf(rows: readonly FacetRow[]): Perimeter {
  const perimeter: Perimeter = {};
  for (const { criteria, projection, label, value, hierarchy, hierarchyL } of rows) {
    const key = projection ? (projection.split('/')[1] ?? '') : 'error';
    const values = (perimeter[criteria.replace('qivmonitoring_', '')] ??= []);
    values.push({ key, label, count: value, hierarchy, hierarchyL, cnt: value });
  }
  return perimeter;
}

function labelled(keys?: string, labels?: string): [key: string, label: string][] {
  const names = (labels ?? '').split(';;');
  return (keys ?? '').split(';;').map((key, index) => [key, names[index] ?? '']);
}

/** A row for each criterion, projection, value type and period. */
export function normalizeData(rows: readonly DataRow[]): NormalizedRow[] {
  const [some, none] = [t('main:monitoring.withArticle'), `(${t('main:monitoring.withNoArticle')}) `];
  const entries = new Map<string, NormalizedRow>();
  for (const row of rows) {
    const { year, month, day } = row;
    const extraId = row.criteriaExtra?.extraId;
    const common = {
      haveArticle: row.haveArticle ? some : none,
      year,
      month,
      day,
      ...(extraId && { extraId }),
    };
    for (const [criteria, criteriaL] of labelled(row.criteria, row.criteriaL))
      for (const [projection, projectionL] of labelled(row.projection, row.projectionL))
        for (const typeVal of VALUE_TYPES) {
          const key = [common.haveArticle, typeVal, criteria, projection, year, month, day].join('_');
          const value = convertDataUnit(row[typeVal], typeVal);
          const known = entries.get(key);
          if (known) known.value += value;
          else entries.set(key, { ...common, typeVal, criteria, criteriaL, projection, projectionL, value });
        }
  }
  return [...entries.values()];
}
