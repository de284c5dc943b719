/** What may stand beside a word. */
const LIMITERS = String.raw`\s,;.:!?¿¡…()[\]{}<>"'«»“”„‘’‚/\\|&#@%+=*~_\-–—‒`;

/** What may stand inside one: "A.I." is "AI". */
const PUNCTUATION = String.raw`[:;.,\-–—‒_(){}[\]!'"+=]*`;

/** A run without an end would be followed to the end of the text, from each of its beginnings. */
const LONGEST_RUN = 500;

/** Letters whose accent is no character of its own. */
const STROKED: Record<string, string> = { ł: 'l', Ł: 'l', đ: 'd', Đ: 'd', ø: 'o', Ø: 'o' };

/** A text without its accents; each character keeps its place. */
export const withoutAccents = (text: string): string =>
  text.replace(/[À-ɏḀ-ỿ]/g, (letter) => STROKED[letter] ?? letter.normalize('NFD')[0]!);

function toSource(token: string): string {
  if (token === '?') return '[^]?';
  if (token === '*') return `[^]{0,${LONGEST_RUN}}?`;
  if (!token.trim()) return String.raw`\s+`;
  // Keyboards write the first one, and newspapers the other.
  if (/['’]/.test(token)) return "['’]";
  return token.at(-1)!.replace(/[$()*+.?[\\\]^{|}]/, String.raw`\$&`);
}

/**
 * Finds a phrase as whole words, in a text without accents. In the phrase, "?" stands for any character or none, and
 * "*" for any run of them; a backslash before them takes that away.
 */
export function patternOf(phrase: string, ignorePunctuation = false): RegExp | undefined {
  if (!/[^\s?*]/.test(phrase)) return undefined;
  const tokens = withoutAccents(phrase.trim())
    // A run at the beginning reaches back to the beginning of its word.
    .replace(/^[?*]*\*[?*]*/, '*')
    .match(/\\[?*]|\s+|[^]/g)!;
  const parts = tokens.map((token, index) =>
    index === 0 && token === '*' ? `[^${LIMITERS}]{0,${LONGEST_RUN}}?` : toSource(token),
  );
  const words = parts.join(ignorePunctuation ? PUNCTUATION : '');
  return new RegExp(`(?<![^${LIMITERS}])${words}(?![^${LIMITERS}])`, 'gi');
}
