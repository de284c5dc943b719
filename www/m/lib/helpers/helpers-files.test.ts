/*
 * Checks how attachments are classified, how downloads end in a saved file, a phone application or
 * an error, and how sizes are written. The attachment cases hand models straight to the helpers.
 * The download cases replace `fetch`, the event channel and the click on a link, so `sent` and
 * `saved` tell in order what was announced and under which name a file was saved. Both lists start
 * empty before each download test. The phone case swaps in its own file system and opener.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import Events from '@/events';
import { i18next } from '@/lib/i18n';
import { Model } from '@/lib/mvc/model';
import { ventChannel } from '@/message-channels';
import * as files from './helpers-files';

interface Fields {
  fileName?: string;
  mimeType?: string;
  meta?: files.AttachmentMeta;
  broken?: boolean;
  viewUrl?: string;
  slaveAttachments?: Model<Fields>[];
}
const attachment = (fields: Fields) => new Model<Fields>(fields);

describe('an attachment', () => {
  // The rows follow the order of the decision. A pdf extension beats the MIME type; "text/plain"
  // counts as unknown, so the content type in `meta` is asked before the extension; another MIME
  // type stands as it is.
  test.each([
    [{ fileName: 'a.pdf', mimeType: 'text/html' }, 'application/pdf'],
    [{ fileName: 'a.PNG', mimeType: 'text/plain' }, 'image/png'],
    [{ fileName: 'a.png', mimeType: 'text/plain', meta: { contentType: 'image/webp' } }, 'image/webp'],
    [{ fileName: 'a.png', mimeType: 'image/x-icon' }, 'image/x-icon'],
    [{ fileName: 'archive' }, 'application/octet-stream'],
  ])('%j has the type %s', (fields, type) => {
    expect(files.getFileTypeFromAttachment(attachment(fields))).toBe(type);
  });

  test('shows the icon of its type, or of its family', () => {
    // The second file has no name, so its MIME type alone picks the icon. The others have no MIME
    // type and are judged by extension, where an unknown one gives the plain icon.
    const icons = [{ fileName: 'a.docx' }, { mimeType: 'image/x-icon' }, { fileName: 'a.unknown' }];
    expect(icons.map((fields) => files.getFileIconFromAttachment(attachment(fields)))).toEqual([
      'file-word',
      'file-image',
      'file',
    ]);
  });

  test('that is a video has a thumbnail among the files made from it', () => {
    // `hidden` is false so that only the type "thumbnail" can keep this file out of the list.
    const thumbnail = attachment({
      fileName: 'a.jpg',
      meta: { type: 'thumbnail', hidden: false },
      viewUrl: 'data.php?qiv_id=3',
    });
    const video = attachment({ fileName: 'a.mp4', slaveAttachments: [thumbnail] });
    // The type "url" makes this a video without a file name, and its thumbnail comes from its own
    // `meta` instead of a derived file. The missing name also keeps it out of the list below.
    const link = attachment({ meta: { type: 'url', thumbnail: 'https://video.example/a.jpg' } });
    expect(files.getVideoThumbnailUrl(video)).toBe('data.php?qiv_id=3');
    expect(files.getVideoThumbnailUrl(link)).toBe('https://video.example/a.jpg');
    expect(files.getVideoThumbnailUrl(attachment({ fileName: 'a.mp4' }))).toBe(false);
    expect(files.isVideoFile(attachment({ fileName: 'a.mp4', broken: true }))).toBe(false);
    expect([video, thumbnail, link, null].map(files.shouldDisplayJoinedFile)).toEqual([
      true,
      false,
      false,
      false,
    ]);
  });
});

describe('a download', () => {
  let sent: unknown[];
  let saved: string[];
  // An `Error` makes `fetch` reject, as a lost connection does, while a response with any status
  // resolves. The mock is returned so that a test can read the request.
  const answer = (response: Response | Error) => {
    const request = vi.fn((_url: string, _options?: RequestInit) =>
      response instanceof Error ? Promise.reject(response) : Promise.resolve(response),
    );
    vi.stubGlobal('fetch', request);
    return request;
  };

  beforeEach(() => {
    sent = [];
    saved = [];
    vi.spyOn(ventChannel, 'trigger').mockImplementation((...message: unknown[]) => {
      // An event without a payload is kept bare and one with a payload as an array, which is the
      // shape the expectations compare.
      sent.push(message.length > 1 ? message : message[0]);
      return ventChannel;
    });
    URL.createObjectURL = () => 'blob:file';
    URL.revokeObjectURL = () => {};
    // A `function` is needed here because `this` is the clicked link, whose `download` holds the
    // name after cleaning.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      saved.push(this.download);
    });
  });
  afterEach(() => vi.unstubAllGlobals());

  test('sends its options as a form and saves the answer under a safe name', async () => {
    const request = answer(new Response('x'));
    await files.downloadFileAdvanced('/pdf', 'a/b: c.pdf', 'application/pdf', 'failed', 'POST', {
      ids: '1,2',
      pages: 3,
    });
    // The number 3 arrives as text because form values other than blobs are turned into strings.
    expect([...(request.mock.calls[0]![1]!.body as FormData)]).toEqual([
      ['ids', '1,2'],
      ['pages', '3'],
    ]);
    expect(saved).toEqual(['a_b_ c.pdf']);
    expect(sent).toEqual([Events.SHOW_LOADER, Events.HIDE_LOADER]);
  });

  // A refusal arrives as a response and a lost connection as a rejection, which the helper turns
  // into status 0. Both must hide the loader before the error is told.
  test.each([
    ['is refused', new Response('', { status: 404 })],
    ['gets no answer', new TypeError('offline')],
  ])('that %s takes the loader away and says so', async (_case, response) => {
    answer(response);
    await files.downloadFileAdvanced('/pdf', 'a.pdf', 'application/pdf', 'failed');
    expect(saved).toEqual([]);
    expect(sent).toEqual([
      Events.SHOW_LOADER,
      Events.HIDE_LOADER,
      [Events.ERROR_HTTP_CUSTOM, expect.objectContaining({ subtitle: 'failed' })],
    ]);
  });

  test('that the session no longer allows leads to the sign-in', async () => {
    answer(new Response('{"hydra:description": "Sign in."}', { status: 401 }));
    await files.downloadFileAdvanced('/pdf', 'a.pdf', 'application/pdf', 'failed');
    // Status 401 takes the default error event, without the caller's subtitle. Only the last
    // message is compared, since the loader events come first.
    expect(sent.at(-1)).toMatchObject([Events.ERROR_HTTP_DEFAULT, { response: { status: 401 } }]);
  });

  test('on a phone is kept in the cache and opened, or the user learns why not', async () => {
    await i18next.init({ lng: 'en', ns: ['main'] });
    const alert = vi.fn();
    // Status 9 is the one that the helper reports as a missing application; others give a
    // different alert with the code.
    const open = vi.fn((_url: string, _type: string, callbacks: { error(error: object): void }) =>
      callbacks.error({ status: 9 }),
    );
    const written: Blob[] = [];
    const writer = {
      onwrite: () => {},
      write(blob: Blob) {
        written.push(blob);
        // The helper sets `onwrite` before it calls `write`, so answering at once settles its
        // promise. In the reverse order the empty handler would run and the wait would never end.
        this.onwrite();
      },
    };
    const file = {
      toURL: () => 'file:///cache/a.txt',
      createWriter: (done: (w: object) => void) => done(writer),
    };
    const directory = { getFile: (_name: string, _options: object, done: (f: object) => void) => done(file) };
    vi.stubGlobal('alert', alert);
    vi.stubGlobal('cordova', {
      file: { cacheDirectory: 'file:///cache/' },
      plugins: { fileOpener2: { open } },
    });
    vi.stubGlobal('resolveLocalFileSystemURL', (_url: string, done: (d: object) => void) => done(directory));

    // The type inside the data URL wins over the third argument, so the opener gets "text/plain"
    // and not "image/png".
    await files.openMobileFileData('a.txt', 'data:text/plain;base64,aGk=', 'image/png');
    expect(await written[0]!.text()).toBe('hi');
    expect(open.mock.calls[0]!.slice(0, 2)).toEqual(['file:///cache/a.txt', 'text/plain']);
    expect(alert).toHaveBeenLastCalledWith('main:mobile.no-default-application');

    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.stubGlobal('resolveLocalFileSystemURL', (_url: string, _done: unknown, fail: (e: Error) => void) =>
      fail(new Error('full')),
    );
    await files.openMobileFileData('a.txt', 'hi', 'text/plain');
    expect(alert).toHaveBeenLastCalledWith('main:mobile.cannot-save-file');
    // Still one call, from the first file: a failed write returns before the opener is reached.
    expect(open).toHaveBeenCalledOnce();
  });
});

// The unit is the logarithm to base 2 divided by ten, rounded down and held between 0 and 4. For
// 1536 that is 1, and 1536 / 1024 gives 1.5. Zero is lifted to bytes, and the last size would need
// a fifth step, so it stays in TB as 2048.
test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024, '1 kB'],
  [1536, '1.5 kB'],
  [1024 ** 5 * 2, '2048 TB'],
])('%d bytes are %s', (size, text) => {
  expect(size.formatFileSize()).toBe(text);
});
