/*
 * Drives the media inputs and the video player against a test platform that answers their
 * requests. The platform is shared by all the tests, while the page body and the last dialog are
 * reset before each one. Hidden fields are read by name, since they are what a form would send.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { dialogManager } from '@classic/dialogs/dialog-manager';
import { settings } from '@classic/shell/settings';
import { takeTyped } from '@/ui/core/typed-parts';
import { startPlatform } from '../../../../platform/testing';
import { imageInput, videoInput } from './media-kinds';
import { videoPlayer } from './video-player';

let platform: Awaited<ReturnType<typeof startPlatform>>;

beforeAll(async () => {
  platform = await startPlatform();
  // Stored addresses begin with this path, so a new one reads "/data.php?qiv_id=" and its id.
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  dialogManager.getLastDialog()?.destroy();
  document.body.innerHTML = '<div id="place"></div>';
});

const find = <E extends HTMLElement = HTMLInputElement>(selector: string) =>
  document.querySelector<E>(selector)!;
const field = (name: string) => find(`[name="${name}"]`).value;
const item = (index: number) => find(`[data-image-index="${index}"]`);
const VIDEO = 'data.php?qiv_id=sample-video&manual=1';

it('keeps the picked main picture through a change, and a comma inside its address', () => {
  const images = ['/a', '/b,2', '/c'];
  document.body.append(
    new imageInput({ images, singleImage: false, selectMaster: true, inputName: 'p' }).Build(),
  );
  // The comma is encoded in the joined field alone; the list keeps "/b,2". With nothing picked
  // yet, the first address is the main one.
  expect([field('_CF_p'), field('_CF_selectimage')]).toEqual(['/a,/b%2C2,/c', '/a']);
  item(1).click();
  // Removal cuts "/c" out of the caller's own list and builds the input anew, so the item is
  // looked up again below and the pick has to survive the rebuild.
  item(2).querySelector<HTMLElement>('.removeImage')!.click();
  expect([images, field('_CF_selectimage'), find('.selectimg')]).toEqual([['/a', '/b,2'], '/b,2', item(1)]);
  // A second click on the main picture unpicks it, and the first address doesn't step in.
  item(1).click();
  expect([field('_CF_selectimage'), find('.selectimg')]).toEqual(['', null]);
});

it('stores a typed address, which is still there after a refusal or a failure', async () => {
  const input = new imageInput({ mediaserver: true });
  document.body.append(input.Build());
  find('.inputimg').value = 'https://example.org/page';
  await input.uploadImageServer();
  expect(find('.labelDialogInform').textContent).toBe('[qivserver_invalid_img]');
  find('.inputimg').value = 'https://example.org/a.png';
  // An answer with status 200 but no id counts as a failure. The typed address stays in its field,
  // so the next call can send it again without retyping.
  await platform.fail({ path: 'data.php', status: 200, body: {} });
  await input.uploadImageServer();
  expect(input.hasImages()).toBe(false);
  await input.uploadImageServer();
  expect([field('_CF_img_selector'), find('.upload-from-url')]).toEqual([
    expect.stringMatching(/^\/data\.php\?qiv_id=[\w-]+$/),
    null,
  ]);
});

it('gives a form that is saved the address that was typed without its button, and keeps the form when that fails', async () => {
  document.body.append(new imageInput({ mediaserver: true }).Build());
  // Nothing typed and no upload on its way means there is nothing to wait for, hence no promise at
  // all.
  expect(takeTyped(document.body)).toBeUndefined();
  find('.inputimg').value = 'https://example.org/a.png';
  await platform.fail({ path: 'data.php', status: 500 });
  // False tells the form not to go on, because the address still stands in its field.
  expect(await takeTyped(document.body)).toBe(false);
  expect(await takeTyped(document.body)).toBe(true);
  expect(field('_CF_img_selector')).toContain('data.php');
});

it('tells of a video as text, and asks the store once', async () => {
  const body = { title: '<img src=x>', width: 1280, height: 720, duration: 3, thumbnail: true };
  // With status 200 this serves as a prepared answer, not as a failure.
  await platform.fail({ path: 'data.php', status: 200, body });
  const input = new videoInput({ anchor: '#place', mediaserver: true, images: [VIDEO] });
  await vi.waitFor(() => expect(find('.video_input_info b')?.textContent).toBe('<img src=x>'));
  // Building again must find the details in the cache, so the number of requests stays the same.
  const asked = platform.sent.length;
  input.Build();
  expect([platform.sent.length, platform.sent.at(-1)!.body]).toEqual([
    asked,
    'qiv_id=sample-video&action=get&info=true&manual=1',
  ]);
  // The tooltip has three lines: title, size and duration.
  expect([find('img').getAttribute('src'), find('img').title.split('\n').length]).toEqual([
    `${VIDEO}&thumbnail=1`,
    3,
  ]);
});

it('plays a video in its own proportions', async () => {
  // The player leaves the size out at width 0, so the element is given one; 360 then follows from
  // the video's proportions.
  vi.spyOn(find('#place'), 'offsetWidth', 'get').mockReturnValue(640);
  const player = new videoPlayer({ video: VIDEO, anchor: '#place' });
  await vi.waitFor(() => expect(player.node).toBeDefined());
  const read = (name: string) => find('video').getAttribute(name);
  expect(['src', 'poster', 'width', 'height'].map(read)).toEqual([
    `/${VIDEO}`,
    `/${VIDEO}&thumbnail=1`,
    '640',
    '360',
  ]);
});
