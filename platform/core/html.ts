import { escapeHtml } from './web';

/** Markup that is safe to send. */
export class Html {
  constructor(readonly text: string) {}

  /** In an answer it is its text. */
  toJSON(): string {
    return this.text;
  }

  toString(): string {
    return this.text;
  }
}

/** What a page may insert: text is escaped, markup goes in as it is, lists are joined, the rest is left out. */
export type HtmlValue = Html | string | number | boolean | null | undefined | readonly HtmlValue[];

function write(value: HtmlValue): string {
  if (value instanceof Html) return value.text;
  if (Array.isArray(value)) return value.map(write).join('');
  return typeof value === 'string' || typeof value === 'number' ? escapeHtml(value) : '';
}

/** Markup with every inserted value escaped: html`<h3>${name}</h3>`. */
export function html(strings: TemplateStringsArray, ...values: HtmlValue[]): Html {
  return new Html(strings.reduce((text, next, index) => text + write(values[index - 1]) + next));
}
