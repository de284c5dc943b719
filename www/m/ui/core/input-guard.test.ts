import { expect, it, vi } from 'vitest';
import { i18next } from '@/lib/i18n';
import InputGuard from './input-guard';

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
