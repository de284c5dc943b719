export type FilterValue = string | number | boolean;

/** The values that are selected of each filter. */
export type Filters = Record<string, FilterValue[]>;

/**
 * Filters as callers and addresses write them: a text holds several values, "a,b", or "query[0]=a" does. A comma within
 * a value is written "\\,".
 */
export type GivenFilters = Record<string, unknown>;

export interface FilterEntry {
  type: string;
  value: FilterValue;
}

export interface FilterReplacement {
  type: string;
  initialValue: FilterValue;
  newValue: FilterValue;
}

/** Values are the same whatever their case, and as a text or a number. */
export const isSameValue = (one: FilterValue, other: FilterValue): boolean =>
  String(one).toUpperCase() === String(other).toUpperCase();

const isGiven = (value: unknown) => value !== undefined && value !== null;

function toList(given: unknown): FilterValue[] {
  if (Array.isArray(given)) return given as FilterValue[];
  if (typeof given === 'string') return given.split(/(?<!\\),/).map((value) => value.replaceAll('\\,', ','));
  return typeof given === 'object' ? (Object.values(given!) as FilterValue[]) : [given as FilterValue];
}

export function normalizeFilters(filters: GivenFilters = {}): Filters {
  return Object.fromEntries(
    Object.entries(filters)
      .filter(([, values]) => isGiven(values))
      .map(([name, values]) => [name, toList(values)]),
  );
}

/** The same filters for an address, which joins values by commas. */
export const filtersForAddress = (filters: Filters): GivenFilters =>
  Object.fromEntries(
    Object.entries(filters).map(([name, values]) => {
      const texts = values.map((value) => String(value).replaceAll(',', '\\,'));
      return [name, texts.some((text) => text.includes(',')) ? texts.join() : values];
    }),
  );

export function addFilter(filters: Filters, { type, value }: FilterEntry): Filters {
  const values = filters[type] ?? [];
  if (!type || !isGiven(value) || values.some((selected) => isSameValue(selected, value))) return filters;
  return { ...filters, [type]: [...values, value] };
}

export function replaceFilter(
  filters: Filters,
  { type, initialValue, newValue }: FilterReplacement,
): Filters {
  const values = filters[type];
  if (!values || !isGiven(initialValue) || !isGiven(newValue)) return filters;
  const index = values.findIndex((value) => isSameValue(value, initialValue));
  return index < 0 ? filters : { ...filters, [type]: values.with(index, newValue) };
}

/** A filter without values is none. */
export function removeFilter(filters: Filters, { type, value }: FilterEntry): Filters {
  const values = filters[type];
  const index = values && isGiven(value) ? values.findIndex((selected) => isSameValue(selected, value)) : -1;
  if (index < 0) return filters;
  const { [type]: _removed, ...others } = filters;
  return values!.length > 1 ? { ...filters, [type]: values!.toSpliced(index, 1) } : others;
}
