/* What is computed from the values of a study. */
import type { CapturedDocument } from '../data/captured';
import { common, type Study, type Value } from './study';

export interface Tie {
  one: Value;
  other: Value;
  /** How many documents have both. */
  count: number;
}

/** For each row, how many documents it has in common with each column. */
export const project = (rows: Value[], columns: Value[]): number[][] =>
  rows.map((row) => columns.map((column) => common(column, row).length));

/** The pairs of values that documents have together, the most frequent first. */
export const coOccurrences = (values: Value[]): Tie[] =>
  values
    .flatMap((one, index) =>
      values.slice(index + 1).map((other) => ({ one, other, count: common(one, other).length })),
    )
    .filter(({ count }) => count > 0)
    .toSorted((first, second) => second.count - first.count);

/** The candidates that come most often with any of the values. */
export function companions(values: Value[], candidates: Value[], most: number): Value[] {
  const having = new Set(values.flatMap(({ documents }) => documents));
  return candidates
    .filter(({ id }) => !values.some((value) => value.id === id))
    .map((value) => ({ value, count: value.documents.filter((document) => having.has(document)).length }))
    .filter(({ count }) => count > 0)
    .toSorted((one, other) => other.count - one.count)
    .slice(0, most)
    .map(({ value }) => value);
}

/** The values with the members of each cluster as one. The text is "12,15:7,9,20". */
export function clustered(study: Study, values: Value[], text: string): Value[] {
  const clusters = text.split(':').flatMap((ids) => (ids ? [ids.split(',')] : []));
  const members = (ids: string[]) => ids.map((id) => study.value(values[0]?.criterion ?? 'concept', id));
  return [
    ...clusters.map((ids) => study.unite(members(ids))),
    ...values.filter(({ id }) => !clusters.flat().includes(id)),
  ];
}

/** How a value's count changes from the older half of the documents to the newer one, in per cent. */
export function progressionIn({ documents }: Study): (value: Value) => { progr: number; isNew: boolean } {
  const byDate = documents.toSorted((one, other) => one.timestamp - other.timestamp);
  const newer = new Set(byDate.slice(byDate.length / 2));
  return (value) => {
    const after = value.documents.filter((document) => newer.has(document)).length;
    const before = value.documents.length - after;
    return { progr: before ? Math.round((100 * (after - before)) / before) : 100, isNew: before === 0 };
  };
}

/** The documents that have their title in common with another one. */
export function duplicates({ documents }: Study): CapturedDocument[] {
  const counts = new Map<string, number>();
  for (const { title } of documents) counts.set(title, (counts.get(title) ?? 0) + 1);
  return documents.filter(({ title }) => counts.get(title)! > 1);
}

/** The places of a study, with where they lie. */
export const placesOf = (study: Study) =>
  study.values({ name: 'gis', unit: 'month' }).map((value) => {
    const { lat, lng } = study.call.world.places.find(({ id }) => id === value.id)!;
    return { value, lat, lng };
  });
