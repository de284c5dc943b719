/* The posts of social sources: searched on a map, and analysed. */
import type { GeoPayload } from '@classic/space/kinds/lab/geo-posts';
import type { PostsPayload } from '@classic/space/kinds/lab/post-analyzer';
import { asCriterion } from '../../../analyses/criteria';
import type { Value } from '../../../analyses/study';
import { foldText } from '../../../core/fold-text';
import { escapeHtml } from '../../../core/web';
import type { CapturedDocument } from '../../../data/captured';
import { chartXml } from '../graphics';
import type { Corpus } from './corpus';

/**
 * Searches posts by words and area for a map, and analyses them by time, hashtag and account.
 * `postsOnMap` filters the corpus and returns the list with the search that led to it.
 * `postAnalysis` returns all charts at once or, when asked with a `meta`, the posts behind one
 * point. `postsOf` gives an account the same shape as a value of the study, so that charts,
 * network and details can treat both alike.
 */
const MOST_BARS = 8;

export function postsOnMap(corpus: Corpus): GeoPayload {
  const { asked } = corpus.call;
  const [query, geobounds] = [asked.texts('query').join(), asked.texts('geobounds').join()];
  const sort = asked.text('sort') === 'popular' ? 'popular' : 'recent';
  // A bound that isn't sent falls back to the edge of the world.
  const [north = 90, south = -90, east = 180, west = -180] = asked.list('geobounds').map(Number);
  // Written as a negation so that a bound that isn't a number is refused too: every comparison
  // with NaN is false.
  if (!(north >= south))
    return {
      myError: corpus.say(
        'The north of the area lies below its south.',
        'Le nord de la zone est sous son sud.',
      ),
    };
  const terms = query.split(/\s+/).filter(Boolean);
  const isInside = (post: CapturedDocument) => {
    // A post without a known place gets NaN, fails each comparison and so lies outside any area.
    const { lat = NaN, lng = NaN } = corpus.placeOf(post) ?? {};
    // When west is greater than east, the area crosses the 180th meridian. From 170 to -170, 175
    // and -175 are inside and 0 is not.
    return (
      lat <= north && lat >= south && (west <= east ? lng >= west && lng <= east : lng >= west || lng <= east)
    );
  };
  const found = corpus.study.documents.filter((post) => {
    const text = foldText(`${post.title} ${post.summary} ${post.authorName}`);
    // Every term must occur, with both sides folded alike; without terms all posts match. Places
    // matter only if bounds were sent, so otherwise posts without a place are found as well.
    return terms.every((term) => text.includes(foldText(term))) && (!geobounds || isInside(post));
  });
  // The filter has made a new array, so sorting in place leaves the study as it was. Posts with
  // equal reads stay newest first.
  if (sort === 'popular') found.sort((one, other) => other.reads - one.reads);
  const soptions = {
    recent: corpus.say('Latest first', 'Les plus récents'),
    popular: corpus.say('Most read first', 'Les plus lus'),
  };
  return {
    myData: { data: corpus.listed(found, terms), metadata: { totalhits: found.length } },
    myParams: { query, sort, soptions, geobounds, page: corpus.most },
  };
}

/**
 * `criterion` is widened to a plain string because "author" is handled here and not by the study.
 */
type Posts = Pick<Value, 'id' | 'label' | 'documents'> & { criterion: string };

const count = ({ documents }: Posts) => documents.length;
const readsOf = ({ documents }: Posts) => documents.reduce((sum, { reads }) => sum + reads, 0);

function postsOf(corpus: Corpus, meta: string, id: string): Posts {
  if (meta !== 'author') return corpus.study.value(asCriterion(meta), id);
  return {
    criterion: meta,
    id,
    label: `@${id}`,
    documents: corpus.study.documents.filter(({ author }) => author === id),
  };
}

/** The most used hashtags, and the accounts that use them. */
function network(corpus: Corpus) {
  const tags = corpus.values('tt:hashtag').slice(0, corpus.most);
  // The order of this list matters: the links find an account's node by its index in it.
  const logins = [...new Set(tags.flatMap(({ documents }) => documents.map(({ author }) => author)))];
  const node = (name: string, meta: string, value: string, group: number) => ({
    name,
    group,
    value: postsOf(corpus, meta, value).documents.length,
    t: corpus.script({ action: 'tooltip', name: meta, value }),
  });
  // Hashtags first, accounts after them. The links count on this order.
  const nodes = [
    ...tags.map(({ id, label }) => node(`#${label}`, 'tt:hashtag', id, 0)),
    ...logins.map((login) => node(`@${login}`, 'author', login, 1)),
  ];
  // An id is the position in `nodes`: with 3 hashtags, the second account is node 3 + 1 = 4. Each
  // post gives its own link, so an account that used a hashtag twice is linked to it twice.
  return {
    nodes: nodes.map((one, id) => ({ ...one, id })),
    links: tags.flatMap(({ documents }, target) =>
      documents.map(({ author }) => ({ source: tags.length + logins.indexOf(author), target })),
    ),
    groups: ['Hashtags', corpus.say('Accounts', 'Comptes')].map((name, id) => ({ id, name })),
  };
}

export function postAnalysis(corpus: Corpus): PostsPayload {
  const { asked } = corpus.call;
  if (asked.has('meta')) {
    const { label, documents } = postsOf(corpus, asked.text('meta'), asked.text('value'));
    const found = { data: corpus.listed(documents), profile: corpus.profileOf(documents) };
    return asked.flag('tooltip')
      ? { myTooltip: found }
      : { myDetail: { ...found, title: escapeHtml(label) } };
  }
  // Draws posts per period unless told otherwise. The criterion of each value goes into its link,
  // and comes from `postsOf` for accounts.
  const chart = (caption: string, values: Posts[] = corpus.periods(), weigh = count) => {
    const figures = values.map((value) => ({
      value: weigh(value),
      onclick: corpus.script({ action: 'detail', name: value.criterion, value: value.id }),
    }));
    // The series has no name, so `chartXml` writes the form for a single series.
    return chartXml({ caption, categories: values.map(({ label }) => label), series: [{ values: figures }] });
  };
  const logins = new Set(corpus.study.documents.map(({ author }) => author));
  const accounts = [...logins].map((login) => postsOf(corpus, 'author', login));
  // `weigh` only ranks here. `chart` has to get the same function, or the bars would show another
  // figure than the one they are sorted by.
  const foremost = (weigh: typeof count) =>
    accounts.toSorted((one, other) => weigh(other) - weigh(one)).slice(0, MOST_BARS);
  return {
    myData: { label: corpus.header(), data: corpus.listed(corpus.study.documents) },
    myChartParams: {
      type: 'HBar',
      stype: corpus.setting('stype') || 'Line',
      useD3: Boolean(corpus.widget.settings.useD3),
      label: corpus.say('Who posts about what', 'Qui parle de quoi'),
      f_data: network(corpus),
      d_data: chart(corpus.say('Posts over time', 'Messages dans le temps')),
      ht_data: chart('Hashtags', corpus.values('tt:hashtag').slice(0, MOST_BARS)),
      rtw_data: chart(corpus.say('Reads by account', 'Lectures par compte'), foremost(readsOf), readsOf),
      tw_data: chart(corpus.say('Posts by account', 'Messages par compte'), foremost(count)),
    },
  };
}
