/*
 * Exercises the classification rules from outside, through the platform's REST routes. One editor
 * signs in once, and the helper that sends requests adds that session's cookie to each. Rules and
 * documents are created by request, then the tests compare what a simulation foretells, what an
 * update sets off and what a run by hand reports. The tests share one platform, so a rule added by
 * one is still there for the next.
 */
import { afterAll, expect, it } from 'vitest';
import { createPlatform } from './platform';

const platform = await createPlatform({ test: true });
afterAll(() => platform.close());
const { headers } = await platform.inject('/sign-in/editor');
const cookie = [headers['set-cookie']].flat()[0]!.split(';')[0]!;

interface Answer {
  '@id': string;
  'hydra:member': Answer[];
  results: { ruleChecked: { name: string; match: boolean } }[];
  messages: string[];
  [member: string]: unknown;
}

/**
 * Without a payload the spread adds nothing and inject sends a GET; with one, the method is POST
 * unless the caller names PATCH.
 */
const ask = async (path: string, payload?: object, method: 'POST' | 'PATCH' = 'POST') =>
  (
    await platform.inject({ url: `/rest${path}`, headers: { cookie }, ...(payload && { method, payload }) })
  ).json<Answer>();
const idOf = (item: Answer) => item['@id'].split('/').at(-1)!;

async function addRule(name: string, condition: string, action: string, rest: object = {}) {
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
  // The three new rules share order 99, so they come last. "Second" matches only because "First"
  // has already set truth to 0 on the trial's document.
  expect(trial!.results.slice(-3).map(({ ruleChecked }) => ruleChecked.match)).toEqual([true, true, false]);
  expect(await ask(`/capitalized-documents/${id}`, { summary: 'No trigger' }, 'PATCH')).toMatchObject({
    truth: -1,
    status: 'prop',
  });
  expect(await ask(`/capitalized-documents/${id}`, { status: 'validated' }, 'PATCH')).toMatchObject({
    truth: 0,
    status: 'refuse',
  });
  expect((await ask(`/rule-logs?filterIds=${first}`))['hydra:member']).toMatchObject([{ documentId: id }]);
});

it.each(['document_copy 2', 'section_add 3', 'set_expiry collect:2w', 'change_relevance 5'])(
  'a second run of "%s" finds nothing left to do',
  async (action) => {
    const id = await addRule(action, 'article_title EQUALS tender', action, { enabled: false });
    const changed = async () =>
      Number((await ask(`/rules/${id}/execute`, { sections: ['1'] })).messages.at(-1)!.split(': ')[1]);
    const count = await changed();
    expect(count).toBeGreaterThan(0);
    // Only documents that really changed are counted and logged, so a repeat adds neither a count
    // nor a log entry.
    expect(await changed()).toBe(0);
    expect((await ask(`/rule-logs?filterIds=${id}`))['hydra:member']).toHaveLength(count);
  },
);
