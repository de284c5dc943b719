import type { ComponentPublicInstance } from 'vue';

const slot = (key: string) => `_zelkcache_${key}`;

/** The value that a component keeps under a key; the first call gives it. */
export function cache<T>(component: object, key: string, value: T): T {
  return cacheWithFn(component, key, () => value);
}

export function cacheWithFn<T>(component: object, key: string, compute: () => T): T {
  const values = component as Record<string, T>;
  const name = slot(key);
  if (!(name in values)) values[name] = compute();
  return values[name]!;
}

type Values = Record<string, unknown>;

const valuesOf = (component: object, name: string) => Reflect.get(component, name) as Values;

/**
 * Mirrors an object of a component, such as its undeclared attributes, into a data field that stays one object: only
 * the keys that changed draw again.
 * @public
 */
export function getPropCacheMixin(propName: string, proxyPropName: string) {
  return {
    data(this: ComponentPublicInstance): Record<string, Values> {
      return { [proxyPropName]: { ...valuesOf(this, propName) } };
    },
    watch: {
      [propName]: {
        // The attributes of a component are changed in place.
        deep: true,
        handler(this: ComponentPublicInstance, values: Values) {
          const copy = valuesOf(this, proxyPropName);
          for (const key of Object.keys(copy)) if (values[key] === undefined) delete copy[key];
          for (const [key, value] of Object.entries(values)) if (copy[key] !== value) copy[key] = value;
        },
      },
    },
  };
}
