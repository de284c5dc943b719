/** Names the fields to send: `true` takes a whole value, a record or a list goes on inside it. */
export type FieldSpec = { readonly [field: string]: true | FieldSpec | readonly [FieldSpec] };

type Values = Record<string, unknown>;

const isObject = (value: unknown): value is Values => typeof value === 'object' && value !== null;

/** The plain form of a value: models and lists of models give their JSON. */
function plain(value: unknown): unknown {
  return isObject(value) && typeof value.toJSON === 'function' ? (value.toJSON as () => unknown)() : value;
}

/** A copy that holds only the named fields. */
export function deepPick(object: object, spec: FieldSpec | readonly [FieldSpec]): object {
  if (Array.isArray(object) && Array.isArray(spec)) {
    const [itemSpec] = spec as readonly [FieldSpec];
    return object.map((item: unknown) => {
      const value = plain(item);
      return isObject(value) ? deepPick(value, itemSpec) : value;
    });
  }
  const picked: Values = {};
  for (const [field, inner] of Object.entries(spec)) {
    if (!Object.hasOwn(object, field)) continue;
    const value = (object as Values)[field];
    const content = inner === true ? value : plain(value);
    picked[field] = inner !== true && isObject(content) ? deepPick(content, inner as FieldSpec) : content;
  }
  return picked;
}

/** Turns dotted names ("options.color") into nested records, in place. */
export function convertDeepModelData<T extends object>(data: T): T {
  const values = data as Values;
  for (const name of Object.keys(values)) {
    if (!name.includes('.')) continue;
    const path = name.split('.');
    const last = path.pop()!;
    let record = values;
    for (const part of path) {
      if (!Object.hasOwn(record, part) || !record[part]) record[part] = {};
      record = record[part] as Values;
    }
    record[last] = values[name];
    delete values[name];
  }
  return data;
}
