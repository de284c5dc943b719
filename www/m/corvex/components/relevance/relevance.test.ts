/*
 * Checks voting from the click to the request, against a test platform that records what it is
 * sent and can be told to fail. Views are shown in a fresh region for each test and used through
 * their elements or methods; the results are read from the page, the recorded requests and the
 * shared document. Answers come later, so the tests wait for what they change.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document.store';
import { Events } from '@/events';
import { Model, Region } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';
import RelevanceOverviewIndexedView from './relevance-overview/relevance-overview-indexed.view';
import RelevanceOverviewView from './relevance-overview/relevance-overview.view';
import VotesStatsView from './relevance-overview/votes-stats.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let region: Region;
const offered = vi.fn();
// Vitest lifts this above the imports. That works because `offered` is read when the module's
// function is called, not when the factory runs.
vi.mock('@/ui/SnackBar/SnackBar.module', () => ({ default: () => ({ open: offered }) }));

beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(() => platform.close());
beforeEach(() => {
  // Emptied in place, as `platform` keeps the same array; otherwise votes of earlier tests would
  // be counted.
  platform.sent.length = 0;
  document.body.innerHTML = '<main></main>';
  region = new Region({ el: document.querySelector('main')! });
});
afterEach(() => region.empty());

const votes = () =>
  platform.sent.filter(({ url }) => url.endsWith('/vote')).map(({ url, body }) => [url, body]);
/**
 * Children are counted from 1, so the score is also the position of its star.
 */
const choose = (score: number) =>
  region.el.querySelector<HTMLElement>(`[zelk-rating] > :nth-child(${score})`)!.click();
const pressVote = () => region.el.querySelector<HTMLElement>('.relevance-overview__vote button')!.click();

// Titles are expected from score 3 down to 1. The second case has votes but a total of 0, which
// must not be divided by.
it.each([
  [[0, 1, 1, 1], 3, ['34 %', '34 %', '34 %']],
  [[0, 1, 0, 2], 0, ['0 %', '0 %', '0 %']],
])('the votes %j of %i are shown as %j', (scores, totalVotes, expected) => {
  region.show(new VotesStatsView({ model: new Model({ votes: scores, totalVotes, average: 2 }) }));
  expect(Array.from(region.el.querySelectorAll<HTMLElement>('.progress'), ({ title }) => title)).toEqual(
    expected,
  );
});

it('a reader votes once, and everybody sees the new average', async () => {
  region.show(new RelevanceOverviewView({ documentId: 1470, average: null }));
  const holdsInput = () => mainChannel.request('states:holdsInput');
  expect(holdsInput()).toBe(false);
  choose(3);
  expect(holdsInput()).toBe(true);
  // The second press comes while the first vote is under way and must not send another.
  pressVote();
  pressVote();
  // A vote that is under way no longer counts as held input, though its answer hasn't come.
  expect(holdsInput()).toBe(false);
  // Without an average nothing is fetched, so these figures can come only from the vote's answer.
  await vi.waitFor(() => expect(region.el.querySelector('.votes-stats__average')).not.toBeNull());
  expect(votes()).toEqual([['/capitalized-documents/1470/vote', '{"vote":3}']]);
  expect(CapitalizedDocument.find('1470')!.get('hasVotedForRelevance')).toBe(true);
});

it('stars that are chosen before the votes of others have come stay', async () => {
  const view = new RelevanceOverviewView({ documentId: 1470, average: 2 });
  region.show(view);
  // Runs before the answer to the first request can be handled, so the details find a choice
  // already made.
  choose(1);
  await vi.waitFor(() => expect(region.el.querySelector('.votes-stats__average')).not.toBeNull());
  expect(view.getVoteScore()).toBe(1);
});

it('a vote that fails can be tried again, once', async () => {
  // Two failures: one for the first attempt, one for the retry.
  await platform.fail({
    path: '/rest/capitalized-documents/1471/vote',
    method: 'POST',
    status: 500,
    times: 2,
  });
  const view = new RelevanceOverviewView({ documentId: 1471, average: null });
  region.show(view);
  view.vote(2);
  await vi.waitFor(() => expect(offered).toHaveBeenCalledOnce());
  const [, action, { onClickAction }] = offered.mock.lastCall as [string, string, { onClickAction(): void }];
  expect(action).not.toBeNull();
  onClickAction();
  await vi.waitFor(() => expect(offered).toHaveBeenCalledTimes(2));
  // The retry still tells of its failure, but has no action left to offer.
  expect(offered.mock.lastCall![1]).toBeNull();
});

it('a vote for a document that the platform does not hold brings it there first', async () => {
  const capture = vi.fn();
  window.onSourceReaderIndicatorClickAfter = capture;
  // Its capture fails, so it never hears of it.
  const earlier = new RelevanceOverviewIndexedView({ documentId: false }).render();
  earlier.__onRatingChange(3);
  earlier.__onClickVote();
  // Spied on after its own click, so what is counted here comes from the events below.
  const earlierVote = vi.spyOn(earlier, 'vote').mockImplementation(() => {});
  region.show(new RelevanceOverviewIndexedView({ documentId: false, key: 'row', classicAnchor: '#row' }));
  choose(2);
  pressVote();
  expect(capture).toHaveBeenCalledWith('row', '#row', 2);
  // There is no id yet, so the click leads to a capture and not to a vote.
  expect(votes()).toEqual([]);
  ventChannel.trigger(Events.SOURCE_READER_AFTER_CAPITALIZE, { docId: 1472, score: 2 });
  // Somebody else's
  ventChannel.trigger(Events.SOURCE_READER_AFTER_CAPITALIZE, { docId: 1473, score: 1 });
  // Of the two events, only the one for this view's document and score may lead to a vote.
  await vi.waitFor(() => expect(votes()).toHaveLength(1));
  expect(earlierVote).not.toHaveBeenCalled();
  // It was never put in the region, so emptying that would not destroy it.
  earlier.destroy();
});

it('votes that can’t be loaded can be asked for again', async () => {
  await platform.fail({ path: '/1474/votes', status: 404 });
  const view = region.show(new RelevanceOverviewView({ documentId: 1474, average: 2 })).currentView!;
  await vi.waitFor(() => expect(view.$('[role="alert"]')).toHaveLength(1));
  view.$('.js-retry').trigger('click');
  // The message stays until the next answer comes, so its absence shows that the second request
  // was answered with details.
  await vi.waitFor(() => expect(view.$('[role="alert"], [zelk-spinner]')).toHaveLength(0));
});
