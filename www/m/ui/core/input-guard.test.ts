import { describe, expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import { holdFor } from './hold';
import { mainChannel } from '@/message-channels';
import InputGuard, { noteInput, sendGuarded, whenSent } from './input-guard';

it('takes its question back once a slow save has taken what it is about', async () => {
  const editor = document.body.appendChild(document.createElement('form'));
  const guard = new InputGuard(editor);
  const findQuestion = () => document.querySelector('[role="dialog"]');
  guard.noteInput();
  const leave = vi.fn();
  const answer = InputGuard.leave(editor, leave);
  await vi.waitFor(() => expect(findQuestion()).not.toBeNull());
  guard.noteSave();
  expect(await answer).toBe(false);
  expect(leave).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(findQuestion()).toBeNull());
});

it('says what is being saved, and lets its refusal be read before one leaves', async () => {
  await i18next.init({ lng: 'en' });
  const editor = document.body.appendChild(document.createElement('form'));
  const guard = new InputGuard(editor);
  guard.noteInput();
  let refuse = (_reason: Error) => {};
  const saving = guard.send(new Promise((_resolve, reject) => (refuse = reject)));
  const answer = InputGuard.leave(editor, () => {});
  await vi.waitFor(() => expect(document.body.textContent).toContain('main:unsaved-input.message-sending'));
  refuse(new Error('refused'));
  await expect(saving).rejects.toThrow('refused');
  expect([await answer, guard.isAtStake()]).toEqual([false, true]);
  guard.destroy();
});

it('goes on by itself once the save that it was asked to wait for has ended well', async () => {
  const editor = document.body.appendChild(document.createElement('form'));
  const guard = new InputGuard(editor);
  guard.noteInput();
  let end = () => {};
  const saving = guard.send(new Promise<void>((resolve) => (end = resolve))).then(() => guard.noteSave());
  const leave = vi.fn();
  const answer = InputGuard.leave(editor, leave);
  await vi.waitFor(() => expect(document.querySelector('[role="dialog"]')).not.toBeNull());
  end();
  await saving;
  expect(await answer).toBe(true);
  expect(leave).toHaveBeenCalledOnce();
  guard.destroy();

  // The same for what stands in no editor, and not after a failure.
  for (const isTaken of [true, false]) {
    const request = new Promise((resolve, reject) => setTimeout(isTaken ? resolve : reject, 50));
    const sending = sendGuarded(request).catch(() => {});
    expect(await mainChannel.request('states:confirmLeaving', 'all')).toBe(isTaken);
    await sending;
  }
});

it('lets nobody leave for another page before a save has ended, nor after it was refused', async () => {
  const guard = new InputGuard(document.body);
  expect(await whenSent()).toBe(true);
  for (const isTaken of [true, false]) {
    const request = new Promise((resolve, reject) => setTimeout(isTaken ? resolve : reject, 50));
    const saving = guard.send(request).catch(() => {});
    expect(await whenSent()).toBe(isTaken);
    await saving;
  }
  guard.destroy();
});

it('asks for what was entered in a form within the editor, which has a save of its own', async () => {
  const outer = document.body.appendChild(document.createElement('form'));
  const inner = outer.appendChild(document.createElement('fieldset'));
  const [guard, own] = [new InputGuard(outer), new InputGuard(inner)];
  const leave = vi.fn();
  guard.leave(leave);
  expect(leave).toHaveBeenCalledOnce();

  noteInput(inner);
  guard.leave(leave);
  await vi.waitFor(() => expect(document.querySelector('[role="dialog"]')).not.toBeNull());
  expect(leave).toHaveBeenCalledOnce();
  own.noteSave();
  for (const one of [guard, own]) one.destroy();
});

it('saves an editor after the form within it that is still being saved', async () => {
  const outer = document.body.appendChild(document.createElement('form'));
  const inner = outer.appendChild(document.createElement('fieldset'));
  const [guard, own] = [new InputGuard(outer), new InputGuard(inner)];
  noteInput(inner);
  let end = () => {};
  const saving = own.send(new Promise<void>((resolve) => (end = resolve))).then(() => own.noteSave());
  const save = vi.fn();
  guard.leaveInner(save, { title: 'Save without the rule?' });
  await vi.waitFor(() => expect(document.body.textContent).toContain('Save without the rule?'));
  expect(save).not.toHaveBeenCalled();
  end();
  await saving;
  await vi.waitFor(() => expect(save).toHaveBeenCalledOnce());

  // That one may be refused: the other doesn't end without a word.
  noteInput(inner);
  const refused = own.send(new Promise((_resolve, reject) => setTimeout(reject, 50))).catch(() => {});
  guard.leaveInner(save, { title: 'Save without the rule?', message: 'It isn’t saved yet.' });
  await refused;
  await vi.waitFor(() => expect(document.body.textContent).toContain('It isn’t saved yet.'));
  own.noteSave();
  expect(save).toHaveBeenCalledOnce();
  for (const one of [guard, own]) one.destroy();
});

describe('a part of the page that a request holds', () => {
  const form = (...parts: string[]) => {
    const editor = document.body.appendChild(document.createElement('form'));
    editor.innerHTML = parts.map((name) => `<p><input name="${name}" /></p>`).join('');
    return { editor, find: (name: string) => editor.querySelector<HTMLElement>(`[name="${name}"]`)! };
  };
  const waiting = () => {
    let end = () => {};
    const request = new Promise<void>((resolve) => (end = resolve));
    return { request, end };
  };

  it.each([
    ['the field that was typed in', ['title'], 'title', true],
    ['another row of the editor', ['title'], 'note', false],
    ['only one of two changed fields', ['title', 'note'], 'note', false],
  ])('sends the input when it holds %s: %s', async (_what, typed, held, isSending) => {
    const { editor, find } = form('title', 'note');
    const guard = new InputGuard(editor);
    for (const name of typed) noteInput(find(name));
    const { request, end } = waiting();
    const saving = holdFor(request, [find(held).parentElement!]);
    expect(guard.isSending()).toBe(isSending);
    end();
    await saving;
    expect([guard.isSending(), guard.isAtStake()]).toEqual([false, true]);
    guard.destroy();
  });

  it('keeps the input when the request is no save, such as that of a preview', async () => {
    const { editor, find } = form('title');
    const guard = new InputGuard(editor);
    noteInput(find('title'));
    const { request, end } = waiting();
    const reading = holdFor(request, [editor], { isSave: false });
    expect(guard.isSending()).toBe(false);
    end();
    await reading;
    guard.destroy();
  });

  it('sends what was typed in a step of the editor that has made way for the next', async () => {
    const { editor, find } = form('title');
    const guard = new InputGuard(editor);
    noteInput(find('title'));
    const step = find('title').parentElement!;
    find('title').remove();
    const { request, end } = waiting();
    const saving = holdFor(request, [step]);
    expect(guard.isSending()).toBe(true);
    end();
    await saving;
    guard.destroy();
  });
});

it('a file that is dropped beside its field doesn’t take the place of the page', () => {
  document.body.innerHTML = '<p></p><input type="file" /><textarea></textarea>';
  const drop = (selector: string, ...types: string[]) => {
    const event = new Event('drop', { bubbles: true, cancelable: true });
    Object.assign(event, { dataTransfer: { types } });
    return document.querySelector(selector)!.dispatchEvent(event);
  };
  expect(drop('p', 'Files')).toBe(false);
  expect(drop('input', 'Files')).toBe(true);
  expect(drop('textarea', 'text/plain')).toBe(true);
  // A picture that is moved within a text
  expect(drop('p', 'text/html', 'Files')).toBe(true);
});
