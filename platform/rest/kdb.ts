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

export default resource(name, {
  type: 'KDBList',
  rows: createTermLists,
  relations: { hashtags: 'hashtags' },
  show: ({ termsList }) => ({ termsCount: termsList.length }),
  search: ({ value, termsList }) => [value, ...termsList].join(' '),
  filters: {
    // Terms are only looked into on request.
    q: ({ value }, _words, { query }) =>
      query.flag('search_terms') || foldText(value).includes(foldText(query.text('q'))),
  },
  sorts: { termsCount: ({ termsList }) => termsList.length },
  pageSize: 25,
  actions: {
    'POST /update-hashtags'(call) {
      call.need('editor');
      const hashtags = many('hashtags')(call.body.hashtagsIds, call.data);
      for (const id of many(name)(call.body.idas, call.data)) call.find(name, id).hashtags = hashtags;
    },
    'POST /update-active'(call) {
      call.need('editor');
      call.find(name, String(call.body.ida)).activeAutoHashtags = flag()(call.body.active, call.data);
    },
    'POST /update-detection'(call) {
      call.need('editor');
      // The client sends the number of the option, which begins with 1.
      call.find(name, String(call.body.ida)).detectionLevel = Number(call.body.detectionLevel) === 2 ? 1 : 0;
    },
  },
});
