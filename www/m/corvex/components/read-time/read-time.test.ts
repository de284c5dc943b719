/*
 * Runs the tracker against a test platform that records the requests, with a faked clock for the
 * intervals and a faked rectangle for the article. The cases cover the reading times, the
 * on-screen rule, the order of the flags and the end after repeated refusals.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import { trackReadTime, type Plugin, type ReadTimeOptions } from './read-time';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let tracker: Plugin;

beforeAll(async () => void (platform = await startPlatform()));
afterAll(() => platform.close());
// Just the intervals are faked: the requests and their promises go on in real time, which is why
// tests must await their outcome.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] }));
afterEach(() => {
  // A tracker listens on the window and document, so one left alive would react to the next test's
  // focus events.
  tracker.destroyTimer();
  vi.useRealTimers();
  platform.sent.length = 0;
});

function track(words: number, options: ReadTimeOptions = {}, [top, height] = [10, 100]) {
  document.body.innerHTML = `<div class="article"><p>${'word '.repeat(words)}</p> <p hidden>autre langue</p></div>`;
  document.querySelector('.article')!.getBoundingClientRect = () => new DOMRect(0, top, 100, height);
  return (tracker = trackReadTime(document.body, {
    articleId: 1471,
    urlPrefix: '/',
    reportInterval: 1,
    ...options,
  }));
}

const pass = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);
const flags = () => platform.sent.map(({ body }) => new URLSearchParams(body).get('action'));
/**
 * A retry goes back to in-progress within the same callback, so this waits for the last answer.
 * With fake timers, waitFor also moves the clock by its interval at each check; 5 ms steps hardly
 * add to the time.
 */
const settled = () =>
  vi.waitFor(() => expect(Object.values(tracker.requestStatus)).not.toContain('in-progress'), {
    interval: 5,
  });

// At 230 words a minute, 230 words take 60 s: 15% is 9 and 60% is 36. In the last row the minimum
// of 50 exceeds the maximum of 20, and the maximum wins.
it.each<[number, ReadTimeOptions, number[]]>([
  [0, {}, [4, 15]],
  [230, {}, [9, 36]],
  [23_000, {}, [20, 180]],
  [0, { minShortReadTimeSeconds: 50 }, [20, 15]],
])('takes the times for %i words from their number, within bounds', (words, options, times) => {
  expect(Object.values(track(words, options).timeRequiredToRead)).toEqual(times);
});

// The expected values hold for a window height from 760 to just under 800.
it.each<[[number, number], boolean]>([
  [[10, 0], false],
  [[700, 200], true],
  [[740, 200], false],
  [[-150, 200], false],
  [[300, 2000], true],
  [[400, 2000], false],
  [[-1700, 2000], false],
])('tells whether an article at %j is on screen', (place, isSeen) => {
  expect(track(10, {}, place).onScreen()).toBe(isSeen);
});

it('counts only the time in front of the article, and sends each flag once, in order', async () => {
  track(0);
  window.dispatchEvent(new Event('focus'));
  pass(4);
  window.dispatchEvent(new Event('blur'));
  pass(60);
  expect([tracker.timeSpent, flags()]).toEqual([4, []]);

  window.dispatchEvent(new Event('focus'));
  // No promise settles during this synchronous jump, so the short flag stays in progress and the
  // long one has to wait, though 34 seconds are counted by then.
  pass(30);
  expect(flags()).toEqual(['confirm_short_read']);
  await settled();
  pass(1);
  await settled();
  pass(1);
  expect([flags(), tracker.ended]).toEqual([['confirm_short_read', 'confirm_long_read'], true]);
});

it('gives up after three refusals', async () => {
  track(0, { articleId: 999_999 });
  pass(5);
  await settled();
  window.dispatchEvent(new Event('focus'));
  pass(60);
  expect([flags(), tracker.requestStatus.short]).toEqual([Array(3).fill('confirm_short_read'), 'aborted']);
});
