/*
 * Checks how a message text is cut into parts and how logs are gathered into days. Both functions
 * are called directly and compared by the plain data they return, without a view.
 */
import { expect, it, vi } from 'vitest';
import ActivityLogs from '@/corvex/collections/activity-logs.coll';
import User from '@/corvex/models/user.model';
import { groupByDay } from './days';
import { partsOf } from './messages';

// The key is the text.
vi.mock('@/lib/i18n', async (original) => ({ ...(await original<object>()), t: (key: string) => key }));

const user = new User({ name: 'Ada' });

it('fills the places of a sentence, and makes links of names that lead somewhere', () => {
  // Only the dashboard with id 7 counts as a target, so the same topic name becomes a link with 7
  // and plain text with 8.
  const parts = (i18nKey: string, i18nData: Record<string, unknown> = {}) =>
    partsOf({ user, i18nKey, i18nData }, (name, id) => name === 'dashboard' && id === 7);
  expect(parts('[[user]] merged [[mergedDocs]]', { mergedDocs: [{ title: '<A>' }, { title: 'B' }] })).toEqual(
    [
      { kind: 'strong', text: user.get('presentationName') },
      { kind: 'text', text: ' merged ' },
      { kind: 'list', texts: ['<A>', 'B'] },
    ],
  );
  // A single bracket starts a new text part, hence "[b] " stands apart from "a ". The last bracket
  // has nothing after it, matches neither pattern and is dropped.
  expect(parts('a [b] [[topicName]][', { topicName: 'Solar', 'topicName-id': 7 })).toEqual([
    { kind: 'text', text: 'a ' },
    { kind: 'text', text: '[b] ' },
    { kind: 'link', text: 'Solar', tokenName: 'dashboard', tokenId: 7 },
  ]);
  // A place without a value still yields a part, with empty text.
  expect(parts('[[topicName]][[none]]', { topicName: 'Solar', 'topicName-id': 8 })).toEqual([
    { kind: 'text', text: 'Solar' },
    { kind: 'text', text: '' },
  ]);
});

it('lists what was done day by day', () => {
  const [a, b, c] = ['a', 'b', 'c'].map((action) => ({ action }));
  const logs = new ActivityLogs([
    { id: 1, time: '2026-03-02 10:05:00', user, data: [a, [b, c]] },
    { id: 2, time: '2026-03-02 08:00:00', user, data: [a] },
    { id: 3, time: '2026-03-01 08:00:00', user, data: [b] },
  ]);
  // The nested list in log 1 is flattened to three lines, and log 2 adds a fourth to the same day.
  const days = groupByDay(logs);
  expect(days.map((day) => day.logs.map(({ message }) => message.log.action))).toEqual([
    ['a', 'b', 'c', 'a'],
    ['b'],
  ]);
  expect(days[0]!.logs.map(({ time }) => time)).toEqual(['10:05', '10:05', '10:05', '08:00']);
});
