import type { Id } from 'backbone';
import { isRecord } from './answers';
import { modelFactory } from './model-factory';
import { modelRegistry } from './registry';
import { relationsOfClass } from './relations';

type Item = Record<string, unknown>;

const LISTS = new Set<unknown>(['hydra:Collection', 'hydra:PagedCollection']);
const mapped = new WeakSet<object>();

/** The id within an "@id": the last part of the path. */
export function parseId(value: unknown): Id {
  if (value === null) return 0;
  if (typeof value === 'number') return value;
  const path = `${value as string}`;
  return path.slice(path.lastIndexOf('/') + 1);
}

/** Maps an item of an answer, with all that it holds, in place: lists are long, and copying them costs time. */
export function mapItem<T>(item: T): T {
  if (typeof item !== 'object' || item === null) return item;
  if (mapped.has(item)) return item;
  mapped.add(item);
  const record = item as Item;
  for (const key of Object.keys(record)) {
    const value = record[key];
    if (key === '@id') {
      record.id = parseId(value);
      delete record[key];
    } else if (key === '@type') {
      record.type = value;
      delete record[key];
    } else if (typeof value === 'object' && value !== null) {
      if (key === 'hydra:member') modelFactory.createFromArray(value as unknown[]);
      else if (Array.isArray(value)) value.forEach(mapItem);
      else if ('@type' in value) mapItem(value);
      else if (isListMap(record.type, key)) record[key] = Object.values(value).map(mapItem);
    }
  }
  return item;
}

/** Whether the server gives a related list as an object, with a key for each item. */
function isListMap(type: unknown, key: string): boolean {
  const model = typeof type === 'string' ? modelRegistry.get(type) : undefined;
  return model !== undefined && relationsOfClass(model)[key]?.list !== undefined;
}

export function isList(answer: unknown): boolean {
  if (!isRecord(answer)) return Array.isArray(answer);
  return 'hydra:member' in answer ? Array.isArray(answer['hydra:member']) : LISTS.has(answer['@type']);
}

/** The records of a list answer; the models of their types are made or updated on the way. */
export function mapList(answer: unknown): unknown {
  if (!answer) return undefined;
  const list = answer as Item;
  if (!LISTS.has(list['@type'])) return answer;
  const members = list['hydra:member'] as unknown[] | undefined;
  if (!members) return undefined;
  modelFactory.createFromArray(members);
  members.forEach(mapItem);
  return members;
}
