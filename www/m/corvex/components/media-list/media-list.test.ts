/*
 * Tests how recognised speech becomes coloured lines, how camera data is listed, and how the video
 * viewer joins its panels to the player. The last test walks through one viewer from start to end,
 * so its steps depend on the order: each press starts from the panel and the time that the earlier
 * ones left.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import Attachment from '@/corvex/models/attachment.model';
import { Region } from '@/lib/mvc';
import MetaView from '@/corvex/components/exif-data-viewer/exif-data-viewer.view';
import { toSubtitles } from './video-viewer/subtitles';
import VideoViewer from './video-viewer/video-viewer.view';

/**
 * Without a text the segment has no hypotheses at all, which has to give an empty line and not a
 * failure.
 */
const said = (start: number | string, end: number | string, speaker: string, text?: string) => ({
  start,
  end,
  speaker_id: speaker,
  hypotheses: text === undefined ? [] : [{ transcript: text }],
});

it('makes lines of recognised speech, whose colours tell the speakers apart', () => {
  const channel = {
    segments: [said('12.5', 14, 'A', 'One'), null, said(14, 15, 'A'), said(15, 16, 'B', 'Two')],
  };
  const lines = toSubtitles([
    {},
    null,
    { channels: [channel, null, { segments: [said(0, 5, 'A', 'Three')] }] },
  ]);
  // The null segment is skipped but still counted, hence 1, 3, 4. The second channel numbers from
  // 1 again, yet its colour goes on from B's grey to blue. The slice cuts off the 27 characters
  // that both class names share.
  expect(
    lines.map(({ nb, startTime, content, spkClass }) => [nb, startTime, content, spkClass.slice(27)]),
  ).toEqual([
    [1, 12.5, 'One', 'blue'],
    [3, 14, '', 'blue'],
    [4, 15, 'Two', 'grey'],
    [1, 0, 'Three', 'blue'],
  ]);
});

it('lists what a camera wrote, without what it left empty', () => {
  // The markup in the value has to come out as plain text, and both 0 and the empty text count as
  // left empty.
  const view = new MetaView({ data: { Make: '<b>', Flash: 0, Model: '' } }).render();
  expect([...view.el.querySelectorAll('dt, dd')].map((part) => part.textContent)).toEqual(['Make', '<b>']);
});

const files: Record<string, unknown> = {
  '/own.json': [{ channels: [{ segments: [said(0, 5, 'A', 'Hello'), said(5, 9, 'B', 'Hi')] }] }],
  '/other.json': [{ channels: [{ segments: [said(0, 9, 'A', 'Bonjour')] }] }],
  '/faces.json': {
    faces: [
      { id: 1, src: 'a.png', start: 2000, end: 4000 },
      { id: 2, src: 'b.png', start: 0, end: 3000 },
    ],
  },
};
/**
 * Makes a new response for each call, because a body can be read once.
 */
const asked = vi.fn((url: string) => Promise.resolve(Response.json(files[url])));

beforeEach(() => {
  vi.stubGlobal('fetch', asked);
  vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue(undefined);
  Element.prototype.scrollIntoView = vi.fn();
});
afterEach(() => vi.unstubAllGlobals());

it('shows beside a video what is said and who is seen, and leads there', async () => {
  const part = (type: string, rest: object = {}) => ({ meta: { type, ...rest } });
  const model = new Attachment({
    fileName: 'talk.mp4',
    meta: { exif: { Make: 'X' } },
    slaveAttachments: [
      { ...part('speech_to_text'), downloadUrl: 'other.json' },
      { ...part('speech_to_text', { default_lang: true }), downloadUrl: 'own.json' },
      { ...part('faces'), downloadUrl: 'faces.json' },
    ],
  });
  const viewer = new VideoViewer({ model });
  new Region({ el: document.body }).show(viewer);
  const { el } = viewer;
  const video = el.querySelector('video')!;
  const texts = (selector: string) => [...el.querySelectorAll(selector)].map((part) => part.textContent);
  const goTo = (time: number) => {
    video.currentTime = time;
    video.dispatchEvent(new Event('timeupdate'));
  };
  const press = (selector: string) => el.querySelector<HTMLElement>(selector)!.click();

  await vi.waitFor(() => expect(texts('.video-viewer-subtitle__text')).toEqual(['Hello', 'Hi']));
  // The first line ends at 5 and the second starts there; the end is exclusive, so just one is
  // highlighted.
  goTo(5);
  expect(texts('.highlight .video-viewer-subtitle__text')).toEqual(['Hi']);
  press('.video-viewer-subtitle');
  expect(video.currentTime).toBe(0);

  press('.video-viewer-panel__footer button');
  await vi.waitFor(() => expect(texts('.video-viewer-subtitle__text')).toEqual(['Bonjour']));
  press('.video-viewer-panel__footer button');
  await vi.waitFor(() => expect(texts('.video-viewer-subtitle__text')).toEqual(['Hello', 'Hi']));
  // Two files, two requests: going back to the first language asks for nothing.
  expect(asked).toHaveBeenCalledTimes(2);

  press('[data-panel="faces"]');
  await vi.waitFor(() => expect(el.querySelectorAll('img')).toHaveLength(2));
  const seen = () =>
    [...el.querySelectorAll('.video-viewer-face-card--active img')].map((face) => face.getAttribute('alt'));
  // At 2000 ms the first face begins and the second, which ends at 3000, is still seen. At 4000
  // the first has just ended.
  goTo(2);
  expect(seen()).toEqual(['#1', '#2']);
  goTo(4);
  expect(seen()).toEqual([]);
  press('.video-viewer-face-card');
  expect(video.currentTime).toBe(2);
  press('.video-viewer-panel__header button');
  expect(el.querySelector('.video-viewer__aside')!.className).toContain('hidden');
});
