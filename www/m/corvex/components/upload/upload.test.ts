/*
 * Runs the upload views, the crop dialog and the avatar field in a simulated page against a fake
 * server, and checks what is sent, which events go out and what the page shows. The setup before
 * each test answers the channel's requests for addresses and puts a fixed file in place of the
 * canvas work. Files are handed to the upload view itself, so sending and answering take their
 * usual path, and the tests wait for the outcome.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import './avatar-uploader.editor';
import { Events } from '@/events';
import { getUploadCropUrl, getUploadUrl } from '@/lib/helpers-urls';
import { i18next } from '@/lib/i18n';
import { Model } from '@/lib/mvc';
import { fakeServer } from '@/lib/mvc/fake-server';
import { mainChannel, ventChannel } from '@/message-channels';
import Form from '@/ui/form/form.view';
import type AvatarUploader from './avatar-uploader.editor';
import type Upload from '@/ui/Upload/Upload.view';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import CropArea from './crop-area.view';
import CropEditorDialog from './crop-editor-dialog.view';
import UploadAvatarView from './views/upload-avatar.view';
import UploadBatchView from './views/upload-batch.view';
import UrlUploadView from './views/urlUpload.view';

const picture = new File(['x'], 'a.png', { type: 'image/png' });

beforeEach(async () => {
  // No translations are given; the tests expect the keys themselves as texts.
  await i18next.init({ lng: 'en' });
  // The views ask the channel for these addresses, so somebody has to reply before they are
  // rendered or send anything.
  mainChannel.reply('controller:getUploadUrl', getUploadUrl);
  mainChannel.reply('controller:getUploadCropUrl', getUploadCropUrl);
  // The simulated page draws nothing.
  vi.spyOn(CropArea.prototype, 'getCrop').mockResolvedValue(picture);
});

it('the part of a picture goes to the server under its id, again when that failed', async () => {
  // Used up in order: the first request fails and the second succeeds.
  const answers = [{ status: 500 }, { id: '42' }];
  const requests = fakeServer(() => {
    const answer = answers.shift()!;
    if ('status' in answer) throw answer as unknown as Error;
    return answer;
  });
  // The id is followed by another parameter, which must be cut off: "42&manual=1" has to become
  // "42".
  const dialog = new CropEditorDialog({ url: '/data.php?qiv_id=42&manual=1', cropType: 'avatar' });
  DialogManager().addDialog(dialog);
  dialog.open();
  // No shape is given, so this also checks that an avatar's frame is round by default.
  expect(dialog.el.querySelector('.crop-area__frame--circle')).not.toBeNull();
  const heard = vi.fn();
  for (const event of [Events.VIEW_SUCCESS, 'success', 'error'])
    dialog.on(event, (value?: object) => heard(event, value));
  // Called directly, because the dialog's own handler starts it without handing out a promise to
  // wait for.
  await dialog.accept();
  expect(heard.mock.calls).toEqual([['error', expect.objectContaining({ status: 500 })]]);
  expect(dialog.el.querySelector('[role="alert"].dialog-problem')!.textContent).toBe(
    'main:upload.error-server',
  );
  // The same dialog sends again, which shows that a failure leaves it usable.
  await dialog.accept();
  // The failure from before is skipped. The general event comes first and without a value, then
  // "success" with the answer.
  expect(heard.mock.calls.slice(1)).toEqual([
    [Events.VIEW_SUCCESS, undefined],
    ['success', { id: '42' }],
  ]);
  expect((requests[1]!.body as FormData).get('qiv_id')).toBe('42');

  // The parameter's name occurs twice, so the address falls into three parts and yields no id.
  // Nothing is sent, and the count of requests stays at two.
  await new CropEditorDialog({ url: '/data.php?qiv_id=1&next=qiv_id=2' }).render().accept();
  expect(requests).toHaveLength(2);
});

it('an avatar can be accepted once it is on the server', async () => {
  fakeServer(() => ({ id: 'upload-1' }));
  const heard = vi.fn();
  ventChannel.on(Events.SAVE_AVATAR, heard);
  const view = new UploadAvatarView().render();
  const accept = view.el.querySelector<HTMLButtonElement>('.js-accept button')!;
  // Nothing has been uploaded yet, so there is no address to hand over.
  expect(accept.disabled).toBe(true);
  (view.getChildView('upload') as Upload).addFiles([picture]);
  await vi.waitFor(() => expect(accept.disabled).toBe(false));
  accept.click();
  // The event carries the address made from the id, not the id itself.
  expect(heard.mock.calls).toEqual([[{ path: '/data.php?qiv_id=upload-1' }]]);
});

it('a file of contacts is only checked, for the group that it is meant for', async () => {
  const requests = fakeServer(() => ({ contacts: [], validations: {} }));
  const heard = vi.fn();
  ventChannel.on(Events.ADDRESS_BOOK_IMPORT_VALIDATION, heard);
  // One view with a group and one without: only the first may send the field for the group.
  for (const options of [{ group: { id: 7 } }, {}])
    new UploadBatchView(options).render().addFiles([new File(['Ada,ada@example.com'], 'a.csv')]);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(2));
  // Only the names of the fields are compared, in the order in which they were added.
  const sent = requests.map(({ body }) => [...(body as FormData).keys()]);
  expect(sent).toEqual([
    ['import_mode', 'default_group_id', 'import_file'],
    ['import_mode', 'import_file'],
  ]);
});

it('the picture of a form belongs to its model once that is saved, with its cropped form', async () => {
  fakeServer(() => ({ id: 'new' }));
  // The model starts with an old id and an old address, so the test can tell when each of them is
  // replaced.
  const model = new Model({ avatar: 'old', avatarCropPath: '/old' });
  const form = new Form({
    model,
    schema: { avatar: { type: 'AvatarUploader', crop: false, cropPathProperty: 'avatarCropPath' } },
  }).render();
  const editor = form.getEditor('avatar') as AvatarUploader;
  (editor.getChildView('upload') as Upload).addFiles([picture]);
  // The file is still on its way, so the commit is refused with a message for this field.
  expect(form.commit()).toMatchObject({ avatar: { message: 'main:upload.error-sending' } });
  await vi.waitFor(() => expect(editor.getValue()).toBe('new'));
  // The editor has the new id already, but the model keeps both old values until the commit.
  expect(model.attributes).toEqual({ avatar: 'old', avatarCropPath: '/old' });
  expect(form.commit()).toBeUndefined();
  // This model has no method of its own for the crop address, so the editor writes it to the
  // attribute named in the schema when the id changes.
  expect(model.get('avatarCropPath')).toMatch(/qiv_id=new&.*crop=1/);
});

it('a picture by its address shows as it is typed, but never a script’s address', () => {
  const success = vi.fn();
  const { el } = new UrlUploadView({ success }).render();
  const [input, image] = [el.querySelector('input')!, el.querySelector('img')!];
  const type = (value: string) => {
    input.value = value;
    // Setting the value by script fires nothing, so the event is sent by hand. It bubbles, as
    // typing does, to reach handlers further up.
    input.dispatchEvent(new Event('input', { bubbles: true }));
  };
  expect(image.parentElement!.hidden).toBe(true);
  type('https://example.org/a.png');
  expect([image.src, image.parentElement!.hidden]).toEqual(['https://example.org/a.png', false]);
  expect(success).toHaveBeenLastCalledWith('https://example.org/a.png');
  type('javascript:alert(1)');
  expect(image.src).not.toContain('alert');
});
