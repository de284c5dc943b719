import { File } from 'node:buffer';

/** The values of a query or a form; a name such as "ids[]" makes a list, "order[name]" a record. */
export type FormValues = Record<string, unknown>;

const emptyRecord = (): FormValues => Object.create(null) as FormValues;

export function readForm(entries: Iterable<[string, unknown]>): FormValues {
  const values = emptyRecord();
  for (const [name, value] of entries) {
    const path = name.split('[').map((step) => step.replace(/\]$/, ''));
    const last = path.pop()!;
    let level = values;
    for (const step of path) {
      const key = step || nextIndex(level);
      if (!isRecord(level[key])) level[key] = emptyRecord();
      level = level[key] as FormValues;
    }
    // Some forms are sent with other line ends than the user's text has: it would count as changed.
    level[last || nextIndex(level)] = typeof value === 'string' ? value.replaceAll('\r\n', '\n') : value;
  }
  for (const name of Object.keys(values)) values[name] = asLists(values[name]);
  return values;
}

export const isRecord = (value: unknown): value is FormValues =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof File);

/** Text, numbers and flags as text; anything else is none. */
export const asText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';

const nextIndex = (level: FormValues) => String(Object.keys(level).length);

/** Turns records whose keys count up from 0 into lists. */
function asLists(value: unknown): unknown {
  if (!isRecord(value)) return value;
  for (const key of Object.keys(value)) value[key] = asLists(value[key]);
  const keys = Object.keys(value);
  return keys.length > 0 && keys.every((key, index) => key === String(index)) ? Object.values(value) : value;
}
