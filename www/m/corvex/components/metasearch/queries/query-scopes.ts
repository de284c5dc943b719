import type { QueryScope } from '@/corvex/state-modules/meta-search/search-types';

/** How the query language writes that a text is looked for in one place; "__s__" stands for the text. */
export const scopeValuesMasks: Record<QueryScope, string> = {
  all: '__s__',
  title: 'title:(__s__)',
  summary: 'summary:(__s__)',
  header: 'head:(__s__)',
  hashtag: '#__s__',
  alias: '__s__?',
  list: '!__s__',
};

/** A hashtag may have been written with its sign. */
export function maskText(scope: QueryScope, text: string): string {
  const bare = scope === 'hashtag' ? text.replace(/^#/, '') : text;
  const isWord = !/\s/.test(bare);
  return scopeValuesMasks[scope]
    .replace('(__s__)', isWord ? '__s__' : '(__s__)')
    .replace('__s__', () => bare);
}
