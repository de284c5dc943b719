/*
 * Checks how the uploader behaves when things go wrong or take time: where a failure is told,
 * whether leaving the page is guarded, and which failures allow the same file to be sent again. No
 * request leaves, since sending is replaced by a function that does nothing; the tests end a
 * request themselves by firing "loadend" on it.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { isInputAtStake } from '@/ui/core/input-guard';
import { DDFileUploader } from './file-uploader';

vi.mock('./upload-notice', () => ({ default: tellUploaded }));
/**
 * Hoisted together with the mock above, whose factory needs it before the modules are imported.
 */
const tellUploaded = vi.hoisted(() =>
  vi.fn<(outcome?: string, hasFailed?: boolean) => Promise<void>>(async () => {}),
);

it('tells a failure in its drop zone, or in passing once that is out of sight', async () => {
  const uploader = new DDFileUploader({ url: '/ajax.php' });
  const form = document.body.appendChild(uploader.render());
  uploader.onError(html`Too large`);
  expect(form.querySelector('.dropzone-container.error .dropzone-label-small')?.textContent).toBe(
    'Too large',
  );
  // The desk keeps a former document, hidden.
  form.checkVisibility = () => false;
  // The form is still in the document but reports itself as not visible; the next failure comes
  // after it was removed. Both have to reach the notice, the first one above must not.
  uploader.onError(html`Too late`);
  form.remove();
  uploader.onError(html`Gone`);
  // The notice is loaded lazily, so the calls come a little later.
  await vi.waitFor(() => expect(tellUploaded).toHaveBeenCalledTimes(2));
  // The text has the file's name, the apology and the reason on separate lines, of which the last
  // is compared.
  const told = tellUploaded.mock.calls.map(
    ([outcome, hasFailed]) => hasFailed && outcome?.split('\n').at(-1),
  );
  expect(told).toEqual(['Too late', 'Gone']);
});

it('lets nobody close the page unasked while a file is on its way', async () => {
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(() => {});
  const uploader = new DDFileUploader({ url: '/ajax.php' });
  document.body.append(uploader.render());
  uploader.uploadFileWithXHR(new File(['Ada;ada@x.example'], 'people.csv'));
  expect(isInputAtStake()).toBe(true);
  // The context of the mocked call is the request itself.
  (send.mock.contexts[0] as XMLHttpRequest).dispatchEvent(new ProgressEvent('loadend'));
  await vi.waitFor(() => expect(uploader.isUploading()).toBe(false));
  expect(isInputAtStake()).toBe(false);
});

it('sends a file again until it gets through, and asks for another once it is refused', async () => {
  const send = vi
    .spyOn(XMLHttpRequest.prototype, 'send')
    .mockClear()
    .mockImplementation(() => {});
  const uploader = new DDFileUploader({ url: '/ajax.php' });
  const form = document.body.appendChild(uploader.render());
  uploader.uploadFileWithXHR(new File(['Ada'], 'people.csv'));
  // Each retry starts the upload that the next turn ends, so the refusal has to come last: after
  // it nothing is on its way.
  for (const [status, isSentAgain] of [
    [0, true],
    [500, true],
    [401, true],
    [422, false],
  ] as const) {
    const request = send.mock.contexts.at(-1) as XMLHttpRequest;
    vi.spyOn(request, 'status', 'get').mockReturnValue(status);
    request.dispatchEvent(new ProgressEvent('loadend'));
    await vi.waitFor(() => expect(uploader.hasFailed()).toBe(true));
    form.querySelector<HTMLElement>('.btn-dd-error-retry')!.click();
    expect(uploader.isUploading()).toBe(isSentAgain);
  }
});
