/* Who leads and who follows: a source leads to the one that wrote about a company just before it. */
import type { SourcesPayload } from '@classic/space/kinds/lab/source-identifier';
import { companions } from '../../../analyses/figures';
import { sizeOf, type Corpus } from './corpus';

/**
 * One step from a source to another, both given as positions in the `values` list of `sources`,
 * not as source ids. Those positions also index the score arrays and serve as node ids in the
 * graph.
 */
interface Link {
  source: number;
  target: number;
}

const ROUNDS = 20;

/** An authority is led to by good hubs, and a hub leads to good authorities. The best of each has 1. */
function scores(count: number, links: Link[]) {
  // Each node sums the given scores at the far end of its links and divides by the highest sum.
  // Sums of 0, 2 and 1 become 0, 1 and 0.5.
  const gathered = (from: keyof Link, to: keyof Link, given: number[]) => {
    const sums = given.map((_, node) =>
      links.reduce((sum, link) => sum + (link[to] === node ? given[link[from]]! : 0), 0),
    );
    // Without links all sums are 0, and dividing by 1 keeps them 0 instead of NaN.
    const best = Math.max(...sums) || 1;
    return sums.map((sum) => sum / best);
  };
  let hubs = Array.from({ length: count }, () => 1);
  let authorities = hubs;
  // Hubs are gathered from the authorities of the same round, so the order of the two lines
  // matters.
  for (let round = 0; round < ROUNDS; round++) {
    authorities = gathered('source', 'target', hubs);
    hubs = gathered('target', 'source', authorities);
  }
  return { authorities, hubs };
}

export function sources(corpus: Corpus): SourcesPayload {
  const values = corpus.values('source').slice(0, corpus.most);
  const companies = corpus.concepts('Organization');
  const links = companies
    .flatMap(({ documents }) => {
      // A source cut off by `slice` above gives -1 and is dropped, so its neighbours become
      // adjacent. The links point the right way only if a company's documents come newest first.
      const newestFirst = documents
        .map(({ source }) => values.findIndex(({ id }) => id === source))
        .filter((node) => node >= 0);
      // Positions 2, 0, 1 give the links 2 to 0 and 0 to 1.
      return newestFirst.slice(1).map((target, index) => ({ source: newestFirst[index]!, target }));
    })
    .filter(({ source, target }) => source !== target);
  // Repeated links are still in the list here, so a pair that recurs weighs more in the scores.
  // The graph below shows it once.
  const { authorities, hubs } = scores(values.length, links);
  const names = [corpus.say('Press', 'Presse'), 'Web', corpus.say('Others', 'Autres')];
  const pages = values.map((value, id) => {
    const { url, type } = corpus.call.world.sources.find((source) => source.id === value.id)!;
    const subjects = companions([value], companies, 3)
      .map(({ label }) => label)
      .join(', ');
    const cluster = type === 'press' ? names[0]! : type === 'web' || type === 'blog' ? names[1]! : names[2]!;
    const node = { id, name: value.label, value: sizeOf(value), url, a: authorities[id]!, h: hubs[id]! };
    return { node, cluster, summary: corpus.say(`Writes about ${subjects}.`, `Parle de ${subjects}.`) };
  });
  // Empty clusters are left out first, because a node's `group` is the position of its cluster in
  // this list.
  const used = names.filter((name) => pages.some(({ cluster }) => cluster === name));
  // A page goes into just one of the two lists of its cluster, by its higher score. With equal
  // scores it counts as an authority.
  const best = (name: string, score: 'a' | 'h') =>
    pages
      .filter(({ cluster, node }) => cluster === name && node.a >= node.h === (score === 'a'))
      .toSorted((one, other) => other.node[score] - one.node[score])
      .map(({ node, summary }) => ({ title: node.name, url: node.url, summary }));
  const graph = {
    nodes: pages.map(({ node, cluster }) => ({ ...node, group: used.indexOf(cluster) })),
    links: [...new Map(links.map((link) => [`${link.source},${link.target}`, link])).values()],
    groups: used.map((name, id) => ({ id, name })),
  };
  const clusters = used.map((name) => ({ name, auths: best(name, 'a'), hubs: best(name, 'h') }));
  return { myData: { label: corpus.header(['Sources', values.length]), data: { clusters, graph } } };
}
