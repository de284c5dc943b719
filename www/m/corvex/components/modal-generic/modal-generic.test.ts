/*
 * Tests the generic modal in a real page, from the record that asks for it to the answer on
 * `ventChannel`. Most tests put a `ModalView` straight into a region; the last goes through
 * `followModals` and its queue. `answers` collects both kinds of answer, marked "yes" or "no", and
 * `beforeEach` renews the page, the region and these listeners.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Consts } from '@/consts';
import { followModals } from './follow-modals';
import ModalView from './views/modal-generic.view';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Region } from '@/lib/mvc';
import type { ModalOptions } from '@/lib/shell/errors';
import { ventChannel } from '@/message-channels';
import Dialog from '@/ui/Dialog/Dialog.view';

/**
 * Stems of module ids: the tests add `.view` for the content and `-actions.view` for the buttons.
 */
const ALERT = 'corvex/components/alert-generic/views/alert-generic';
const FORM_ERROR = 'corvex/components/form-error-generic/views/form-error-generic';
/**
 * Runs of white space become one space, so line breaks in a template don't matter. Gives undefined
 * when nothing matches.
 */
const text = (selector: string) =>
  document.querySelector(selector)?.textContent.replaceAll(/\s+/g, ' ').trim();
const buttons = () => Array.from(document.querySelectorAll<HTMLElement>('.generic-modal__actions button'));
const isOpen = () => document.querySelector('.generic-modal') !== null;

const answers = vi.fn();
let region: Region;

function show(record: ModalOptions): void {
  region.show(new ModalView(record));
}

beforeEach(async () => {
  // No translations are given, so the expectations below name keys instead of texts.
  await i18next.init({ lng: 'en' });
  document.body.innerHTML = '<main></main>';
  region = new Region({ el: document.querySelector('main')! });
  answers.mockClear();
  // `answers` is also the context of the listeners, by which those of the test before are removed.
  // Otherwise one answer would be counted several times.
  ventChannel.off(null, null, answers);
  ventChannel.on(Events.VALIDATE_MODAL, (...payload) => answers('yes', ...payload), answers);
  ventChannel.on(Events.CANCEL_MODAL, (...payload) => answers('no', ...payload), answers);
});

it('asks, and tells the answer with the record of whoever asked', () => {
  const record = { type: Consts.MODAL_CONFIRM, title: 'Delete?', params: { action: 'delete' } };
  show(record);
  expect(buttons().map((button) => button.textContent.trim())).toEqual([
    'main:modalGeneric.cancel',
    'main:modalGeneric.confirm',
  ]);
  buttons()[1]!.click();
  show(record);
  buttons()[0]!.click();
  show(record);
  // A form confirms like this, with its values; the buttons send none, hence the undefined in the
  // first answer.
  ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL, { name: 'Ada' });
  expect(answers.mock.calls).toEqual([
    ['yes', record, undefined],
    ['no', record],
    ['yes', record, { name: 'Ada' }],
  ]);
  // `toEqual` would accept a copy, but whoever asked recognises its answer by the very same
  // record.
  expect(answers.mock.calls[0]![1]).toBe(record);
  expect([isOpen(), document.body.className]).toEqual([false, '']);
});

it('the answer is that of the topmost modal alone', () => {
  const alert = { type: Consts.MODAL_MESSAGE, title: 'Failed' };
  show({ type: Consts.MODAL_CONFIRM, title: 'Delete?' });
  // Now two modals hear the channel. The alert comes last in the page, so it alone answers and
  // goes, and the question stays.
  new Region({ el: document.body.appendChild(document.createElement('div')) }).show(new ModalView(alert));
  ventChannel.trigger(Events.BUTTON_CONFIRM_MODAL);
  expect([answers.mock.calls, text('.generic-modal h2')]).toEqual([[['yes', alert, undefined]], 'Delete?']);

  // A form in a dialog says on the same channel that it is done.
  const dialog = new Dialog({ title: 'Contact' });
  // The dialog now lies on top, so the modal below ignores both events: still one answer, and
  // still open.
  for (const said of [Events.BUTTON_CONFIRM_MODAL, Events.HIDE_MODAL] as const) ventChannel.trigger(said);
  expect([answers.mock.calls.length, isOpen()]).toEqual([1, true]);
  dialog.close();
  ventChannel.trigger(Events.HIDE_MODAL);
  expect(isOpen()).toBe(false);
});

it('closes without an answer by the cross, beside it and by Escape, which alone doesn’t run the action', () => {
  const onConfirm = vi.fn();
  const escape = () =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  const click = (selector: string) => document.querySelector<HTMLElement>(selector)!.click();
  const ways = [() => click('button.qiv-modal-close'), () => click('.qiv-modal-overlay'), escape];
  for (const close of ways) {
    show({ type: Consts.MODAL_MESSAGE, title: 'Title', contentText: '<b>text', params: { onConfirm } });
    expect(text('.generic-modal__body')).toBe('<b>text');
    // A click on the text itself closes nothing, since the body isn't among the elements that
    // close.
    click('.generic-modal__body');
    // Text is selected, and the button is let go beside the modal.
    document.querySelector('.generic-modal__body')!.dispatchEvent(new Event('mousedown', { bubbles: true }));
    // The press began in the body, so this click doesn't count. It also clears the remembered
    // press, so the real attempt that follows works.
    click('.qiv-modal-overlay');
    expect(isOpen()).toBe(true);
    close();
    expect(isOpen()).toBe(false);
  }
  // Three ways, two calls: the cross and the overlay run `onConfirm`, Escape doesn't.
  expect(onConfirm).toHaveBeenCalledTimes(2);
  expect(answers).not.toHaveBeenCalled();
});

// Each row holds the params, the level, and the keys of the subtitle and the message. An empty
// message key means that the text from the params is expected.
it.each<[Record<string, unknown>, string, string, string]>([
  [{ status: 403 }, 'warning', 'forbidden', 'forbidden'],
  [{ status: 404, message: 'ignored' }, 'danger', 'notfound', 'notfound'],
  [{ status: 418 }, 'danger', 'alert', 'alert'],
  [{ status: 'custom', level: 'warning', message: 'Version 2 is needed' }, 'warning', 'alert', ''],
  // A subtitle alone doesn't say why.
  [{ status: 'custom', cause: 404 }, 'danger', 'alert', 'missing'],
])('explains the failure %o', async (params, level, subtitle, message) => {
  const onConfirm = vi.fn();
  const views = { contentView: `${ALERT}.view`, actionsView: `${ALERT}-actions.view` };
  show({ type: Consts.MODAL_MESSAGE, title: 'Failed', ...views, params: { ...params, onConfirm } });
  // The content and the buttons are loaded asynchronously, even those that come with the modal.
  await vi.waitFor(() => expect(buttons()).toHaveLength(1));
  await vi.waitFor(() => expect(text(`.alert--${level}`)).toBe(`main:alertGeneric.${subtitle}-subtitle`));
  expect(text('.generic-modal__body p')).toContain(
    message ? `main:alertGeneric.${message}-message` : params.message,
  );
  buttons()[0]!.click();
  expect(onConfirm).toHaveBeenCalledOnce();
  expect(isOpen()).toBe(false);
});

it('lists the errors of a form', async () => {
  const errors = { name: { message: 'Name <b>' }, mail: { message: 'Mail' } };
  const views = { contentView: `${FORM_ERROR}.view`, actionsView: `${FORM_ERROR}-actions.view` };
  show({ title: 'Form', ...views, params: { errors } });
  // The name with `<b>` must appear as written, not turn into markup.
  await vi.waitFor(() => expect(text('.generic-modal__body')).toMatch(/cant-validate Name <b> ?Mail$/));
  await vi.waitFor(() => expect(buttons()).toHaveLength(1));
  buttons()[0]!.click();
  expect(isOpen()).toBe(false);
});

it('no alert takes the place of another one, and what fails twice is told once', async () => {
  followModals();
  // All three are asked for before the first is shown. The second "Lost" has the same JSON as the
  // one still waiting, so it is dropped.
  for (const title of ['Lost', 'Refused', 'Lost'])
    ventChannel.trigger(Events.SHOW_MODAL, { type: Consts.MODAL_CONFIRM, title });
  for (const title of ['Lost', 'Refused']) {
    await vi.waitFor(() => expect(text('h2')).toBe(title));
    buttons()[1]!.click();
  }
  // Gives a third modal, had one been queued, the time to appear before the page is checked.
  await new Promise((resolve) => setTimeout(resolve));
  expect(isOpen()).toBe(false);
});
