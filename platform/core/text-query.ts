import { foldText } from './fold-text';

/** What a text query can look into; all of it written by `foldText`. */
export interface SearchedText {
  title: string;
  summary: string;
  body: string;
  hashtags: string[];
}

type Test = (text: SearchedText) => boolean;

const TOKEN = /\[(?:NOT )?[^\]]*\]|[()]|(?:[a-z]+:)?"[^"]*"|[^\s()]+/gi;
/** Emoji are words, too. */
const WORDS = /[\p{L}\p{N}\p{So}_-]+/gu;
/** "l'énergie" is written with several signs, and a phrase can hold commas. */
const BETWEEN_WORDS = '[^\\p{L}\\p{N}\\p{So}_-]+';
/** Signs alone, such as "&", say nothing. "*" is any word. */
const SAYS = /[\p{L}\p{N}\p{So}#*]/u;
const HEAD = 100;

const fields: Record<string, (text: SearchedText) => string> = {
  title: ({ title }) => title,
  titre: ({ title }) => title,
  summary: ({ summary }) => summary,
  resume: ({ summary }) => summary,
  head: ({ body }) => body.split(/\s+/, HEAD).join(' '),
  all: ({ title, summary, body }) => `${title} ${summary} ${body}`,
  tout: ({ title, summary, body }) => `${title} ${summary} ${body}`,
};

/** A term, or an operator with its operands. */
export type QueryPart = string | { operator: 'all' | 'any' | 'not'; parts: QueryPart[] };

const joined = (operator: 'all' | 'any', parts: QueryPart[]) =>
  parts.length === 1 ? parts[0]! : { operator, parts };

/**
 * A query has words that must all be there, "a phrase", OR, NOT, parentheses, #hashtag, title:word, hydro*, and
 * [one|other] for terms of which one must be there.
 */
export function parseQuery(query: string): QueryPart {
  const tokens = query.match(TOKEN) ?? [];
  const either = (): QueryPart => {
    const parts = [both()];
    while (tokens[0] === 'OR') {
      tokens.shift();
      // Whoever ends with it hasn't written the other one yet.
      if (tokens.length > 0) parts.push(both());
    }
    return joined('any', parts);
  };
  const both = (): QueryPart => {
    const parts: QueryPart[] = [];
    while (tokens.length && tokens[0] !== 'OR' && tokens[0] !== ')') {
      if (tokens[0] === 'AND') tokens.shift();
      else parts.push(one());
    }
    // Between words, signs don't count.
    const said = parts.filter((part) => typeof part !== 'string' || SAYS.test(part));
    return joined('all', said.length > 0 ? said : parts);
  };
  const one = (): QueryPart => {
    const token = tokens.shift() ?? '';
    if (token === 'NOT') return { operator: 'not', parts: [one()] };
    if (token !== '(') return token;
    const part = either();
    if (tokens[0] === ')') tokens.shift();
    return part;
  };
  const parts = [either()];
  // A bracket that nothing opened ends no query.
  while (tokens.shift()) parts.push(either());
  return joined('all', parts);
}

export function testOf(part: QueryPart): Test {
  if (typeof part === 'string') return term(part);
  const tests = part.parts.map(testOf);
  if (part.operator === 'all') return (text) => tests.every((test) => test(text));
  return (text) => tests.some((test) => test(text)) === (part.operator === 'any');
}

export const textQuery = (query: string): Test => testOf(parseQuery(query));

function term(token: string): Test {
  if (!SAYS.test(token)) return () => false;
  if (token.startsWith('#')) {
    const hashtag = foldText(token.slice(1));
    return ({ hashtags }) => hashtags.includes(hashtag);
  }
  if (token.startsWith('[')) {
    const isRefused = token.startsWith('[NOT ');
    const terms = foldText(token.slice(isRefused ? 5 : 1, -1)).split('|');
    return (text) => terms.some((item) => fields.all!(text).includes(item.trim())) !== isRefused;
  }
  const [, scope = 'all', content = token] = /^([a-z]+):(.+)$/i.exec(token) ?? [];
  const field = fields[scope.toLowerCase()] ?? fields.all!;
  const [word = '', ...others] = foldText(content).match(WORDS) ?? [];
  if (others.length === 0) return (text) => field(text).includes(word);
  const phrase = new RegExp([word, ...others].join(BETWEEN_WORDS), 'u');
  return (text) => phrase.test(field(text));
}
