import type { Call } from '../core/call';
import type { Query } from '../core/query';
import { blankCuration, type Analysis, type Curation } from '../data/analyses';
import type { CapturedDocument } from '../data/captured';
import { asCriterion, CRITERIA, isDate, type Criterion, type CriterionName, type Ground } from './criteria';
import { asUnit, periodsBetween, unitOf, type Unit } from './periods';

/** A criterion with the unit that it has if it is a date. */
export interface Axis {
  name: CriterionName;
  unit: Unit;
}

/** One value of a criterion, with the documents that have it. Several ids joined by "~" stand for any of them. */
export interface Value {
  criterion: CriterionName;
  id: string;
  label: string;
  documents: CapturedDocument[];
}

const ANY = '~';

/** From "source", "date_article" with a unit, or "D,date_article,week". */
export function axisOf(id: string, unit?: string): Axis {
  const [name, own] = id.replace(/^D,/, '').split(',');
  return { name: asCriterion(name), unit: asUnit(own ?? unit) };
}

export const axisId = ({ name, unit }: Axis) => (isDate(name) ? `D,${name},${unit}` : name);

/** The documents that have all of the values. */
export function common(first: Value, ...others: Value[]): CapturedDocument[] {
  const sets = others.map(({ documents }) => new Set(documents));
  return first.documents.filter((document) => sets.every((set) => set.has(document)));
}

/**
 * Some documents, counted. Every figure and every list of documents comes from the same values, so that a link gives
 * exactly what was counted. It lasts for one request.
 */
export class Study implements Ground {
  private readonly counted = new Map<string, Value[]>();

  constructor(
    readonly call: Call,
    readonly documents: CapturedDocument[],
    readonly curation: Curation = blankCuration(),
  ) {}

  /** Without the documents that were deleted since it was computed. */
  static of({ documents = [], curation }: Analysis, call: Call): Study {
    const rows = documents.flatMap((id) => call.table('capitalized-documents').get(id) ?? []);
    const kept = rows.filter(({ status }) => status !== 'trash');
    return new Study(call, kept, curation);
  }

  /** The most frequent first; dates in their order, and without a gap. */
  values(axis: Axis): Value[] {
    const key = axisId(axis);
    if (!this.counted.has(key)) this.counted.set(key, this.count(axis));
    return this.counted.get(key)!;
  }

  /** One that nothing has comes without documents. */
  value(criterion: CriterionName, id: string): Value {
    const ids = id.split(ANY);
    const found = this.values({ name: criterion, unit: unitOf(id) }).filter((one) => ids.includes(one.id));
    const having = new Set(found.flatMap(({ documents }) => documents));
    return {
      criterion,
      id,
      label: found.map(({ label }) => label).join(' + '),
      documents: this.documents.filter((document) => having.has(document)),
    };
  }

  /** Values of one criterion as one: a cluster, or the rest of a ranking. */
  unite(values: Value[], label?: string): Value {
    const united = this.value(values[0]!.criterion, values.map(({ id }) => id).join(ANY));
    return label ? { ...united, label } : united;
  }

  /** Of the documents that have any of the values. */
  within(values: Value[]): Study {
    const having = new Set(values.flatMap(({ documents }) => documents));
    return new Study(
      this.call,
      this.documents.filter((document) => having.has(document)),
      this.curation,
    );
  }

  /** The values that a request names by two lists: their criteria in `crit`, their ids in another field. */
  named(asked: Query, field: string): Value[] {
    const criteria = asked.list('crit');
    return asked.list(field).map((id, index) => this.value(asCriterion(criteria[index] ?? criteria[0]), id));
  }

  private count({ name: criterion, unit }: Axis): Value[] {
    const definition: Criterion = CRITERIA[criterion];
    const having = new Map<string, CapturedDocument[]>();
    for (const document of this.documents) {
      for (const id of new Set(definition.of(document, this, unit))) {
        if (!having.has(id)) having.set(id, []);
        having.get(id)!.push(document);
      }
    }
    const ids = [...having.keys()].toSorted();
    const isTime = isDate(criterion) && ids.length > 0;
    const values = (isTime ? periodsBetween(ids[0]!, ids.at(-1)!) : ids).flatMap((id) => {
      const label = definition.name(id, this);
      return label === undefined ? [] : { criterion, id, label, documents: having.get(id) ?? [] };
    });
    return isTime ? values : values.toSorted((one, other) => other.documents.length - one.documents.length);
  }
}
