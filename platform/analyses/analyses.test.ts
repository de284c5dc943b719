/*
 * Drives one running platform through injected requests, as its web clients would, and compares
 * what the answers say with each other. The first tests take the figures of an analysis, follow
 * the link that comes with each, and expect the list of documents behind it to have the same
 * total. The later ones change the knowledge base, the analyses or the clock and look at what the
 * next request answers. The platform is made once and shared, so what one test adds or redefines
 * is still there for those after it.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import type { ValueRow } from '@classic/mod/nlyz/protocol';
import { createPlatform } from '../platform';

let platform: FastifyInstance;
const cookies = new Map<string, string>();

// Signs in each of the three people once and keeps the cookies by login. Of the cookie header only
// the part before the first semicolon is kept, since a request sends back name and value without
// the attributes.
beforeAll(async () => {
  platform = await createPlatform({ test: true });
  for (const login of ['reader', 'editor', 'admin']) {
    const { headers } = await platform.inject(`/sign-in/${login}`);
    cookies.set(login, String(headers['set-cookie']).split(';')[0]!);
  }
});
afterAll(() => platform.close());
// Stands here rather than at the end of a test, so that a failed expectation can't leave the next
// test with a stopped clock.
afterEach(() => vi.useRealTimers());

/**
 * Sends a body that is already form-encoded, so a link's query can be posted just as it stands.
 */
const post = (url: string, payload: string, login = 'editor') =>
  platform.inject({
    method: 'POST',
    url,
    payload,
    headers: { cookie: cookies.get(login), 'content-type': 'application/x-www-form-urlencoded' },
  });

const ask = async (query: string, login?: string) =>
  (await post('/mod.php', `mod=nlyz&${query}`, login)).json().YUIParam;

const values = async (crit: string, nid = '1'): Promise<ValueRow[]> =>
  (await ask(`getData=metalist&listAnalysisId=${nid}&crit=${crit}`)).list_meta_Content;

/** As the portal's list asks for a link. */
const countBehind = async (link: string, login?: string): Promise<number> =>
  (await post('/rest/widgets/doclist', link, login)).json()['hydra:totalItems'];

/**
 * Found by name, because the id of a row changes while its analysis is recomputed. Gives undefined
 * if the list has no such row.
 */
const rowOf = async (name: string) =>
  (await ask('section=navigate&action=nlyzlist')).data.raws.find(
    (row: { nlyzName: string }) => row.nlyzName === name,
  );

/**
 * A computation lasts 4000 ms and 2 ms for each document, so ten seconds are enough for up to 3000
 * documents. Tests call it after they have faked the date.
 */
const wait = () => vi.setSystemTime(Date.now() + 10_000);

it.each([
  'concept',
  'tt:hashtag',
  'rubrique',
  'gis',
  'mood',
  'source',
  'D,date_article,week',
  'D,created,year',
])('gives for each value of %s the documents that it counted', async (criterion) => {
  const rows = await values(criterion);
  expect(rows.length).toBeGreaterThan(1);
  // The two ends of the list: the most and the least frequent value, or for dates the first and
  // the last period, which have documents while those between them may have none.
  for (const { link, count } of [rows[0]!, rows.at(-1)!]) expect(await countBehind(link!)).toBe(count);
});

it('gives for each figure of a chart the documents that it counted: projections, the rest, clusters', async () => {
  const [one, other] = (await values('concept')).map(({ id }) => id);
  // One chart for each way of making a figure: the three top sources with the others united in
  // one, two concepts crossed with years, and a map where the first two concepts count as a single
  // cluster.
  const charts = [
    'graphType=Bar&crit=source&nb=3&usingothers=1',
    `graphType=Bar&crit=concept,concept&ID=${one},${other}&projection=D,date_article,year`,
    `graphType=carto&nb=3&clusters=${one},${other}`,
  ];
  for (const chart of charts) {
    const { graphData } = await ask(`action=graphdata&nid=1&${chart}`);
    const sets = [...new DOMParser().parseFromString(graphData, 'text/xml').querySelectorAll('set[link]')];
    // Without this, a chart with no links would pass, since the loop would have nothing to check.
    expect(sets.length).toBeGreaterThan(2);
    for (const set of sets) {
      // The link attribute is a script call with the query as its JSON string argument; the
      // pattern takes what lies between the first and the last parenthesis. The count is in `z`
      // where a set has one, otherwise in `value`.
      const link = JSON.parse(/\((.*)\)/.exec(set.getAttribute('link')!)![1]!);
      expect(await countBehind(link)).toBe(Number(set.getAttribute('z') ?? set.getAttribute('value')));
    }
  }
});

it('gives for each word, place and node the documents that it counted', async () => {
  const dataOf = async (query: string) => (await ask(`action=graphdata&nid=1&${query}`)).graphData;
  const { tagCData } = await dataOf('graphType=cloud&crit=concept&cats=Person');
  const places = await dataOf('graphType=Gis&crit=gis');
  const { addNodes } = await dataOf('graphType=flare');
  // Brings three shapes to pairs of link and count. A tag has its count at the start of its title,
  // where parseInt stops at the first character that is no digit. A node has no link, so one is
  // built with "custom", which is read as the criterion of concepts.
  const figures: [link: string, count: number][] = [
    ...tagCData.map((tag: { tLink: string; title: string }) => [tag.tLink, Number.parseInt(tag.title, 10)]),
    ...places.map((place: { target: string; volume: number }) => [place.target, place.volume]),
    ...addNodes.map((node: { id: string; NbDocument: number }) => [
      `nid=1&crit=custom&multi=union&subSetID=${node.id}`,
      node.NbDocument,
    ]),
  ];
  expect(figures.length).toBeGreaterThan(30);
  for (const [link, count] of figures) expect(await countBehind(link.replace('mod.php?', ''))).toBe(count);
});

it('finds a term and its synonym once the knowledge base has them, and a place by its other name', async () => {
  const add = (fields: string) => post('/mod.php', `mod=kdbm&action=add&update=-1&${fields}`, 'admin');
  await add('context=term&lexeme=Job cuts&klg=en');
  const term = (await values('concept')).find(({ label }) => label === 'Job cuts')!;
  expect(await countBehind(term.link!)).toBe(term.count);

  const search = async (q: string) =>
    (
      await platform.inject({
        url: `/rest/capitalized-documents?q=${q}`,
        headers: { cookie: cookies.get('editor') },
      })
    ).json()['hydra:totalItems'];
  // Nothing may be found yet, or the later finds would not prove that the synonym brought them.
  expect(await search('dismissals')).toBe(0);
  await add('context=syno&lexeme1=dismissals&lexeme2=job cuts&klg=en');
  expect(await search('Dismissals')).toBe(await search('%22job cuts%22'));
  // Two empty searches would also be equal, hence the check that something is found.
  expect(await search('Dismissals')).toBeGreaterThan(0);

  await add('section=gis&label=North Sea rig&coordx=3&coordy=56&alias=Ekofisk');
  const found = await platform.inject({
    url: '/geocode.php?address=ekof',
    headers: { cookie: cookies.get('editor') },
  });
  expect(found.json().results).toMatchObject([{ formatted_address: 'North Sea rig', location: { lat: 56 } }]);
});

it.each([
  ['1', 'whole basket'],
  ['1,2', 'selection'],
])('offers to analyse a basket with the documents %s selected as its %s', async (selected, chosen) => {
  const { html } = (
    await post('/ajax.php', `mod=diff&action=ag_analyse&id_basket=2&f_doc=${selected}`)
  ).json();
  const form = new DOMParser().parseFromString(html, 'text/html');
  // Looks for the label around the choice that is already checked, which is the one offered.
  expect(form.querySelector('label:has([checked])')!.textContent).toContain(chosen);
});

it('unites and intersects, and counts an alias for its concept', async () => {
  const [one, other] = await values('concept', '4');
  const link = `nid=4&crit=custom,custom&subSetID=${one!.id},${other!.id}&multi=`;
  const [union, intersection] = [await countBehind(`${link}union`), await countBehind(`${link}intersection`)];
  expect(intersection).toBeGreaterThan(0);
  // Documents with both values are in both counts, so they are taken off once: 10 and 6 with 4 in
  // common make 12.
  expect(union).toBe(one!.count + other!.count - intersection);

  await ask(`action=kdb&kaction=alias&listAnalysisId=4&id=${other!.id}&target=${one!.id}`);
  // The alias turns the second id into the first, and a document that had both counts once, so the
  // concept's new count is that of the union.
  expect((await values('concept', '4'))[0]).toMatchObject({ id: one!.id, count: union });
  await ask(`action=kdb&kaction=block&listAnalysisId=4&id=${one!.id}`);
  expect((await values('concept', '4')).map(({ id }) => id)).not.toContain(one!.id);
  // Adding the blocked concept by its label must bring back the id it had, not make a new term.
  await ask(`action=kdb&kaction=add&listAnalysisId=4&CUSTOM_CONCEPT=${one!.label}`);
  expect((await values('concept', '4'))[0]).toMatchObject({ id: one!.id });
});

it('keeps the former result while it recomputes under another id, and after a cancel', async () => {
  // Only the date is faked; real timers go on working for the requests themselves.
  vi.useFakeTimers({ toFake: ['Date'] });
  await ask('action=define&name=Wind&query=wind');
  expect(await rowOf('Wind')).toMatchObject({ status: 1, pid: '', nbDocs: 0 });
  wait();
  const done = await rowOf('Wind');
  expect(done).toMatchObject({ status: 4 });

  await ask(`action=define&nid=${done.id}&name=Wind&query=wind OR hydrogen`);
  const running = await rowOf('Wind');
  // During a recomputation the row has the id of the run, `pid` has that of the analysis, and the
  // count is still the former one.
  expect(running).toMatchObject({ status: 2, pid: done.id, nbDocs: done.nbDocs });
  await ask(`action=cancelRefresh&listAnalysisId=${running.id}`);
  wait();
  // The wait goes past the time when the cancelled run would have ended, so equality shows that
  // its result was not taken over.
  expect(await rowOf('Wind')).toEqual(done);

  await ask(`action=define&nid=${done.id}&name=Wind&query=wind OR hydrogen`);
  wait();
  expect((await rowOf('Wind')).nbDocs).toBeGreaterThan(done.nbDocs);
});

it('shows an analysis to others only once it is shared or on a topic, and lets only its owner delete it', async () => {
  const link = 'nid=2&multi=alldocs';
  // To someone who may not see it, the analysis answers as if it did not exist.
  expect((await post('/rest/widgets/doclist', link, 'reader')).statusCode).toBe(404);
  const form = (await post('/ajax.php', 'mod=nlyz&action=topic_form&nid=2')).json().html;
  const topic = /option value="(\d+)"/.exec(form)![1];
  await ask(`action=put_on_topic&nid=2&criterion=source&graphType=Pie&topic=${topic}`);
  // The reader has not been given a share; the widget on the topic is enough to open the
  // documents.
  expect(await countBehind(link, 'reader')).toBeGreaterThan(100);

  expect((await ask('action=nlyzlist&saction=delete&nid[]=2&nid[]=3')).error).toContain('Only its owner');
  expect(await rowOf('The news of the quarter')).toBeDefined();
});

it('answers the form of a widget, and analyses the documents that the validation desk has selected', async () => {
  const { criteriaForSelect } = (await ask('getData=getAnalyseData&listAnalysisId=1')).getAnalyseData;
  // The path is an array so that the whole text counts as one key.
  expect(criteriaForSelect.Dates).toHaveProperty(['D,date_article,day']);
  const { jsonData } = await ask(
    'action=dist&nid=1&projection=concept&cats=Person&onlyJson=true&computeProg=true',
  );
  expect(Object.values(jsonData)[0]).toMatchObject({ category: 'Person', progr: expect.any(Number) });

  vi.useFakeTimers({ toFake: ['Date'] });
  await post('/ajax.php', 'mod=diff&action=ag_analyse_validate&name=Picked&f_doc=1,2,3');
  wait();
  expect(await rowOf('Picked')).toMatchObject({ nbDocs: 3, status: 4 });
});
