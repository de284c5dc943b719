/*
 * Serves hashtags and keeps their uses in step when one is renamed, removed or merged into
 * another. Carriers, rules and summaries are updated by the hashtag's id, but queries hold its
 * text, as "#value". A rename therefore only rewrites queries, while a merge has to do both.
 * `isQuery` tells whether such a query is well formed.
 */
import type { Call } from '../core/call';
import { many, one, readId, text } from '../core/fields';
import { asText } from '../core/form';
import { resource } from '../core/resource';
import { words } from '../core/words';
import { upper } from '../data/language';
import type { Hashtag } from '../data/types';
import {
  carriers,
  replaceInQueries,
  replaceInSummaries,
  replaceOnCarriers,
  replaceOnRules,
} from '../domain/hashtag-uses';
import { noteJob } from '../domain/jobs';

declare module '../core/resource' {
  interface Resources {
    hashtags: Hashtag;
  }
}

const carries =
  (hashtag: string, { table }: Call) =>
  (document: string) =>
    table('capitalized-documents').get(document)?.hashtags.includes(hashtag) === true;

/**
 * Spaces and brackets are left out because queries are split at them: a value that held one would
 * fall apart into several words.
 */
const VALUE = /^[a-zA-Z0-9À-ž:._-]+$/;

export default resource('hashtags', {
  type: 'Hashtag',
  rows: (world) => world.hashtags,
  relations: { group: 'hashtag-groups' },
  show(hashtag, call) {
    const { id } = hashtag;
    const documents = call.query.list('document_id');
    // A count is only worked out when the query asks for it: `count_documents` runs
    // `carriers.documents`, and carriers without their flag are skipped.
    const counts = Object.entries(carriers)
      .filter(([name]) => call.query.flag(`count_${name}`))
      .map(([name, carrying]) => [`count${upper(name)}`, carrying(id, call).length]);
    // `docCount` looks at the documents named in `document_id` alone: with two named and the
    // hashtag on one of them, it is 1.
    return {
      ...Object.fromEntries(counts),
      ...(documents.length > 0 && { docCount: documents.filter(carries(id, call)).length }),
    };
  },
  filters: {
    filter_group: ({ group }, groups) => group !== null && groups.includes(group),
    document_id: ({ id }, documents, call) => documents.some(carries(id, call)),
  },
  write: 'editor',
  accepts: { value: text({ required: true, max: 80, pattern: VALUE }), group: one('hashtag-groups') },
  blank: () => ({ value: '', group: null }),
  // Case doesn't tell hashtags apart: "Wind" is refused beside "wind". The row's own id is
  // skipped, so a hashtag can still change its own case.
  check: ({ id, value }, { table }) => ({
    value:
      table('hashtags').find(
        (other) => other.id !== id && other.value.toLowerCase() === value.toLowerCase(),
      ) && words('This hashtag exists already.', 'Ce hashtag existe déjà.'),
  }),
  saved({ value }, call, before) {
    // A new hashtag has no `before`, and no query to follow it.
    if (before && before.value !== value) replaceInQueries(before.value, value, call);
  },
  // Null as the new id takes the hashtag away without putting another in its place.
  removed({ id }, call) {
    replaceOnCarriers(id, null, call);
    replaceOnRules(id, null, call);
  },
  actions: {
    'GET /:id/usage'(call) {
      const { id, value } = call.find('hashtags');
      // Whole words are compared, so "#wind" isn't found in "#windfarm". The query "(#wind OR
      // #grid)" is split into "#wind", "OR" and "#grid", with empty strings at both ends that
      // match nothing.
      return {
        newsletters: call
          .table('newsletters')
          .filter(({ hashtagsQuery }) => hashtagsQuery.split(/[\s()]+/).includes(`#${value}`))
          .map(({ name }) => ({ name })),
        hashtagDocsSources: carriers.documents(id, call).length + carriers.sources(id, call).length,
      };
    },
    /** Whether a query such as "#wind AND (#storage OR #grid)" can be read. */
    'POST /query_check'({ body }) {
      // Brackets get spaces around them to become words of their own: "NOT (#a)" gives NOT, (, #a
      // and ). An empty query gives one empty word, which `isQuery` refuses.
      const words = asText(body.hashtagsQuery).replace(/[()]/g, ' $& ').trim().split(/\s+/);
      return { response: isQuery(words) ? 'ok' : 'error' };
    },
    /** Gives all that carries some hashtags another one instead. */
    'POST /merge'(call) {
      call.need('editor');
      const kept = call.find('hashtags', readId(call.body.keep));
      for (const id of many('hashtags')(call.body.merge, call.data)) {
        // The kept hashtag may be in the list as well; without this it would be removed with the
        // others.
        if (id === kept.id) continue;
        const merged = call.find('hashtags', id);
        for (const replace of [replaceOnCarriers, replaceOnRules, replaceInSummaries])
          replace(id, kept.id, call);
        // The uses have to move first: `removed` strips the id from the carriers and rules that
        // still have it, and they would end up with neither hashtag.
        call.remove('hashtags', merged);
        replaceInQueries(merged.value, kept.value, call);
      }
      noteJob(
        call,
        words(`Merging of hashtags into #${kept.value}`, `Fusion de hashtags dans #${kept.value}`),
      );
    },
  },
});

/** Hashtags joined by AND and OR, each of which NOT may stand before, in brackets that match. */
function isQuery(words: string[]): boolean {
  // `wantsHashtag` says what may come next: a hashtag, NOT or an opening bracket when true, and
  // AND, OR or a closing bracket when false. In "#a AND NOT (#b OR #c)" it turns false at each
  // hashtag and true at AND and OR, and ends false at depth 0. "#a #b" fails at its second word.
  let depth = 0;
  let wantsHashtag = true;
  for (const word of words) {
    if (wantsHashtag && word === '(') depth++;
    else if (!wantsHashtag && word === ')') depth--;
    else if (wantsHashtag && word === 'NOT') continue;
    else if (wantsHashtag && word.startsWith('#') && VALUE.test(word.slice(1))) wantsHashtag = false;
    else if (!wantsHashtag && (word === 'AND' || word === 'OR')) wantsHashtag = true;
    else return false;
    // Catches a bracket that closes before it opens, as in "#a ) AND ( #b", where the final depth
    // would be 0 again.
    if (depth < 0) return false;
  }
  // The second half refuses a query that stops too early, such as "#a AND".
  return depth === 0 && !wantsHashtag;
}
