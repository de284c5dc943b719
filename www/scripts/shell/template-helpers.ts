import { T, TF } from './labels';

/** What the templates of the server's scripts call for labels. A template engine adds its own options last. */
export const templateHelpers = {
  i18n: (key: string) => T(key),
  i18nf: (key: string, ...values: unknown[]) =>
    TF(key, ...values.filter((value) => typeof value === 'string' || typeof value === 'number')),
};
