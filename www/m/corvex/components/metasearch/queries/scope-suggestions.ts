import type { QueryScope } from '@/corvex/state-modules/meta-search/search-types';
import { QUIETLY } from '@/lib/quietly';
import type { AnyModel } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import { hashtagSuggestions } from '@/ui/core/hashtag-suggestions';
import Suggestions from '@/ui/core/suggestions';

const MOST_SHOWN = 20;

type Ask = (query: string) => PromiseLike<{ models: readonly AnyModel[] }>;

/** What is known already in some of the places where a query can look. */
const known: Partial<Record<QueryScope, Ask>> = {
  hashtag: (query) => mainChannel.request('store:hashtag:getCollection', { query, ...QUIETLY }),
  alias: (query) => mainChannel.request('store:alias:getCollection', { query, ...QUIETLY }),
  list: (query) => mainChannel.request('store:list:getCollection', { query, ...QUIETLY }),
};

/** Offers what suits a query: hashtags within a free text, and elsewhere what the place holds. */
export function suggestFor(
  scope: QueryScope,
  input: HTMLInputElement,
  anchor: HTMLElement,
  submit: () => void,
): Suggestions<string> | undefined {
  if (scope === 'all') return hashtagSuggestions(input, () => {}, anchor);
  const ask = known[scope];
  if (!ask) return undefined;
  return new Suggestions<string>(input, {
    anchor,
    async search(text) {
      if (!text.trim()) return undefined;
      const { models } = await ask(text.trim());
      return models.slice(0, MOST_SHOWN).map((model) => model.get('value') as string);
    },
    labelOf: (value) => (scope === 'hashtag' ? `#${value}` : value),
    pick(value) {
      input.value = value;
      submit();
    },
  });
}
