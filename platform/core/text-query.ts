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
const WORDS = /[\p{L}\p{N}_-]+/gu;
const HEAD = 100;

const fields: Record<string, (text: SearchedText) => string> = {
  title: ({ title }) => title,
  summary: ({ summary }) => summary,
  head: ({ body }) => body.split(/\s+/, HEAD).join(' '),
  all: ({ title, summary, body }) => `${title} ${summary} ${body}`,
  tout: ({ title, summary, body }) => `${title} ${summary} ${body}`,
};

/**
 * The test of a query: words that must all be there, "a phrase", OR, NOT, parentheses, #hashtag, title:word, hydro*,
 * and [one|other] for terms of which one must be there.
 */
export function textQuery(query: string): Test {
  const tokens = query.match(TOKEN) ?? [];
  const either = (): Test => {
    const tests = [both()];
    while (tokens[0] === 'OR') {
      tokens.shift();
      tests.push(both());
    }
    return (text) => tests.some((test) => test(text));
  };
  const both = (): Test => {
    const tests: Test[] = [];
    while (tokens.length && tokens[0] !== 'OR' && tokens[0] !== ')') {
      if (tokens[0] === 'AND') tokens.shift();
      else tests.push(one());
    }
    return (text) => tests.every((test) => test(text));
  };
  const one = (): Test => {
    const token = tokens.shift() ?? '';
    if (token === 'NOT') {
      const test = one();
      return (text) => !test(text);
    }
    if (token !== '(') return term(token);
    const test = either();
    if (tokens[0] === ')') tokens.shift();
    return test;
  };
  const tests = [either()];
  // A bracket that nothing opened ends no query.
  while (tokens.shift()) tests.push(either());
  return (text) => tests.every((test) => test(text));
}

function term(token: string): Test {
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
  const wanted = foldText(content).match(WORDS)?.join(' ') ?? '';
  return (text) => field(text).includes(wanted);
}
