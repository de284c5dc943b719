import type { QueryScope } from '@/corvex/state-modules/meta-search/search-types';
import { hashtagValueOf } from '@/lib/helpers/helpers-string';

/** How the query language writes that a term is looked for in one place; "__s__" stands for the term. */
export const scopeValuesMasks: Record<QueryScope, string> = {
  all: '__s__',
  title: 'title:__s__',
  summary: 'summary:__s__',
  header: 'head:__s__',
  hashtag: '#__s__',
  alias: '__s__?',
  list: '!__s__',
};

/** A word or an exact phrase. */
const TERMS = /"[^"]*"|[^\s()"]+/g;
const OPERATORS = ['AND', 'OR', 'NOT'];

export function maskText(scope: QueryScope, text: string): string {
  const mask = (term: string) => scopeValuesMasks[scope].replace('__s__', () => term);
  if (scope === 'hashtag') return mask(hashtagValueOf(text));
  // The name of a field holds for the one term that follows it.
  if (!scopeValuesMasks[scope].includes(':')) return mask(text);
  return text.replace(TERMS, (term) => (OPERATORS.includes(term) ? term : mask(term)));
}
