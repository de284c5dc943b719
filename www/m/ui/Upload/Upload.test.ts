/*
 * Follows files through the upload widget against a fake server: from waiting to sending, then to
 * sent or failed, and back again by a retry. The states of the items are read straight from the
 * children, and the requests are recorded to see what really left. The second test covers what is
 * decided before a request, namely the kind of file and the limit of one.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import { fakeServer } from '@/lib/mvc/fake-server';
import Upload from './Upload.view';

beforeEach(async () => {
  await i18next.init({ lng: 'en' });
});

const file = (name: string) => new File(['x'], name);
const states = (upload: Upload) => upload.children.map(({ state }) => state);

it('sends a few files at a time, keeps what failed with its reason, and sends that again', async () => {
  const answers = new Map<string, unknown>([
    ['full.txt', { status: 422, body: { 'hydra:description': 'There is no room left.' } }],
    ['lost.txt', { status: 0 }],
    ['large.txt', { status: 413, body: { 'hydra:description': 'Payload too large' } }],
  ]);
  const sent: string[] = [];
  fakeServer(({ body }) => {
    const form = body as FormData;
    const { name } = form.get('import_file') as File;
    sent.push(`${name} ${form.get('mode') as string}`);
    const failure = answers.get(name);
    // Each failure is used up by its first request, so the retry of the same file succeeds.
    answers.delete(name);
    if (failure) throw failure as Error;
    return { id: name };
  });
  const upload = new Upload({
    url: '/files',
    fieldName: 'import_file',
    data: { mode: 'test' },
    multiple: true,
  });
  const arrived = vi.fn();
  upload.on('upload:success', arrived);
  document.body.append(upload.render().el);

  upload.addFiles(['full.txt', 'lost.txt', 'large.txt', 'good.txt'].map(file));
  // Three are sent at once and the fourth waits for room. An item changes its state before its
  // first await, so this can be read without waiting.
  expect(states(upload)).toEqual(['sending', 'sending', 'sending', 'waiting']);
  await vi.waitFor(() => expect(states(upload)).toEqual(['failed', 'failed', 'failed', 'sent']));
  // Only the first reason is the server's own text; the body of the 413 answer isn't shown.
  expect(Array.from(upload.el.querySelectorAll('[role="alert"]'), ({ textContent }) => textContent)).toEqual([
    'There is no room left.',
    'main:upload.error-connection',
    'main:upload.error-size',
  ]);
  expect(upload.hasUnsent()).toBe(true);
  // The list of buttons is static, so items that are redrawn by a click don't disturb the loop.
  for (const button of upload.el.querySelectorAll<HTMLElement>('.js-retry')) button.click();
  await vi.waitFor(() => expect(upload.hasUnsent()).toBe(false));
  expect(arrived).toHaveBeenCalledTimes(4);
  expect(arrived).toHaveBeenCalledWith({ id: 'lost.txt' }, expect.any(File));
  expect(sent.at(-1)).toBe('large.txt test');
});

it('refuses other kinds of files before any request, and takes one file in the place of another', async () => {
  const requests = fakeServer(() => ({ id: 1 }));
  const upload = new Upload({ url: '/files', accept: '.csv, image/*' }).render();
  upload.addFiles([file('notes.txt')]);
  // A refused file can't be sent again, so it doesn't count as unsent.
  expect([states(upload), upload.hasUnsent()]).toEqual([['refused'], false]);
  upload.addFiles([new File(['x'], 'a.PNG', { type: 'image/png' })]);
  // Only the first of the two is taken, and it clears the picture from the list; the extension
  // matches in either case.
  upload.addFiles([file('people.CSV'), file('more.csv')]);
  await vi.waitFor(() => expect(states(upload)).toEqual(['sent']));
  expect(requests.map(({ body }) => ((body as FormData).get('file') as File).name)).toEqual([
    'a.PNG',
    'people.CSV',
  ]);
});
