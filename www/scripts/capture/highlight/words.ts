const PLAIN = { a: 'àâä', e: 'éèêë', i: 'îï', o: 'ôö', u: 'ùûü', c: 'ç' };

/** What words are made of, in any alphabet. */
const LETTER = '[\\p{L}\\p{M}\\p{N}_]';

export function noaccent(text: string): string {
  return Object.entries(PLAIN).reduce(
    (folded, [plain, accented]) => folded.replace(new RegExp(`[${accented}]`, 'gi'), plain),
    text,
  );
}

export const escapeRegex = (word: string) => word.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');

export const wholeWords = (pattern: string) => `(?<!${LETTER})${pattern}(?!${LETTER})`;

export interface Occurrence<Term> {
  start: number;
  end: number;
  term: Term;
}

/**
 * Finds terms as whole words, the longest first and none inside another. The text is read once: each of its words
 * is looked up among the first words of the terms.
 */
export function findTerms<Term extends { term: string }>(text: string, terms: Term[]): Occurrence<Term>[] {
  const byFirstWord = new Map<string, { term: Term; before: number; pattern: RegExp }[]>();
  for (const term of terms.toSorted((a, b) => b.term.length - a.term.length)) {
    const written = term.term.trim();
    const first = new RegExp(`${LETTER}+`, 'u').exec(written);
    if (!first) continue;
    const pattern = new RegExp(written.split(/\s+/).map(escapeRegex).join('\\s+'), 'iy');
    const key = first[0].toLowerCase();
    byFirstWord.set(key, [...(byFirstWord.get(key) ?? []), { term, before: first.index, pattern }]);
  }

  const found: Occurrence<Term>[] = [];
  const letter = new RegExp(LETTER, 'uy');
  const isLetterAt = (index: number) => index >= 0 && ((letter.lastIndex = index), letter.test(text));
  let free = 0;
  for (const word of text.matchAll(new RegExp(`${LETTER}+`, 'gu'))) {
    for (const { term, before, pattern } of byFirstWord.get(word[0].toLowerCase()) ?? []) {
      const start = word.index - before;
      pattern.lastIndex = start;
      if (start < free || !pattern.test(text) || isLetterAt(start - 1) || isLetterAt(pattern.lastIndex))
        continue;
      free = pattern.lastIndex;
      found.push({ start, end: free, term });
    }
  }
  return found;
}
