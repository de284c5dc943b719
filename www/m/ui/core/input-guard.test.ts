import { expect, it, vi } from 'vitest';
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
