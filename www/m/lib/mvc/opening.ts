import { isRecord } from './answers';
import { Collection } from './collection';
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

/**
 * The values with which an editor opened. Who saves sends only what differs from them: others may have changed the
 * rest meanwhile.
 */
export class Opening {
  private readonly texts: Map<string, string>;

  constructor(values: Values) {
    this.texts = new Map(Object.entries(values).map(([name, value]) => [name, JSON.stringify(plain(value))]));
  }

  changesIn(values: Values): Values {
    return Object.fromEntries(
      Object.entries(values).filter(([name, value]) => this.texts.get(name) !== JSON.stringify(plain(value))),
    );
  }
}
