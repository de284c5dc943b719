import { Model, type AnyModel } from '@/lib/mvc';
import { newDate, type DateInput } from './helpers-dates';
import { foldText } from './helpers-string';

type Readable = Pick<AnyModel, 'get'>;

/** A model's attributes with its computed fields, as templates want them. @public */
export function mutateAttributes(model: unknown): Record<string, unknown> {
  if (!(model instanceof Model)) return {};
  const computed = Object.keys((model.constructor as typeof Model).computed());
  return { ...model.attributes, ...Object.fromEntries(computed.map((name) => [name, model.get(name)])) };
}

export interface SortOptions {
  /** The document's field to sort on. */
  by: string;
  dir: 'asc' | 'desc';
}

const SORT_FIELDS: Record<string, string> = {
  date_publish: 'datetimePublish',
  date_capitalization: 'datetimeCapitalize',
  custom: 'custom',
};

/** How a list of documents is sorted under the name of an order; a custom order has no direction. @public */
export function getDocumentsSortOptions(
  direction?: SortOptions['dir'] | null,
  orderBy?: string | null,
): SortOptions {
  const by = SORT_FIELDS[orderBy ?? ''] ?? 'timestamp';
  return { by, dir: by === 'custom' ? 'asc' : (direction ?? 'asc') };
}

/** The sort key of a collection that carries `sortOptions`. @public */
export function simpleComparator(this: { sortOptions: SortOptions }, model: Readable): number {
  const { by, dir } = this.sortOptions;
  const key = Number(model.get(by));
  return dir === 'desc' ? -key : key;
}

/** With its accents, "Énergie" would come after "Zinc". */
function nameKey(model: Readable | null | undefined): string {
  return foldText((model?.get('name') ?? '') as string);
}

/** The sort key of publications: the name of their topic. @public */
export function publishedTopicsComparator(model: Readable): string {
  return nameKey(model.get('dashboard') as Readable | null);
}

export function nameComparator(model: Readable): string {
  return nameKey(model);
}

/** Latest `time` first. */
export function dateComparator(modelA: Readable, modelB: Readable): number {
  const [a, b] = [modelA, modelB].map((model) => newDate(model.get('time') as DateInput).valueOf());
  return a === b ? 0 : a! > b! ? -1 : 1;
}

/** Sorts by two fields of a collection that carries `orderFields`: by number, then by text. */
export function multiFieldsComparator(
  this: { orderFields: { 1: string; 2: string } },
  a: Readable,
  b: Readable,
): number {
  const { 1: primary, 2: secondary } = this.orderFields;
  const difference = Number(a.get(primary)) - Number(b.get(primary));
  return difference || ((a.get(secondary) as string) < (b.get(secondary) as string) ? -1 : 1);
}

/** The id at the end of a raw identifier, such as "/rest/sections/42". @public */
export function getIdFromApiId(apiId: string): string {
  return apiId.slice(apiId.lastIndexOf('/') + 1);
}
