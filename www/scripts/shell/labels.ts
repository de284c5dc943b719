import { escapeHtml, serverHtml, type Html } from '@/lib/html';
import { isComplete } from '@/lib/languages';
import { settings } from './settings';

/** Texts by language, module and key. */
export type LabelTable = Record<string, Record<string, Record<string, unknown>>>;

type Value = string | number;

const GLOBAL = 'G';
const PLACEHOLDER = /%(?:(\d)\$)?[sd]/g;

/** The labels of the classic screens, which the server supplies. */
export class I18N {
  get labels(): LabelTable {
    return (window.i18nLabels ??= {});
  }

  get lang(): string {
    return settings.lang ?? 'en';
  }

  initLabels(): void {
    (this.labels[this.lang] ??= {})[GLOBAL] ??= {};
  }

  T(key: string, module = GLOBAL, language = this.lang): string {
    const text = this.find(key, module, language);
    if (text) return text;
    console.warn(`No label "${key}" in the module "${module}" for the language "${language}"`);
    return `[${key}]`;
  }

  find(key: string, module = GLOBAL, language = this.lang): string | undefined {
    const modules = this.labels[language] ?? {};
    const tables = [modules[module], ...Object.values(modules)];
    const text = tables.find((table) => table && Object.hasOwn(table, key))?.[key];
    if (typeof text === 'string' && text) return text;
    return isComplete(language) ? undefined : this.find(key, module, 'en');
  }
}

export const localization = new I18N();

export const T = (key: string, module?: string) => localization.T(key, module);

/** A label with values in the place of its "%s", in order, or of "%2$s" by position. */
export function TF(key: string, ...values: Value[]): string {
  let next = 0;
  return T(key).replace(PLACEHOLDER, (placeholder, position?: string) =>
    String(values[position ? Number(position) - 1 : next++] ?? placeholder),
  );
}

/** A label as the markup that it may hold; the values are escaped. */
export const htmlLabel = (key: string, ...values: Value[]): Html =>
  serverHtml(TF(key, ...values.map((value) => escapeHtml(String(value)))));
