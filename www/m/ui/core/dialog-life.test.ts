/*
 * Plays a user who types into a dialog and then leaves it, sends it or ends the page, and checks
 * what becomes of the input, the request and the focus. Whole dialogs of two kinds are opened for
 * the questions, while two of the focus cases build a `DialogLife` on bare markup. `type` marks a
 * field as typed in, `escape` and `press` try to leave, and `answer` deals with the question that
 * may follow.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { $, View } from '@/lib/mvc';
import { mainChannel, uiChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';
import DialogManager from '@/ui/mdc-dialog/mdc-dialog.manager';
import MDCDialog from '@/ui/mdc-dialog/mdc-dialog.view';
import DialogLife, { sendFrom } from './dialog-life';
import { noteInput } from './input-guard';
import { openLayer } from './layers';

const submit = vi.fn<() => unknown>();

class Fields extends View {
  template() {
    // The search field holds nothing that could be lost: typing in it must not lead to a question.
    return html`<input name="line" /><input name="filter" type="search" />`;
  }
  onSubmit() {
    return submit();
  }
}

class MaterialForm extends MDCDialog {
  regions() {
    return { content: '.mdc-dialog__content' };
  }
  template() {
    return html`<h2 class="mdc-dialog__title">Title</h2>
      <div class="mdc-dialog__content"></div>
      <div class="mdc-dialog__actions"><button data-mdc-dialog-action="close">Cancel</button></div>`;
  }
  onRender() {
    this.showChildView('content', new Fields());
  }
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
/**
 * Typing is noted directly, because an event made by a script doesn't count as the user's input.
 */
const type = (name: string) => noteInput(all(`[name="${name}"]`)[0]!);
const press = (selector: string) => all(selector).at(-1)!.click();
const escape = () =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }),
  );
/**
 * The question is recognised by the key of its title, which stands there in place of a translated
 * text.
 */
const findQuestion = () =>
  all('.dialog').find((dialog) => dialog.textContent.includes('main:unsaved-input.title'));
async function answer(button: 'cancel' | 'confirm'): Promise<void> {
  const question = await vi.waitUntil(findQuestion, { interval: 5 });
  question.querySelector<HTMLElement>(`.dialog_${button} button`)!.click();
  // Without this wait, the next call could find the old question while it is still closing.
  await vi.waitUntil(() => !findQuestion(), { interval: 5 });
}

beforeEach(async () => {
  document.body.innerHTML = '<main></main>';
  await i18next.init({ lng: 'en' });
});

function openDialog(): Dialog {
  return new Dialog({ title: 'Title', childView: Fields });
}

function openMaterialDialog(): MDCDialog {
  const dialog = new MaterialForm();
  DialogManager().addDialog(dialog);
  dialog.open();
  return dialog;
}

it.each([
  [
    'a dialog',
    openDialog,
    '.dialog-overlay:not(.dialog-overlay--closing)',
    '.dialog_close',
    '.dialog_cancel button',
  ],
  [
    'a Material dialog',
    openMaterialDialog,
    '.mdc-dialog__scrim',
    '.mdc-dialog__close-icon',
    '[data-mdc-dialog-action]',
  ],
])('%s asks before it drops what was typed, and only then', async (_kind, open, beside, cross, cancel) => {
  const isOpen = () => all('[name="line"]').length > 0;
  const hasClosed = () => vi.waitUntil(() => !isOpen(), { interval: 5 });
  // Each way out is tried on two dialogs. Typing in the filter alone lets the first close at once;
  // typing in the line brings a question, where `cancel` keeps the second open and `confirm`
  // closes it.
  for (const leave of [escape, () => press(beside), () => press(cross)]) {
    open();
    type('filter');
    // A form sends such events of its own while it is set up.
    all('[name="line"]')[0]!.dispatchEvent(new Event('change', { bubbles: true }));
    leave();
    await hasClosed();

    open();
    type('line');
    leave();
    await answer('cancel');
    expect(isOpen()).toBe(true);
    leave();
    await answer('confirm');
    await hasClosed();
  }
  open();
  type('line');
  press(cancel);
  await hasClosed();
  const dialog = open();
  type('line');
  dialog.close();
  await hasClosed();
  expect(findQuestion()).toBeUndefined();
});

it('closes what the browser would keep above it', () => {
  const onEscape = vi.fn<() => void>();
  // The new dialog closes open popovers, which calls `onEscape` once; the release afterwards must
  // not call it again.
  const release = openLayer({ onEscape, isPopover: true });
  openDialog().close();
  release();
  expect(onEscape).toHaveBeenCalledTimes(1);
});

it('counts in an open dialog when the whole page ends, not when the page below it turns', async () => {
  const dialog = openDialog();
  type('line');
  // Without `all` the request is about the page below, where nothing is at stake.
  expect(mainChannel.request('states:confirmLeaving')).toBeUndefined();
  const mayEnd = mainChannel.request('states:confirmLeaving', 'all');
  await answer('confirm');
  expect(await mayEnd).toBe(true);
  // Once the user has agreed, he isn't asked about the same input again, until a press shows that
  // he stayed.
  expect(mainChannel.request('states:confirmLeaving', 'all')).toBeUndefined();
  // He is still there, so something has stopped him on his way.
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  expect(mainChannel.request('states:confirmLeaving', 'all')).toBeDefined();
  await answer('cancel');
  dialog.close();
});

it('stays as it is while its request is under way, except for "Cancel", which has the end told', async () => {
  const abandoned = vi.fn<(title: string, request: Promise<unknown>) => void>();
  uiChannel.on('dialog:abandoned', abandoned);
  let refuse = (_result: false) => {};
  // Keeps the resolver, so that the test decides when the request ends and with what answer.
  submit.mockImplementation(() => new Promise((resolve) => (refuse = resolve)));
  const dialog = openDialog();
  all('[name="line"]')[0]!.focus();
  const confirm = () => dialog.getConfirmButton()!.el.click();
  confirm();
  confirm();
  escape();
  press('.dialog-overlay');
  // While the request runs, the second confirm, Escape and the press on the shade do nothing: one
  // submit, still open, no question.
  expect([submit.mock.calls.length, dialog.isDestroyed(), findQuestion()]).toEqual([1, false, undefined]);
  refuse(false);
  await vi.waitFor(() => expect(document.activeElement).toBe(all('[name="line"]')[0]));

  // This second request is never answered, so Cancel hands on a promise that is still pending.
  confirm();
  press('.dialog_cancel button');
  expect(dialog.isDestroyed()).toBe(true);
  expect(abandoned).toHaveBeenCalledExactlyOnceWith('Title', expect.any(Promise));
});

it('leaves the focus where it is when it has closed before its request ends, and is still fading', async () => {
  document.body.innerHTML = '<button>Opener</button><div class="fading"><input /></div>';
  const [opener, dialog, field] = [all('button')[0]!, all('.fading')[0]!, all('input')[0]!];
  const life = new DialogLife(dialog, () => true);
  field.focus();
  const sending = life.send(Promise.resolve());
  // Ending takes the dialog out of the set of open ones before the request settles; otherwise the
  // end of sending would pull the focus back to the field.
  life.end();
  opener.focus();
  await sending;
  expect(document.activeElement).toBe(opener);
});

it('gives the focus back to the sheet when the field of its cell has gone with the save', async () => {
  document.body.innerHTML =
    '<div class="dialog"><div class="dialog_content"><input name="line" /><div tabindex="0"><input name="cell" /></div></div></div>';
  const life = new DialogLife(all('.dialog')[0]!, () => true);
  const [cell] = all('[name="cell"]');
  // On focus, both the cell's field and the element with `tabindex` around it are remembered. With
  // the field gone, the focus goes to that element and not to the first field, `line`.
  cell!.focus();
  cell!.remove();
  await life.send(Promise.resolve(false));
  expect(document.activeElement).toBe(all('[tabindex]')[0]);
  life.end();
});

it('leaves the refusal of a store to its caller, and no second one that nobody handles', async () => {
  const dialog = openDialog();
  const unhandled = vi.fn();
  process.on('unhandledRejection', unhandled);
  await expect(sendFrom($.Deferred().reject('taken').promise(), dialog.el)).rejects.toBe('taken');
  // Node reports unhandled rejections after the pending promise callbacks have run, so a timer
  // gives a second one time to show up.
  await new Promise((resolve) => setTimeout(resolve));
  process.off('unhandledRejection', unhandled);
  expect(unhandled).not.toHaveBeenCalled();
});
