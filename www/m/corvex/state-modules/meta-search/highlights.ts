const OPERATORS = ['AND', 'OR', 'NOT'];

/** The words of a query's terms that can be found in a text, without the signs of the query language. */
export function sanitizeHighlights(terms: readonly unknown[]): string[] {
  return terms
    .map(String)
    .filter((term) => !OPERATORS.includes(term))
    .map((term) => term.replace(/^\W*(all|tout|title|summary|head):/i, ''))
    .flatMap((term) => term.split('|'))
    .map((term) => term.replaceAll(/["()[\]*?!#~]/g, '').trim())
    .filter(Boolean);
}
