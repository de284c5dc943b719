/*
 * Exercises the dialogs end to end: forms, messages, the chart export and the waiting state before
 * a page arrives. One platform serves the whole run, and tests tell it through `platform.fail` how
 * to answer the requests that follow. Dialogs are opened through the real functions, driven with
 * key events, clicks or direct submits, and judged by the DOM and by the ids registered in
 * `dialogManager`. That registry is shared, so every dialog still open is destroyed after each
 * test, which lets the tests reuse the id "a".
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { settings } from '@classic/shell/settings';
import { openLate } from '@/lib/navigation/leaving';
import { startPlatform } from '../../../platform/testing';
import { dialogManager } from './dialog-manager';
import { ExportArea, offerChartExport } from './export-area';
import { createQIVDialog, showQIVDialog } from './form-dialog';
import { showConfirmDialog } from './messages';

/**
 * Three places to press Enter: a plain input, a textarea, and an input inside a "nosubmit" block.
 */
const FORM = '<form><input id="line"><textarea></textarea><p class="nosubmit"><input></p></form>';
let platform: Awaited<ReturnType<typeof startPlatform>>;

/**
 * The event has to bubble, because the tests press keys on inner fields and expect the dialog
 * around them to react.
 */
const press = (selector: string, key: string) =>
  document
    .querySelector(selector)!
    .dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
const opened = () => Object.keys(dialogManager.dialogOpened);

beforeAll(async () => {
  platform = await startPlatform();
  settings.QIV_WEB_HTTP_PATH = '/';
});
afterAll(() => platform.close());
// Vitest takes a function returned by `beforeEach` as a cleanup to call later, and a spy is a
// function, so `void` discards it.
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));
afterEach(() => Object.values(dialogManager.dialogOpened).forEach((dialog) => dialog.destroy()));

it('validates on Enter only where Enter means nothing else, and closes only on true', () => {
  // The first answer, 1, is truthy but not `true`, so the dialog must stay open; the second answer
  // lets it close.
  const validate = vi.fn().mockReturnValueOnce(1).mockReturnValue(true);
  createQIVDialog('', validate, 'a', { content: { html: FORM } }).initAndShow();
  for (const own of ['textarea', '.nosubmit input', '#buttonCancela']) press(own, 'Enter');
  expect(validate).not.toHaveBeenCalled();
  press('#line', 'Enter');
  expect(opened()).toEqual(['a']);
  press('#line', 'Enter');
  expect(document.querySelector('#a_c')).toBeNull();
});

it('stays in sight while its close hook refuses', () => {
  // Only the first call refuses. The mock then returns undefined, which doesn't count as a
  // refusal, so the second Escape closes the dialog.
  const handleClose = vi.fn().mockReturnValueOnce(false);
  createQIVDialog('', null, 'a', 'Title', { handleClose }).initAndShow();
  press('#a', 'Escape');
  expect(document.querySelector('#a_c')).not.toBeNull();
  press('#a', 'Escape');
  expect(opened()).toEqual([]);
});

it('has no way out but its main button when it must be filled in', () => {
  createQIVDialog('', () => true, 'a', { mandatory: true, content: { html: FORM } }).initAndShow();
  press('#a', 'Escape');
  expect(opened()).toEqual(['a']);
  // The buttons are collected before the click, so `others` tells what the open dialog offered
  // besides its main button.
  const [main, ...others] = document.querySelectorAll<HTMLElement>('#a button');
  main!.click();
  expect([opened(), others]).toEqual([[], []]);
});

it('shows once when it is asked for twice, and again after its page has failed', async () => {
  const show = () =>
    showQIVDialog('mod.php?mod=main&action=about', null, 'about', 'About', { errorLabel: 'Sorry' });
  await platform.fail({ path: '^/mod', status: 500 });
  show();
  await vi.waitFor(() => expect(document.querySelector('.labelDialogInform')?.textContent).toBe('Sorry'));
  press('[role="alertdialog"]', 'Escape');
  show();
  // Asked for while the previous call is still loading, so it must not send a request of its own.
  // Together with the failed first try, that makes two requests for three calls.
  show();
  await vi.waitFor(() => expect(opened()).toEqual(['about']));
  expect(platform.sent.map(({ body }) => body)).toEqual(['mod=main&action=about', 'mod=main&action=about']);
  expect(document.querySelectorAll('.dialogQIV, .page-waiting')).toHaveLength(1);
});

// With "a" the second request takes over the same id; with "b" it competes under another one.
// Either way a single dialog or waiting page may remain.
it.each(['a', 'b'])('shows what was asked for last ("%s"), while "a" still loads', async (id) => {
  await platform.fail({ path: '^/mod', status: 200, delay: 100, body: { html: 'first' } });
  showQIVDialog('mod.php?mod=main&action=first', null, 'a', 'First');
  await platform.fail({ path: '^/mod', status: 200, body: { html: 'second' } });
  showQIVDialog('mod.php?mod=main&action=second', null, id, 'Second');
  await vi.waitFor(() => expect(document.querySelector(`#${id}`)?.textContent).toContain('second'));
  expect(document.querySelectorAll('.dialogQIV, .page-waiting')).toHaveLength(1);
});

it('a form that still loads doesn’t come over a question that was asked for since', async () => {
  await platform.fail({ path: '^/mod', status: 200, delay: 100, body: { html: 'first' } });
  showQIVDialog('mod.php?mod=main&action=first', null, 'a', 'First');
  // `showConfirmDialog` calls `noteQuestion` before it opens, while the form's answer is still
  // held back by its delay.
  showConfirmDialog('Delete it?', null);
  await vi.waitFor(() => expect(document.querySelectorAll('.dialogQIV, .page-waiting')).toHaveLength(1));
});

it.each([
  ['gives way to what the front-end opens since', false, []],
  ['comes once it is asked for again', true, ['a']],
])('a form that still loads %s', async (_name, isAskedAgain, expected) => {
  await platform.fail({ path: '^/mod', status: 200, delay: 100, body: { html: 'first' } });
  const show = () => showQIVDialog('mod.php?mod=main&action=first', null, 'a', 'First');
  show();
  await openLate(undefined, () => {});
  if (isAskedAgain) show();
  // The waiting page goes away whether the form is shown or dropped, so only then is the list of
  // open dialogs final.
  await vi.waitFor(() => expect(document.querySelector('.page-waiting')).toBeNull());
  expect(opened()).toEqual(expected);
});

it('says what is wrong with a value at its field', async () => {
  // "url" comes second on purpose: a message that merely went to the first field would fail the
  // test.
  const content = { html: '<form><input name="title"><input name="url"></form>' };
  const dialog = createQIVDialog('', null, 'a', { content });
  dialog.initAndShow();
  const violations = [{ propertyPath: 'url', message: 'No address' }];
  await platform.fail({ path: '^/ajax', status: 422, body: { violations } });
  dialog.handleSubmit();
  await vi.waitFor(() => expect(document.querySelector('[name="url"] + *')?.textContent).toBe('No address'));
});

it.each([
  ['sends the pictures of the ticked charts before it asks for the file', true],
  ['asks for no file when the user gives up', false],
])('an export %s', async (_name, waits) => {
  const submit = vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(() => {});
  document.body.innerHTML = '<div id="chart_1"></div>';
  let sent = () => {};
  // Calling the exporter puts the promise's `resolve` into `sent`, so the test decides when the
  // picture has arrived.
  offerChartExport(document.body.firstElementChild!, () => new Promise<void>((resolve) => (sent = resolve)));
  // Emptying the path that the constructor built lets the dialog use the body set by hand below.
  // The checkbox named "1" leads to the element "chart_1".
  const dialog = Object.assign(new ExportArea(3), { path: '' });
  dialog.setBody('<form name="exportArea"><input type="checkbox" name="1" checked></form>');
  dialog.initAndShow();
  dialog.handleSubmit();
  // Two dialogs are open, the export form and the progress message over it, and no file is
  // requested while the picture is pending.
  expect([opened().length, submit.mock.calls.length]).toEqual([2, 0]);
  // Escape ends the progress message, which settles the race in `sendPictures` with false before
  // the picture's promise can win it.
  if (!waits) dialogManager.escapePressed();
  sent();
  await vi.waitFor(() => expect(opened()).toEqual([]));
  // `Number(waits)` is 1 when the picture was awaited and 0 when the user gave up; the export
  // dialog closes in both cases.
  expect(submit).toHaveBeenCalledTimes(Number(waits));
});
