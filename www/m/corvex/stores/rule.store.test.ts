/*
 * Checks rules from their defaults to their logs against a platform started as `editor`. Some
 * tests build models alone, others go through the main channel or fetch a collection directly. The
 * order test creates, moves and deletes a rule on the shared platform and removes what it added,
 * so the rules read later are those from the start.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startPlatform } from '../../../../platform/testing';
import RuleCheckResults from '@/corvex/collections/rule-check-results.coll';
import RuleLogs from '@/corvex/collections/rule-logs.coll';
import RuleLog from '@/corvex/models/rule-log.model';
import Rule from '@/corvex/models/rule.model';
import { mainChannel } from '@/message-channels';
import './rubrique.store';
import './rule-config.store';
import './rule.store';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform('editor');
});
afterAll(() => platform.close());

/**
 * The cache is bypassed so that the order comes from the server, not from what the client last
 * held.
 */
const getRules = () =>
  mainChannel.request('store:rule:getCollection', { useCache: false, only_documents: true });

it('a new rule has a condition and an action, one that is only named has none', () => {
  const json = new Rule().toJSON();
  expect([json.conditions, json.actions]).toMatchObject([
    [{ target: 'article_title', operator: 'EQUALS' }],
    [{ action: 'change_status' }],
  ]);
  // A rule known just by its id stays empty, so that the defaults of a new rule can't pass for its
  // real conditions.
  expect(Rule.findOrCreate({ id: 'named' }).get('conditions')).toHaveLength(0);
});

it('rules keep their order when one is created, moved or deleted', async () => {
  const rules = await getRules();
  expect(platform.sent.at(-1)!.url).toBe(
    '/rules?with_actions=true&with_conditions=true&with_rubriques=true&with_scenario=true&only_documents=true',
  );
  expect(rules.first()!.get('conditions').first()!.url()).toMatch(/\/rest\/rules\/1\/conditions\/1-1$/);
  // `orderIndex` counts from 1 and `index` from 0, so place 2 in the order is index 1 in the
  // collection.
  const created = await mainChannel.request('store:rule:create', {
    collection: rules,
    model: new Rule(),
    data: { name: 'Second', orderIndex: 2, operator: 1, actions: [{ action: 'trash', parameter: null }] },
    index: 1,
  });
  expect(rules.at(1)).toBe(created);
  const moved = await mainChannel.request('store:rule:reorder', { model: created, orderIndex: 4 });
  expect(moved.get('orderIndex')).toBe(4);
  const again = await getRules();
  // After the move the numbers must still run 1, 2, 3 and so on, without a gap or a duplicate. The
  // moved rule has `orderIndex` 4 and therefore stands at index 3.
  expect(again.pluck('orderIndex')).toEqual(again.map((_rule, index) => index + 1));
  expect(again.at(3)).toBe(created);
  await mainChannel.request('store:rule:delete', { id: created.id, collection: again });
  // `again` was passed to the deletion and has lost the rule, so its length gives the numbers
  // expected from the fresh list.
  expect((await getRules()).pluck('orderIndex')).toEqual(again.map((_rule, index) => index + 1));
});

it('a rule is described, run and tried out', async () => {
  const context = await mainChannel.request('store:rule:getContext')!;
  expect(context.get('@context')['@form']).toHaveProperty('operator.choices');
  const actions = await mainChannel.request('store:rule-config:getItem', { id: 'actions' });
  expect(actions.get('items').change_status!.parameters.options).toHaveProperty('publie');
  const { messages } = await mainChannel.request('store:rule:execute', { id: 1, sections: ['1'] });
  expect(messages).toHaveLength(3);

  // The empty status is left out of the address instead of being sent as `status=`.
  const results = new RuleCheckResults([], { documentId: 5, status: '' });
  expect(results.url()).toBe('/rest/rulechecks/simulate?documentId=5');
  await results.fetch();
  const result = results.first()!;
  expect(result.get('documentSectionsLabel')).not.toBe('');
  expect(result.get('results').first()!.get('ruleChecked')!.get('match')).toBeTypeOf('boolean');
  const logs = new RuleLogs([], { filterIds: [1] });
  await logs.fetch();
  expect(logs.first()!.get('ruleLabel')).toBe('1 - Tenders go to the sales team');
});

it('a log says which rule ran on which document', () => {
  // An `orderIndex` of 0 gives a label without a number, and a rule type that isn't known gives an
  // empty one.
  const log = RuleLog.findOrCreate({
    id: 'a',
    date: 0,
    documentTitle: 'Report',
    documentId: '42',
    rule: { id: 'tidy', name: 'Tidy', orderIndex: 0, ruleType: 'other' },
  });
  const labels = () => [log.get('ruleLabel'), log.get('ruleTypeLabel'), log.get('documentLabel')];
  expect(labels()).toEqual(['Tidy', '', 'Report (42)']);
  // The change is made on the nested rule, not on the log, and the label must follow it.
  log.get('rule')!.set({ orderIndex: 3 });
  expect(labels()[0]).toBe('3 - Tidy');
});

// The rows hold the HTTP status, the body and the text expected. The 200 row fails as well,
// because its body has no `messages`, and an empty description counts as no text.
it.each([
  [500, { status: 'The index is locked.' }, 'The index is locked.'],
  [200, { status: 'Nothing was run.' }, 'Nothing was run.'],
  [400, { 'hydra:description': 'Choose a section.' }, 'Choose a section.'],
  [502, { 'hydra:description': '' }, undefined],
])(
  'a run that fails with %i hands over the words of the server, not the number',
  async (status, body, text) => {
    await platform.fail({ path: '/execute', status, body });
    // The promise resolves with the first argument of the `error` callback. If that callback were
    // never called, the test would run into its time limit.
    const failure = await new Promise(
      (error) => void mainChannel.request('store:rule:execute', { id: 1, sections: [1], error }),
    );
    // `toEqual` ignores undefined properties, so the last row would accept an empty object too.
    expect(failure).toEqual({ status: text });
  },
);
