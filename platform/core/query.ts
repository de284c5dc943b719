import { asText, isRecord, readForm, type FormValues } from './form';

/** The values that a request asks with, read by the type that the reader expects. */
export class Query {
  constructor(private readonly values: FormValues) {}

  static fromUrl(url: string): Query {
    const start = url.indexOf('?');
    // A name alone ("&short") switches something on, which an empty value ("&q=") doesn't.
    const text = start < 0 ? '' : url.slice(start + 1).replace(/(^|&)([^&=]+)(?=&|$)/g, '$1$2=true');
    return new Query(readForm(new URLSearchParams(text)));
  }

  /** The same query with more values, which win. */
  with(values: FormValues): Query {
    return new Query({ ...this.values, ...values });
  }

  has(name: string): boolean {
    return name in this.values;
  }

  /** The first text of that name; "" when it isn't there. */
  text(name: string): string {
    return this.list(name)[0] ?? '';
  }

  /** Every text of that name: "id=1,2" and "id[]=1&id[]=2" read alike. Free text is read with `texts`. */
  list(name: string): string[] {
    return this.texts(name).flatMap((text) => text.split(',').filter(Boolean));
  }

  /** Texts that may hold commas: "q=a, b" is one. */
  texts(name: string): string[] {
    const value = this.values[name];
    const texts = isRecord(value) || Array.isArray(value) ? Object.values(value) : [value];
    return texts.map(asText).filter((text) => text !== '');
  }

  /** True for "name", "name=true" and "name=1"; the second argument is what holds when it isn't there. */
  flag(name: string, otherwise = false): boolean {
    const value = this.values[name];
    return value === undefined ? otherwise : !['false', '0', 'null', 'undefined'].includes(asText(value));
  }

  number(name: string): number | undefined {
    const value = Number.parseInt(this.text(name), 10);
    return Number.isNaN(value) ? undefined : value;
  }

  /** The members of "name[key]=value". */
  record(name: string): Record<string, string> {
    const value = this.values[name];
    return isRecord(value)
      ? Object.fromEntries(Object.entries(value).map(([key, text]) => [key, asText(text)]))
      : {};
  }
}
