/** The words of a query's terms that can be found in a text, without the signs of the query language. */
export function sanitizeHighlights(terms: readonly unknown[]): string[] {
  return terms
    .map((term) => String(term).replace(/^(all|tout|title|summary|head):/i, ''))
    .map((term) => term.replaceAll(/["()[\]*?!#~]/g, '').trim())
    .filter(Boolean);
}
