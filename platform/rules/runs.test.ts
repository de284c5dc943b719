/*
 * Tests what rules, watch lists and hashtags do to documents, using only REST requests made as a
 * signed-in editor. The helpers send a request, take the id from the answer and build a rule from
 * two short phrases. Tests then change documents or run a rule by hand, and read the outcome from
 * the documents, the logs or a search. They share one platform and its data, so titles and
 * hashtags are chosen to keep the searches apart.
 */
import { afterAll, expect, it } from 'vitest';
import { createPlatform } from '../platform';

const platform = await createPlatform({ test: true });
afterAll(() => platform.close());
const { headers } = await platform.inject('/sign-in/editor');
/**
 * The header may be one string or a list, which flat() evens out; only the name and value before
 * the first ";" are sent back.
 */
const cookie = [headers['set-cookie']].flat()[0]!.split(';')[0]!;

interface Answer {
  '@id': string;
  'hydra:member': Answer[];
  results: { ruleChecked: { name: string; match: boolean } }[];
  messages: string[];
  [member: string]: unknown;
}

async function ask(path: string, payload?: object, method: 'POST' | 'PATCH' = 'POST') {
  const { body } = await platform.inject({
    url: `/rest${path}`,
    headers: { cookie },
    ...(payload && { method, payload }),
  });
  // Some answers may have no body, and JSON.parse would throw on an empty text.
  return JSON.parse(body || '{}') as Answer;
}

const idOf = (item: Answer) => item['@id'].split('/').at(-1)!;

async function addRule(name: string, condition: string, action: string, rest: object = {}) {
  // Phrases are cut at spaces, so no part may contain one. "article_title PRESENT" leaves value
  // undefined, and JSON then omits it.
  const [target, operator, value] = condition.split(' ');
  const [kind, parameter] = action.split(' ');
  const parts = { conditions: [{ target, operator, value }], actions: [{ action: kind, parameter }] };
  return idOf(await ask('/rules', { name, orderIndex: 99, ...parts, ...rest }));
}

it('runs rules in their order when a document comes in or changes, as the checker foretells', async () => {
  const id = idOf(await ask('/capitalized-documents', { title: 'Zeppelins are back', rubriques: ['1'] }));
  const onStatus = { eventCreatedOrCollected: false, eventStatusChanged: true };
  const first = await addRule('First', 'article_title EQUALS zepp*back', 'change_truth 0', onStatus);
  await addRule('Second', 'article_truth EQUALS 0', 'change_status refuse', onStatus);
  await addRule('Elsewhere', 'article_title PRESENT', 'trash', { ...onStatus, rubriques: ['2'] });

  const [trial] = (await ask(`/rulechecks/simulate?documentId=${id}`))['hydra:member'];
  // "Second" looks for truth 0, which the document gets from "First" during the trial; "Elsewhere"
  // fails because the document is in section 1, not 2.
  expect(trial!.results.slice(-3).map(({ ruleChecked }) => ruleChecked.match)).toEqual([true, true, false]);
  // These rules start on a change of status only, so a new summary leaves truth and status alone.
  expect(await ask(`/capitalized-documents/${id}`, { summary: 'No trigger' }, 'PATCH')).toMatchObject({
    truth: -1,
    status: 'prop',
  });
  // The request asks for "validated", but the answer already shows what the rules made of it:
  // "First" sets truth to 0, which lets "Second" refuse the document.
  expect(await ask(`/capitalized-documents/${id}`, { status: 'validated' }, 'PATCH')).toMatchObject({
    truth: 0,
    status: 'refuse',
  });
  expect((await ask(`/rule-logs?filterIds=${first}`))['hydra:member']).toMatchObject([{ documentId: id }]);
});

it.each([
  'document_copy 2',
  'section_add 3',
  'set_expiry collect:2w',
  'change_relevance 3',
  'sharepoint_export /sites/watch/Energy',
])('a second run of "%s" finds nothing left to do', async (action) => {
  // Switched off, the rule can't act on documents by itself, yet a run by hand still executes it.
  const id = await addRule(action, 'article_title EQUALS tender', action, { enabled: false });
  // The last message ends in the count, as in "Documents changed: 0", so the part after ": " is
  // the number.
  const changed = async () =>
    Number((await ask(`/rules/${id}/execute`, { sections: ['1'] })).messages.at(-1)!.split(': ')[1]);
  const count = await changed();
  expect(count).toBeGreaterThan(0);
  // This holds because each action here leads to a fixed result: the expiry, for example, counts
  // from the collection date and not from the time of the run.
  expect(await changed()).toBe(0);
  expect((await ask(`/rule-logs?filterIds=${id}`))['hydra:member']).toHaveLength(count);
});

const hashtagNamed = async (value: string) => idOf(await ask('/hashtags', { value }));
/**
 * Encoding matters for hashtags: a bare "#" would begin the fragment of the address and cut the
 * query short.
 */
const found = async (query: string) =>
  (await ask(`/capitalized-documents?q=${encodeURIComponent(query)}`))['hydra:member'].map(idOf);

it('an active list gives its hashtags to documents that are there and to those that come', async () => {
  const [list] = (await ask('/kdb/lists'))['hydra:member'];
  const [term] = list!.termsList as string[];
  const [ida, hashtagsIds] = [idOf(list!), [await hashtagNamed('watched')]];
  await ask('/kdb/lists/update-hashtags', { idas: [ida], hashtagsIds });
  await ask('/kdb/lists/update-detection', { ida, detectionLevel: 1 });
  // The list has its hashtags but isn't active yet, so no document may carry them.
  expect(await found('#watched')).toEqual([]);
  await ask('/kdb/lists/update-active', { ida, active: true });
  expect(await found('#watched')).not.toEqual([]);

  const inTitle = idOf(await ask('/capitalized-documents', { title: `Quokka meets ${term}` }));
  const inText = idOf(await ask('/capitalized-documents', { title: 'Quokka', body: `<p>${term}</p>` }));
  // At detection level 1 a term counts in the title only; level 2, set next, also reaches the
  // document whose body alone has it.
  expect(await found('quokka #watched')).toEqual([inTitle]);
  await ask('/kdb/lists/update-detection', { ida, detectionLevel: 2 });
  expect(await found('quokka #watched')).toContain(inText);
});

it('rules, newsletters and the search follow a hashtag that is merged or renamed', async () => {
  const [old, keep] = [await hashtagNamed('airship'), await hashtagNamed('dirigible')];
  await addRule('Airships', 'article_title EQUALS airship', `hashtag_add ${old}`);
  const newsletter = idOf((await ask('/newsletters'))['hydra:member'][0]!);
  // "#airship-2" is there to show that a rename replaces whole hashtags and not the beginning of a
  // longer one.
  await ask(`/newsletters/${newsletter}`, { hashtagsQuery: '(#airship OR #airship-2)' }, 'PATCH');
  await ask('/hashtags/merge', { keep, merge: [old] });
  const id = idOf(await ask('/capitalized-documents', { title: 'An airship lands' }));
  // The rule was written with the id of the merged hashtag, so this passes only if the merge also
  // updates the rule's parameter.
  expect(await found('#dirigible')).toEqual([id]);
  await ask(`/hashtags/${keep}`, { value: 'blimp' }, 'PATCH');
  expect(await found('#blimp')).toEqual([id]);
  expect((await ask(`/newsletters/${newsletter}`)).hashtagsQuery).toBe('(#blimp OR #airship-2)');
});

it('a rule fills a basket and the inbox of a colleague', async () => {
  const { items } = await ask('/rule-config/actions');
  for (const action of ['basket_add', 'recommend']) {
    const { options } = (items as Record<string, { parameters: { options: object } }>)[action]!.parameters;
    const rule = await addRule(
      action,
      'article_title EQUALS tender',
      `${action} ${Object.keys(options)[1]}`,
      { enabled: false },
    );
    const run = async () => (await ask(`/rules/${rule}/execute`, { sections: ['1'] })).messages.at(-1);
    // The array's awaits run one after the other, so the second run meets what the first has left:
    // an entry is already there and nothing changes.
    expect([await run(), await run()]).toEqual([expect.stringMatching(/: [1-9]/), 'Documents changed: 0']);
  }
});
