/*
 * Drives Dialog in a real document: constructing one opens it, and the tests judge it by markup,
 * focus, callbacks and isDestroyed(). Each test starts from a body that holds one focused button,
 * so a dialog has somewhere to return the focus to. Timers are faked, because a closed dialog is
 * destroyed at once but its shade leaves the page only after a timeout.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { i18next } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { offerTyped } from '@/ui/core/typed-parts';
import Dialog, { type DialogContent } from './Dialog.view';

const all = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector));
const texts = (selector: string) => all(selector).map((element) => element.textContent.trim());
/**
 * Sent from whatever has the focus and bubbling, as a pressed key would be.
 */
const escape = () =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }),
  );

beforeEach(async () => {
  // No texts are given here, so the labels expected below are the bare keys.
  await i18next.init({ lng: 'en' });
  // Without a layout, everything would count as hidden.
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList);
  vi.useFakeTimers();
  // Replacing the body also drops what an earlier test left. The button is the last element that
  // dialogLayer looks at; as it is no viewport, the first dialog makes one.
  document.body.innerHTML = '<button id="opener"></button>';
  document.getElementById('opener')!.focus();
});
afterEach(() => vi.useRealTimers());

it('opens at once with its labels, and Escape closes the upper of two', () => {
  const cancelled = vi.fn();
  const message = '<b>one</b>\ntwo';
  // A label of null falls back to the default text, and a message given as a string is shown with
  // its tags as plain characters.
  const lower = new Dialog({ title: 'Delete?', message, confirmLabel: null, onCancel: cancelled });
  const upper = new Dialog({
    message: html`<b>really</b>`,
    cancelButton: false,
    confirmButton: false,
    onCancel: cancelled,
  });
  expect(texts('.dialog_title')).toEqual(['Delete?', '']);
  expect(texts('.dialog_message')).toEqual([message, 'really']);
  expect(texts('.mdc-button')).toEqual(['main:dialog.cancel', 'main:dialog.confirm']);
  expect(all('.dialog_footer').map((footer) => footer.classList.contains('hidden'))).toEqual([false, true]);

  escape();
  expect([lower.isDestroyed(), upper.isDestroyed()]).toEqual([false, true]);
  vi.runAllTimers();
  // Both dialogs share one viewport. The timeout of the upper one removes its shade, but the lower
  // one's elements remain, so the viewport stays.
  expect(all('.dialog-viewport')).toHaveLength(1);
  escape();
  expect(cancelled).toHaveBeenCalledTimes(2);
  vi.runAllTimers();
  expect(document.body.innerHTML).toBe('<button id="opener"></button>');
  expect(document.activeElement!.id).toBe('opener');
  expect(document.body.className).toBe('');
});

it('a question that comes by itself isn’t agreed to by the next Enter', () => {
  const onConfirm = vi.fn();
  const dialog = new Dialog({ title: 'Leave?', message: 'All is lost.', confirmAutofocus: false, onConfirm });
  // The message holds no field and nothing with autofocus, so the focus falls to the button that
  // cancels.
  expect(document.activeElement!.textContent).toBe('main:dialog.cancel');
  const described = document.getElementById(dialog.el.getAttribute('aria-describedby')!);
  expect(described!.textContent).toBe('All is lost.');
  dialog.close();
});

it('leaves it to its view to close it, and can be used again after a refusal', async () => {
  const submit = vi.fn<(form: DialogContent) => unknown>();
  class Form extends View {
    template() {
      return html`<input />`;
    }
    onSubmit() {
      return submit(this);
    }
  }
  const onConfirm = vi.fn<() => unknown>(() => false);
  const onSuccess = vi.fn();
  const dialog = new Dialog({
    childView: Form,
    childViewOptions: { onSuccess },
    waitOnConfirm: true,
    onConfirm,
  });
  const waits = () => !all('.dialog_wait')[0]!.hidden;
  const confirm = () => dialog.getConfirmButton()!.el.click();
  expect(document.activeElement).toBe(all('input')[0]);

  confirm();
  // A false from onConfirm ends confirm() before the form is asked, and takes back the waiting
  // state set just before.
  expect(submit).not.toHaveBeenCalled();
  expect(waits()).toBe(false);

  // Only an exact false refuses, so undefined lets the form's onSubmit run.
  onConfirm.mockReturnValue(undefined);
  submit.mockReturnValueOnce(Promise.resolve(false));
  confirm();
  expect(waits()).toBe(true);
  // Settling the promise ends the waiting whatever it answers; the dialog stays open, since
  // closing is left to the form.
  await vi.waitFor(() => expect(waits()).toBe(false));

  submit.mockImplementation((form) => {
    expect(form.options).toMatchObject({ onSuccess });
    form.parentDialog!.close();
  });
  confirm();
  expect(dialog.isDestroyed()).toBe(true);
});

it('takes what stands half entered in it before it confirms, and stays when that can’t be taken', async () => {
  const confirmed = vi.fn();
  const dialog = new Dialog({ message: 'Who?', onConfirm: confirmed });
  // One answer for each press: the first refuses, the second accepts.
  const answers: (Promise<boolean> | undefined)[] = [Promise.resolve(false), Promise.resolve(true)];
  const withdraw = offerTyped({ element: all('.dialog_content')[0]!, take: () => answers.shift() });
  const press = async () => {
    all('.mdc-dialog__button--default')[0]!.click();
    // Holds on both presses, as the answer is a promise that hasn't settled yet.
    expect(confirmed).not.toHaveBeenCalled();
    await vi.runAllTimersAsync();
  };
  await press();
  expect([confirmed.mock.calls.length, dialog.isDestroyed()]).toEqual([0, false]);
  await press();
  expect([confirmed.mock.calls.length, dialog.isDestroyed()]).toEqual([1, true]);
  withdraw();
});
