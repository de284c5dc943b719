/** A concept of an analysis, as the server counts it. */
export interface ConceptRecord {
  id: string | number;
  label: string;
  /** The key of its category, and what that is called. */
  category?: string;
  categoryLabel?: string;
  /** Of documents. */
  count?: number;
  /** In percent, where the widget asks for it. */
  progr?: number;
}

/** What is chosen of one category. */
export interface CategoryChoice {
  /** Its most frequent concepts are chosen as one item, whichever they will be. */
  dataLot: boolean;
  /** How many of them. */
  dataNbLot: number;
  concepts: ConceptRecord[];
}

/** What the widget reads when the user confirms. */
export interface ConceptChoice {
  category: string[];
  /** By the key of a category; only those of which something is chosen. */
  selectedMap: Record<string, CategoryChoice>;
}

export interface Category extends CategoryChoice {
  key: string;
  label?: string;
  /** The most frequent first. */
  records: ConceptRecord[];
}

const USUAL_BATCH = 10;

/** The concepts by category, with what was chosen before. `tops` are written "top_|_<category>_|_<number>". */
export function readCategories(
  data: readonly ConceptRecord[],
  selected: readonly ConceptRecord[],
  tops: readonly string[],
): Category[] {
  const ids = new Set(selected.map(({ id }) => String(id)));
  const batches = new Map(
    tops.map((top) => top.split('_|_')).map(([, key, number]) => [key, Number(number)]),
  );
  const byCategory = new Map<string, ConceptRecord[]>();
  for (const record of data.toSorted((one, other) => (other.count ?? 0) - (one.count ?? 0))) {
    const key = record.category ?? '';
    if (!byCategory.get(key)?.push(record)) byCategory.set(key, [record]);
  }
  return Array.from(byCategory, ([key, records]) => ({
    key,
    label: records[0]!.categoryLabel ?? key,
    records,
    concepts: records.filter(({ id }) => ids.has(String(id))),
    dataLot: batches.has(key),
    dataNbLot: batches.get(key) || Math.min(USUAL_BATCH, records.length),
  }));
}

/** A field that is emptied or holds no whole number still means a batch. */
const batchSize = ({ dataNbLot }: CategoryChoice) => Math.max(1, Math.floor(dataNbLot) || 1);

export const countChosen = (choice: CategoryChoice) =>
  choice.dataLot ? batchSize(choice) : choice.concepts.length;

export function toSelectedMap(categories: readonly Category[]): ConceptChoice['selectedMap'] {
  const entries = categories
    .filter((category) => countChosen(category) > 0)
    .map((category): [string, CategoryChoice] => [
      category.key,
      {
        dataLot: category.dataLot,
        dataNbLot: batchSize(category),
        concepts: category.dataLot ? [] : [...category.concepts],
      },
    ]);
  return Object.fromEntries(entries);
}
