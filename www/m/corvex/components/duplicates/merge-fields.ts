import type { FilterValue } from './filter-labels';

/** The values of all documents that become one, by the names of the fields. */
export type MergeFields = Record<string, readonly FilterValue[]>;

/** A document has only one value of these. */
const SINGLE = ['status', 'truth'];

/** The fields of which the reader has yet to leave one value. */
export const undecided = (fields: MergeFields): string[] =>
  SINGLE.filter((name) => (fields[name]?.length ?? 0) > 1);

/** The values of the first that the second doesn't have. */
export function without(fields: MergeFields, others: MergeFields): MergeFields {
  const textsOf = (name: string) => new Set(others[name]?.map((value) => JSON.stringify(value)));
  return Object.fromEntries(
    Object.entries(fields).map(([name, values]) => {
      const texts = textsOf(name);
      return [name, values.filter((value) => !texts.has(JSON.stringify(value)))];
    }),
  );
}
