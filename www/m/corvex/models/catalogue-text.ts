import { textExists } from '@/lib/i18n';

/* What the source catalogue says of its entries isn't the server's but stands in the texts. */

/** An attribute that is worked out as long as it wasn't set. */
export const unlessSet = <M>(read: (model: M) => unknown) => ({
  get: (model: M, stored: unknown) => stored || read(model),
});

/** The key of an entry's own text, or that of the text for entries without one. */
export const keyOr = (key: string, fallback: string) => (textExists(key) ? key : fallback);
