type Item = string | number | boolean;

/** A value of a query: `undefined` and `null` leave the name out, `BARE` writes the name alone. */
export type QueryValue = Item | readonly Item[] | typeof BARE | null | undefined;
export type Query = Record<string, QueryValue>;

export const BARE = Symbol('a name without a value');

/** The page size that asks for every item. */
export const ALL_ITEMS = 'null';

const encode = (value: Item) => encodeURIComponent(String(value));

/**
 * The parts of a query text, in the order of the record. A list is joined by commas, or repeats the name when that
 * ends with "[]".
 */
export function queryParts(query: Query): string[] {
  return Object.entries(query).flatMap(([name, value]) => {
    if (value === undefined || value === null) return [];
    if (value === BARE) return [name];
    if (!Array.isArray(value)) return [`${name}=${encode(value as Item)}`];
    const items = value.map(encode);
    return name.endsWith('[]') ? items.map((item) => `${name}=${item}`) : [`${name}=${items.join(',')}`];
  });
}

export function queryText(query: Query): string {
  return queryParts(query).join('&');
}

/** Leaves out what is off, zero or empty, so that one address stands for all requests that ask for the same. */
export function onlySet(query: Query): Query {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value));
}
