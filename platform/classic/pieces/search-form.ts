/* What the form of the search sends. */
import type { Call } from '../../core/call';

/** A query with the terms of its lists and aliases. */
export function spelledOut(query: string, call: Call): string {
  const terms = [
    ...call
      .table('kdb/lists')
      .all()
      .map(({ value, termsList }) => [`!${value}`, `[${termsList.join('|')}]`]),
    ...call
      .table('kdb/alias')
      .all()
      .map(({ value, termsList }) => [`${value}?`, `[${[value, ...termsList].join('|')}]`]),
  ];
  return terms.reduce((text, [name, meaning]) => text.replaceAll(name!, () => meaning!), query);
}

export const askedHashtags = ({ asked }: Call) =>
  asked
    .texts('tag_values')
    .flatMap((ids) => ids.split(','))
    .filter(Boolean);

/** One query for the words of the form and the hashtags chosen beside them, of which any will do. */
export function askedQuery(call: Call): string {
  const query = spelledOut(call.asked.texts('req')[0] ?? '', call);
  const names = askedHashtags(call)
    .flatMap((id) => call.table('hashtags').get(id) ?? [])
    .map(({ value }) => `#${value}`);
  if (names.length === 0) return query;
  return [query && `(${query})`, `(${names.join(' OR ')})`].filter(Boolean).join(' ');
}
