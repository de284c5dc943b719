import { asText, isRecord } from './form';
import type { ResourceName } from './resource';
import type { Data } from './data';
import { writtenLength } from './outside-markup';
import { gone } from './refusal';
import { titleOf } from './table';
import { words, type Words } from './words';

/** Turns a value that the client sent into the one that is kept, or throws a `Fault`. */
export type Field<T> = (value: unknown, data: Data) => T;

export class Fault extends Error {
  constructor(
    readonly words: Words,
    readonly path = '',
  ) {
    super(words.en);
  }
}

const required = words('This value is required.', 'Cette valeur est obligatoire.');
const unreadable = words('This value is not valid.', 'Cette valeur n’est pas valide.');
const unnamed = words(
  'What was chosen here doesn’t exist any more. Choose again.',
  'Ce qui a été choisi ici n’existe plus. Choisissez à nouveau.',
);

const isEmpty = (value: unknown) => value == null || value === '';

export interface TextRules {
  required?: boolean;
  max?: number;
  pattern?: RegExp;
}

export function text({ required: isRequired, max = 255, pattern }: TextRules = {}): Field<string> {
  return (value) => {
    const content = isEmpty(value) ? '' : typeof value === 'object' ? null : asText(value).trim();
    if (content === null) throw new Fault(unreadable);
    if (isRequired && !content) throw new Fault(required);
    if (writtenLength(content) > max) {
      throw new Fault(words(`At most ${max} characters, please.`, `${max} caractères au maximum.`));
    }
    if (content && pattern && !pattern.test(content)) throw new Fault(unreadable);
    return content;
  };
}

export function number({ min = -Infinity, max = Infinity } = {}): Field<number> {
  return (value) => {
    const content = isEmpty(value) || typeof value === 'object' ? Number.NaN : Number(value);
    if (Number.isNaN(content) || content < min || content > max) throw new Fault(unreadable);
    return content;
  };
}

export const flag = (): Field<boolean> => (value) =>
  ![undefined, null, false, 0, '', '0', 'false'].includes(value as string);

export const choice =
  <const T extends string | number>(...choices: T[]): Field<T> =>
  (value) => {
    const chosen = choices.find((option) => String(option) === asText(value));
    if (chosen === undefined) throw new Fault(unreadable);
    return chosen;
  };

/** Items of another resource, in a list or as ids joined by commas. */
export const many =
  (resource: ResourceName): Field<string[]> =>
  (value, data) => {
    const items = Array.isArray(value) ? value : isEmpty(value) ? [] : asText(value).split(',');
    const ids = items.map(readId).filter((id) => id && id !== '0');
    const table = data.table(resource);
    const missing = ids.filter((id) => !table.get(id));
    // What not everybody may read isn't named.
    const isOpen = !data.definition(resource).read;
    const names = missing.map((id) => titleOf((isOpen && table.getDeleted(id)) || {}));
    if (missing.length > 0) throw new Fault(names.includes('') ? unnamed : gone(names));
    return ids;
  };

/** An item of another resource: its id, its address, or the item itself. */
export const one =
  (resource: ResourceName): Field<string | null> =>
  (value, data) =>
    many(resource)([value], data)[0] ?? null;

export function listOf<T>(field: Field<T>): Field<T[]> {
  return (value, data) => {
    const items = Array.isArray(value) ? value : isEmpty(value) ? [] : [value];
    return items.map((entry, index) => {
      try {
        return field(entry, data);
      } catch (error) {
        throw error instanceof Fault ? new Fault(error.words, `[${index}]${error.path}`) : error;
      }
    });
  };
}

/** Settings that the client alone understands; they are kept as they come. */
export const json =
  <T>(): Field<T> =>
  (value) =>
    value as T;

/** The id that a value stands for: the id itself, an address ending in it, or an item that carries it. */
export function readId(value: unknown): string {
  const id = isRecord(value) ? (value.id ?? value['@id']) : value;
  return typeof id === 'string' || typeof id === 'number' ? String(id).split('/').pop()! : '';
}
