import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import App from '@/app';
import CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import { ask, change } from '@/lib/server';
import { imgMenuChannel } from '@/message-channels';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import AdvancedRecommendationView from './views/advanced-recommendation-dialog.view';
import InboxDialog from './views/inbox-recommendation-dialog.view';
import RecommendButtonView from './views/recommend-button.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  await i18next.init({ lng: 'en', ns: ['main'] });
  platform = await startPlatform();
});
afterAll(() => platform.close());
afterEach(() => document.body.replaceChildren());

function show(documentsIds: number[]) {
  return open(new AdvancedRecommendationView({ documentsIds }));
}

/**
 * The dialog is attached before the form is shown, so that the form can already reach it while
 * being drawn. Its mocked close tells whether a submission went through.
 */
function open<F extends AdvancedRecommendationView | InboxDialog>(form: F) {
  const parentDialog = { el: document.createElement('div'), close: vi.fn(), setWaiting: vi.fn() };
  Object.assign(form, { parentDialog });
  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(form);
  return { form, parentDialog };
}

it('sends documents by e-mail, and keeps what was written when that fails', async () => {
  const { form, parentDialog } = show([1490, 1491]);
  form.setValue({ subject: 'My own subject', displayMode: 'full' });
  // The sender is filled in later by the form itself. The check after it makes sure that this does
  // not overwrite what has been written meanwhile.
  await vi.waitFor(() => expect(form.getValue('sender')).toMatch(/@/));
  expect(form.getValue()).toMatchObject({ subject: 'My own subject', displayMode: 'full' });
  // There is neither a recipient nor a message yet, so the form refuses.
  expect(await form.onSubmit()).toBe(false);

  form.setValue({ recipients: ['AddressbookContact:0:ada@example.org'], message: '<p>Read <b>this</b></p>' });
  await platform.fail({ path: 'advanced-recommendation', status: 403, body: { error: 'rights' } });
  expect(await form.onSubmit()).toBe(false);
  await vi.waitFor(() =>
    expect(document.querySelector('.snack-bar--error')?.textContent).toContain('on-rights-error-response'),
  );
  expect(parentDialog.close).not.toHaveBeenCalled();
  // The failure applied to one request only. The same form is sent again without being filled in
  // anew, which shows that its content outlived the error.
  expect(await form.onSubmit()).toBe(true);
  expect(parentDialog.close).toHaveBeenCalled();
  // Only the names containing rec, doc or mes are compared, which leaves out the subject, the
  // sender and the display mode. Each document is a parameter of its own, in the order given.
  expect(
    [...new URLSearchParams(platform.sent.at(-1)!.body)].filter(([name]) => /rec|doc|mes/.test(name)),
  ).toEqual([
    ['recipients[]', 'AddressbookContact:0:ada@example.org'],
    ['message', '<p>Read <b>this</b></p>'],
    ['documents[]', '1490'],
    ['documents[]', '1491'],
  ]);
});

it('only what somebody gets is told as sent, and who got nothing is named', async () => {
  const post = (url: string, data: object) => change<{ '@id': string }>(`/rest/${url}`, { json: data });
  const group = (await post('addressbook-groups', { name: 'Tea club' }))['@id'].split('/').pop()!;
  const club = `AddressbookGroup:${group}:Tea club:3`;
  const message = vi.spyOn(SnackBarModule(), 'open');
  // The group has no contacts yet, so both the mail form and the inbox form have somebody to
  // address but nobody to reach. They must refuse, name the group and stay open.
  for (const { form, parentDialog } of [show([1471]), open(new InboxDialog({ docId: 1471 }))]) {
    form.setValue({ subject: 'A subject', sender: 'ada@example.org', recipients: [club] });
    expect(await form.onSubmit()).toBe(false);
    expect(message.mock.lastCall![0]).toMatch(/^Nobody would get anything.*Tea club/);
    expect(parentDialog.close).not.toHaveBeenCalled();
  }

  await post('addressbook-contacts', { name: 'Ada', mail: 'ada@example.org', groups: [{ id: group }] });
  // Counts the notifications as the reader, then signs the editor in again so that the next form
  // is sent by the editor.
  const waiting = async () => {
    await platform.signIn('reader');
    const count = await ask<number>('/rest/notifications/get-count');
    await platform.signIn('editor');
    return count;
  };
  const before = await waiting();
  const { form } = open(new InboxDialog({ docId: 1471 }));
  // The same user is listed twice, and the group's contact has an address but no inbox. The count
  // may therefore rise by one only, and the contact is named as left out.
  form.setValue({ recipients: [club, 'User:1:Nora Sandoval', 'User:1:Nora Sandoval'] });
  expect(await form.onSubmit()).toBe(true);
  expect(message.mock.lastCall![0]).toMatch(/Without an inbox: Ada\.$/);
  expect(await waiting()).toBe(before + 1);

  const { form: next } = open(new InboxDialog({ docId: 1471 }));
  next.setValue({ recipients: ['User:1:Nora Sandoval'] });
  expect(await next.onSubmit()).toBe(true);
  // Names left out of one submission must not turn up in the message of the next.
  expect(message.mock.lastCall![0]).not.toContain('Ada');
});

it('each button answers for its own document', async () => {
  const model = new CapitalizedDocument({ id: 5, title: 'A & B', permalink: 'https://k.example/5%s' });
  const button = new RecommendButtonView({ model });
  const byMail = vi.spyOn(button, 'recommendInMailer').mockReturnValue(undefined);
  // The channel is shared by all buttons, so an event about document 6 must not move the button of
  // document 5.
  imgMenuChannel.trigger('menu:recommendInMailer', new CapitalizedDocument({ id: 6 }));
  expect(byMail).not.toHaveBeenCalled();
  imgMenuChannel.trigger('menu:recommendInMailer', model);
  expect(byMail).toHaveBeenCalledOnce();

  new Region({ el: document.body.appendChild(document.createElement('main')) }).show(button);
  const press = () => button.el.querySelector<HTMLElement>('.js-button')!.click();
  press();
  // The inboxes are closed to him.
  const entries = () => document.querySelectorAll<HTMLElement>('.zelk-item');
  expect(entries()).toHaveLength(2);
  // Within this test the name means the spy, so the helper of the same name cannot be called here.
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  entries()[1]!.click();
  await vi.waitFor(() => expect([open.mock.calls.length, entries().length]).toEqual([1, 0]));

  App.qivConfig = { documentViewer: { replaceRecommandWithMailer: true } };
  press();
  // One call came from the channel and one from this press. With the setting on, the button goes
  // straight to the mail program and opens no menu.
  expect([byMail.mock.calls.length, entries().length]).toEqual([2, 0]);
});
