/** Highlighting in markup that is given as a text, for a platform that brings a routine of its own. */
import { escapeRegex, wholeWords } from './words';

const TAG = `</?[a-z](?:"[^"]*"|'[^']*'|[^'">])*>`;
/** All that isn't text to be read. */
const NOT_TEXT = `<(?<block>script|style|textarea|title)\\b[^]*?</\\k<block>\\s*>|<!--[^]*?-->|${TAG}|&#?\\w+;`;

type Groups = Record<string, string | undefined>;

function replaceInText(markup: string, pattern: string, replace: (groups: Groups) => string): string {
  const search = new RegExp(`(?<found>${wholeWords(pattern)})|${NOT_TEXT}`, 'giu');
  return markup.replace(search, (all, ...rest: unknown[]) => {
    const groups = rest.at(-1) as Groups;
    return groups.found ? replace(groups) : all;
  });
}

export function wrapTerm(markup: string, term: string, startTag: string): string {
  return term
    ? replaceInText(markup, escapeRegex(term), ({ found }) => `${startTag}${found}</span>`)
    : markup;
}

/** Each word gets a highlight of its own, so that the tags between them stay as they are. */
export function wrapWords(markup: string, term: string, startTag: string): string {
  const words = term.split(' ').filter(Boolean);
  if (words.length === 0 || /\d/.test(term)) return markup;
  const pattern = words
    .map(
      (word, index) =>
        `${index > 0 ? `\\s*(?<t${index}>(?:${TAG})*)\\s*` : ''}(?<w${index}>${escapeRegex(word)})`,
    )
    .join('');
  return replaceInText(markup, pattern, (groups) =>
    words
      .map(
        (_word, index) =>
          `${groups[`t${index}`] ?? ''}${startTag}${index > 0 ? ' ' : ''}${groups[`w${index}`]}</span>`,
      )
      .join(''),
  );
}
