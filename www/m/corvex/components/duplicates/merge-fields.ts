import type { FilterValue } from './filter-labels';

/** The values of all documents that become one, by the names of the fields. */
export type MergeFields = Record<string, readonly FilterValue[]>;

/** A document has only one value of these. */
const SINGLE = ['status', 'truth'];

/** The fields of which the reader has yet to leave one value. */
export const undecided = (fields: MergeFields): string[] =>
  SINGLE.filter((name) => (fields[name]?.length ?? 0) > 1);
