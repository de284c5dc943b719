/* Makes the table and the chart of the platform's performance out of the monitoring's rows. */
import type {
  Attribute,
  ChartModel,
  Granularity,
} from '@/corvex/state-modules/modules/roi-sources/chart-model';
import type { Indicator } from '@/corvex/state-modules/modules/roi-sources/roi-sources';
import type { NormalizedRow, ValueType } from '@/corvex/state-modules/modules/roi-sources/rows';
import { currentLanguage, t } from '@/lib/i18n';
import { formatAmount, formatNumber } from '@/lib/numbers';

export const VALUE_OF: Record<Indicator, ValueType> = {
  productive: 'countArticle',
  read: 'nbDoc',
  dpu: 'dpu',
  profitable: 'dpu_perf',
};

/** One value of the ranked criterion, over the whole period. */
export interface Entry {
  key: string;
  name: string;
  sourceId?: string | number;
  values: Partial<Record<ValueType, number>>;
}

const TIME: Record<Granularity, Attribute[]> = {
  years: ['year'],
  months: ['year', 'month'],
  days: ['year', 'month', 'day'],
};

/** More can't be told apart: there are eight colours, and lines differ by their strokes too. */
const MOST_SERIES = { columns: 8, lines: 12 };

const AMOUNTS: ValueType[] = ['dpu', 'dpuFull'];

export const writeFigure = (type: ValueType, value = 0) =>
  AMOUNTS.includes(type)
    ? formatAmount(value, currentLanguage())
    : formatNumber(value, currentLanguage(), value < 1000 ? 1 : 0);

export const nameOfValueType = (type: ValueType) => t(`main:monitoring.values.${type}`);

export const nameOfCriterion = (name: string) =>
  t(`main:monitoring.criteria.${name}`, { defaultValue: name });

/** In the service's order. */
export function entriesOf(rows: readonly NormalizedRow[]): Entry[] {
  const entries = new Map<string, Entry>();
  for (const { criteria, criteriaL, extraId, typeVal, value } of rows) {
    const key = criteria.slice(criteria.indexOf('/') + 1);
    if (!entries.has(key)) entries.set(key, { key, name: criteriaL, sourceId: extraId, values: {} });
    const { values } = entries.get(key)!;
    values[typeVal] = (values[typeVal] ?? 0) + value;
  }
  return [...entries.values()];
}

/** The presets count time in months; a short or a long period has another unit. */
export const inUnit = (rows: readonly Attribute[], unit: Granularity): Attribute[] =>
  rows.includes('year') ? [...TIME[unit], ...rows.filter((name) => !TIME.days.includes(name))] : [...rows];

function writeMoment([year = 0, month, day]: number[]): string {
  const form: Intl.DateTimeFormatOptions = day
    ? { day: 'numeric', month: 'short' }
    : { year: 'numeric', month: month ? 'short' : undefined };
  return new Date(year, (month ?? 1) - 1, day ?? 1).toLocaleDateString(currentLanguage(), form);
}

/** Categories and series as the shared charts take them. A chart without time keeps the order of the ranking. */
export function chartOf(records: readonly NormalizedRow[], { config }: ChartModel) {
  const { rows, cols, vals, inclusions, dataClass, rendererOptions } = config.pivotOptions;
  const shown = records.filter(({ typeVal }) => inclusions.typeVal.includes(typeVal));
  const result = dataClass(shown, rows, cols, { method: 'sum', attribute: vals[0]! });
  const timeParts = rows.filter((name) => TIME.days.includes(name)).length;
  const nameOf = (texts: string[]) => texts.map((text) => text || t('main:pivot.empty'));

  let lines = result.rows.map((texts, index) => ({ texts, index, total: result.rowTotals[index] ?? 0 }));
  if (timeParts === 0) {
    const ranks = [...new Set(shown.map(({ criteriaL }) => criteriaL))];
    const rankOf = ({ texts, total }: (typeof lines)[number]) =>
      rows[0] === 'criteriaL' ? ranks.indexOf(texts[0]!) : -total;
    lines = lines.toSorted((one, other) => rankOf(one) - rankOf(other)).slice(0, config.options.displayLimit);
  }
  const categories = lines.map(({ texts }) => {
    const moment = timeParts > 0 ? [writeMoment(texts.slice(0, timeParts).map(Number))] : [];
    // The end of a long label is cut: the name comes first, as columns of one time stand together anyway.
    return [...nameOf(texts.slice(timeParts)), ...moment].join(', ');
  });

  const all = result.columns
    .map((texts, index) => ({
      name: nameOf(texts.slice(0, -1)).join(', ') || nameOfValueType(inclusions.typeVal[0]!),
      index,
      data: lines.map((line) => Math.round((result.cells[line.index]![index] ?? 0) * 10) / 10),
    }))
    .toSorted(
      (one, other) => (result.columnTotals[other.index] ?? 0) - (result.columnTotals[one.index] ?? 0),
    );
  const most = MOST_SERIES[config.pivotOptions.rendererName === 'kTimeLine' ? 'lines' : 'columns'];
  const series = all.slice(0, all.length > most ? most - 1 : most);
  const rest = all.slice(series.length);
  if (rest.length > 0) {
    const data = lines.map(
      (_, place) => Math.round(rest.reduce((sum, one) => sum + one.data[place]!, 0) * 10) / 10,
    );
    series.push({ name: t('main:monitoring.others'), index: all.length, data });
  }
  return { data: { categories, series }, showLegend: rendererOptions?.showLegend && cols.length > 1 };
}
