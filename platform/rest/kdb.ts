/*
 * Serves lists of terms together with the settings for their automatic hashtags. The three update
 * routes read their values from the body and leave the rest to `change`, which stores them and
 * passes each list on to `spreadAutoHashtags`.
 */
import { spreadAutoHashtags } from '../domain/auto-hashtags';
import type { Call } from '../core/call';
import { foldText } from '../core/fold-text';
import { flag, many } from '../core/fields';
import { resource } from '../core/resource';
import { createTermLists, type TermList } from '../data/lists';

declare module '../core/resource' {
  interface Resources {
    'kdb/lists': TermList;
  }
}

const name = 'kdb/lists';

/**
 * The resource names no `write`, so the role is asked for here. `Object.assign` changes the stored
 * row and returns it, so the spreading already works with the new values.
 */
function change(call: Call, ids: string[], values: Partial<TermList>): void {
  call.need('editor');
  for (const id of ids) spreadAutoHashtags(Object.assign(call.find(name, id), values), call);
}

export default resource(name, {
  type: 'KDBList',
  rows: createTermLists,
  relations: { hashtags: 'hashtags' },
  show: ({ termsList }) => ({ termsCount: termsList.length }),
  // Takes in the terms as well as the name. The `q` filter below narrows this to the name unless
  // `search_terms` is set.
  search: ({ value, termsList }) => [value, ...termsList].join(' '),
  filters: {
    // Terms are only looked into on request.
    q: ({ value }, _words, { query }) =>
      query.flag('search_terms') || foldText(value).includes(foldText(query.text('q'))),
  },
  sorts: { termsCount: ({ termsList }) => termsList.length },
  pageSize: 25,
  actions: {
    'POST /update-hashtags': (call) =>
      change(call, many(name)(call.body.idas, call.data), {
        hashtags: many('hashtags')(call.body.hashtagsIds, call.data),
      }),
    'POST /update-active': (call) =>
      change(call, [String(call.body.ida)], { activeAutoHashtags: flag()(call.body.active, call.data) }),
    // The client sends the number of the option, which begins with 1.
    'POST /update-detection': (call) =>
      change(call, [String(call.body.ida)], {
        detectionLevel: Number(call.body.detectionLevel) === 2 ? 1 : 0,
      }),
  },
});
