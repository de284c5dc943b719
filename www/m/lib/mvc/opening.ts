import { isRecord } from './answers';
import { Collection } from './collection';
import { parseId } from './json-ld';
import { Model } from './model';

type Values = Record<string, unknown>;

/** Forms make texts of numbers, an empty text of nothing, and ids of models: none of that is a change. */
function plain(value: unknown): unknown {
  if (value instanceof Collection) return plain(value.models);
  if (value instanceof Model) return value.isNew() ? plain(value.attributes) : String(value.id);
  if (Array.isArray(value)) return value.length > 0 ? value.map(plain) : '';
  if (isRecord(value)) {
    const names = Object.keys(value);
    if (names.length === 1 && names[0] === 'id') return String(value.id);
    return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, plain(item)]));
  }
  return typeof value === 'number' ? String(value) : (value ?? '');
}

/** A value of the server's record, by its dotted name. */
const valueIn = (record: unknown, name: string) =>
  name.split('.').reduce<unknown>((place, key) => (isRecord(place) ? place[key] : undefined), record);

/** What a text says and shows: editors and the server may put the same one into other markup. */
export function contentOf(text: string): string {
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  const shown = Array.from(body.querySelectorAll('[src], [href]'), (element) =>
    element.getAttribute(element.hasAttribute('src') ? 'src' : 'href'),
  );
  return [body.textContent.replaceAll(/\s/g, ''), ...shown].join(' ');
}

function itemsOf(value: unknown): readonly unknown[] | undefined {
  if (value instanceof Collection) return [...value.models];
  return Array.isArray(value) ? [...(value as unknown[])] : undefined;
}

/** A recipient ("User:5:Ada") bears a label after his id, which changes. */
const nameOf = (item: unknown) => /^\w+:\d+(?=:)/.exec(String(item))?.[0] ?? String(item);

/** What makes an item the same one for an editor and for the server. */
function keyOf(item: unknown): string {
  if (typeof item !== 'object' || item === null) return nameOf(item);
  const { id, '@id': address, value } = item as Values;
  return nameOf(id ?? (address === undefined ? value : parseId(address)));
}

/** Whether an item only names something. Rows with content of their own can't be taken from the server's list. */
const isName = (item: unknown) =>
  item instanceof Model
    ? !item.isNew()
    : !isRecord(item) || Object.keys(item).every((key) => key === 'id' || key === 'value');

const isRow = (item: unknown): item is Values => isRecord(item) && !(item instanceof Model) && !isName(item);

/** Whether the server's list holds these rows. It may say more of each. */
const areRows = (rows: readonly Values[], there: readonly unknown[]) =>
  rows.length === there.length &&
  rows.every((row, index) =>
    Object.entries(row).every(
      ([key, value]) => JSON.stringify(plain(value)) === JSON.stringify(plain((there[index] as Values)[key])),
    ),
  );

/** The list that the user wants, made from one that others may have changed since: what they did to it holds, too. */
export function mergeList<T>(
  wanted: readonly T[],
  opened: readonly unknown[],
  present: readonly unknown[],
): T[] {
  if (![...wanted, ...opened].every(isName)) return [...wanted];
  const [now, before, there] = [wanted, opened, present].map((items) => new Set(items.map(keyOf)));
  const kept = wanted.filter((item) => !before!.has(keyOf(item)) || there!.has(keyOf(item)));
  const added = present.filter((item) => !before!.has(keyOf(item)) && !now!.has(keyOf(item)));
  const example = wanted[0] ?? opened[0] ?? '';
  const names = example instanceof Model ? ['id'] : Object.keys(example as object);
  const asExample = (item: unknown) => {
    if (typeof example !== 'object') return typeof item === 'object' ? keyOf(item) : item;
    const { value } = item as Values;
    return Object.fromEntries(names.map((name) => [name, name === 'id' ? keyOf(item) : value]));
  };
  return [...kept, ...added.map((item) => asExample(item) as T)];
}

/** The same for a record of settings, also within its records. Of one that both have changed, the user's holds. */
export function mergeRecord(wanted: Values, opened: Values, present: Values): Values {
  const merge = (name: string) => {
    const [now, before, there] = [wanted[name], opened[name], present[name]];
    if (isRecord(now) && isRecord(there)) return mergeRecord(now, isRecord(before) ? before : {}, there);
    return JSON.stringify(now) === JSON.stringify(before) ? there : now;
  };
  const names = new Set([wanted, present].flatMap((record) => Object.keys(record)));
  return Object.fromEntries(
    [...names].map((name) => [name, merge(name)] as const).filter(([, value]) => value !== undefined),
  );
}

/**
 * The values with which an editor opened. Who saves sends only what differs from them: others may have changed the
 * rest meanwhile.
 */
export class Opening {
  private readonly texts: Map<string, string>;
  private readonly lists: Map<string, readonly unknown[]>;

  constructor(values: Values) {
    this.lists = new Map(Object.entries(values).map(([name, value]) => [name, itemsOf(value ?? []) ?? []]));
    this.texts = new Map(Object.entries(values).map(([name, value]) => [name, JSON.stringify(plain(value))]));
  }

  /** For whoever keeps in mind what was asked about it. */
  toJSON(): unknown {
    return [...this.texts];
  }

  changesIn(values: Values): Values {
    return Object.fromEntries(
      Object.entries(values).filter(([name, value]) => this.texts.get(name) !== JSON.stringify(plain(value))),
    );
  }

  /** Whether one of the changes is a list, to which others may have added as well. */
  hasLists(changes: object): boolean {
    return Object.entries(changes).some(([name, value]) => this.lists.has(name) && itemsOf(value));
  }

  /** Whether one of the changes is a text, which others may have changed as well. */
  hasTexts(changes: object): boolean {
    return Object.entries(changes).some(([name, value]) => this.texts.has(name) && typeof value === 'string');
  }

  /** Whether a text, or a list that can't be merged, would take the place of one that somebody has saved since. */
  isOutdated(changes: object, present: unknown): boolean {
    return Object.entries(changes).some(([name, value]) => {
      const there = valueIn(present, name);
      const opened = this.texts.get(name);
      const lists = [itemsOf(value), this.lists.get(name)].map((items) => items ?? []);
      if (Array.isArray(there) && lists.flat().some(isRow))
        return !lists.some((rows) => rows.every(isRow) && areRows(rows, there));
      if (opened === undefined || typeof value !== 'string' || typeof there !== 'string') return false;
      // A save whose answer was lost may have arrived.
      if (there === value || JSON.stringify(there) === opened) return false;
      return ![value, String(JSON.parse(opened))].map(contentOf).includes(contentOf(there));
    });
  }

  /** The changes, with lists that hold what others have done to them, by the record that the server has now. */
  mergeLists(changes: Values, present: unknown): Values {
    return Object.fromEntries(
      Object.entries(changes).map(([name, value]) => {
        const [opened, wanted] = [this.lists.get(name), itemsOf(value)];
        const there = valueIn(present, name);
        const isMerged = opened && wanted && Array.isArray(there);
        return [name, isMerged ? mergeList(wanted, opened, there as unknown[]) : value];
      }),
    );
  }
}
