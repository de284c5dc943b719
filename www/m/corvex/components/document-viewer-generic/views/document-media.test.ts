/*
 * Checks the progress message for videos by itself, with fake timers, and then the media list that
 * shows it, against a started test platform. The second test goes through the real stores, which
 * the bare imports load.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../../platform/testing';
import '@/corvex/stores/attachment.store';
import '@/corvex/stores/documents/capitalized-document.store';
import { Region } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import MediaList from './document-media.view';
import VideoListLoadingMessage from './video-list-loading-message.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => (platform = await startPlatform()));
afterAll(() => platform.close());
// Runs after a failed test too, so fake timers and attached elements don't reach the next one.
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

it('moves the bar on between two steps, and stops short of the next one', () => {
  vi.useFakeTimers();
  const view = new VideoListLoadingMessage({ step: 2, total: 4, message: '[a] b' }).render();
  const width = () => view.el.querySelector<HTMLElement>('[md-progress-bar] > div')!.style.width;
  expect([width(), view.$('p').text()]).toEqual(['50%', '[a] b']);
  // Step 2 of 4 starts at 50%. Two seconds add half a point, and however long it waits the bar
  // stays below the 75% of step 3.
  vi.advanceTimersByTime(2000);
  expect(width()).toBe('50.5%');
  vi.advanceTimersByTime(200_000);
  expect(width()).toBe('74%');
  view.destroy();
});

it('tells how far the videos are, and can stop the work on them', async () => {
  const model = await mainChannel.request('store:capitalized-document:getItem', { id: 1389 });
  const list = new MediaList({ model });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(list);
  const progress = () => list.el.querySelector('.videoList_wait');
  // The second round proves that a cancelled extraction doesn't block a later one: the list has to
  // clear `isAborted` when a new placeholder file is added.
  for (const _ of ['once', 'again']) {
    expect(progress()).toBeNull();
    await mainChannel.request('store:capitalized-document:extractVideos', { model });
    await vi.waitFor(() => expect(progress()).not.toBeNull());
    progress()!.querySelector('button')!.click();
    await vi.waitFor(() => expect(progress()).toBeNull());
    expect(model.get('attachments').some((file) => file.isTmpVideoFile())).toBe(false);
  }
});
