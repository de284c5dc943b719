/* The rules of the viewer's form, apart from its elements. */
import type { ConceptChoice } from '@/corvex/components/mod-nlyz/concept-choice';
import { isDateCrit } from '@classic/mod/nlyz/page-globals';

/** What one side of the form holds, written "criterion;category;category,value,value". */
export interface Selection {
  criterion: string;
  categories: string[];
  /** Ids, and batches of the most frequent concepts: "top_|_<category>_|_<number>". */
  values: string[];
}

const BATCH = '_|_';

export function readSelection(text: string): Selection {
  const [head = '', ...values] = text.split(',');
  const [criterion = '', ...categories] = head.split(';');
  return { criterion, categories, values };
}

export const writeSelection = ({ criterion, categories, values }: Selection) =>
  [[criterion, ...categories].join(';'), ...values].join();

/** An option's value is a criterion, or a date criterion and its unit. */
export function splitOption(value: string): { criterion: string; unit?: string } {
  const [criterion = '', unit, ...rest] = value.split(',');
  return unit && rest.length === 0 && isDateCrit(criterion) ? { criterion, unit } : { criterion: value };
}

export function countValues(values: string[]): number {
  const sizeOf = (value: string) => {
    const parts = value.split(BATCH);
    return parts.length === 3 && value.startsWith('top') ? Number(parts[2]) || 0 : 1;
  };
  return values.reduce((sum, value) => sum + sizeOf(value), 0);
}

export const valuesOfChoice = ({ selectedMap }: ConceptChoice): string[] =>
  Object.entries(selectedMap).flatMap(([key, { dataLot, dataNbLot, concepts }]) =>
    dataLot ? ['top', key, dataNbLot].join(BATCH) : concepts.map(({ id }) => String(id)),
  );

/** Which graph types suit a principal criterion and a projection, which is empty when there is none. */
export function graphRules(principal: string, projection: string) {
  const ofConcepts = !projection && principal === 'concept';
  const hasMood = principal === 'mood' ? !projection : projection === 'mood';
  const allowed: Partial<Record<string, boolean>> = {
    list: ofConcepts,
    carto: ofConcepts,
    cloud: !projection,
    mood: hasMood,
    Pie: !ofConcepts && !projection,
    Gis: principal === 'gis' ? !projection : projection === 'gis',
    colormap: Boolean(projection),
  };
  return {
    allows: (type: string) => allowed[type] ?? !ofConcepts,
    usual: hasMood ? 'mood' : ofConcepts ? 'list' : 'Bar',
  };
}
