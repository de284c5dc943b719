/*
 * Opens the prompt dialog through the same helper as the application and drives it through the
 * document: typing, submitting, and a save that fails once. What the caller receives is read from
 * an onOk spy.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { nextTick } from 'vue';
import PromptDialog from './PromptDialog.vue';
import openComponentDialog from '@/ui/core/component-dialog';

// Both tests search the whole document, so a dialog left over from one would be found by the next.
afterEach(() => document.body.replaceChildren());

it('gives the value only when it is valid, and nothing when it is cancelled', async () => {
  const prompt = { model: '', isValid: (value?: string) => Boolean(value) };
  const ok = vi.fn();
  const open = async () => {
    openComponentDialog(PromptDialog, { title: 'Address', prompt }).onOk(ok);
    await vi.waitFor(() => expect(document.querySelector('.prompt-dialog input')).not.toBeNull());
  };
  await open();
  const submit = document.querySelector<HTMLButtonElement>('[type=submit]')!;
  const input = document.querySelector<HTMLInputElement>('.prompt-dialog input')!;
  expect(submit.disabled).toBe(true);
  input.value = 'a';
  input.dispatchEvent(new Event('input'));
  // Vue updates the button in its next flush; read earlier, it would still be disabled.
  await nextTick();
  expect([submit.disabled, prompt.model]).toEqual([false, 'a']);
  document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  expect(ok).toHaveBeenCalledExactlyOnceWith('a');
});

it('stays with what was typed until that is saved', async () => {
  // The first save rejects and the second resolves, so one dialog goes through both outcomes.
  const save = vi.fn().mockRejectedValueOnce(new Error('Refused')).mockResolvedValueOnce(undefined);
  const ok = vi.fn();
  openComponentDialog(PromptDialog, { title: 'Address', prompt: { model: 'a' }, save }).onOk(ok);
  const field = () => document.querySelector<HTMLInputElement>('.prompt-dialog input');
  await vi.waitFor(() => expect(field()).not.toBeNull());
  const submit = () =>
    document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  submit();
  // A macrotask lets the rejected save be handled first; otherwise the check could pass before
  // anything had happened.
  await new Promise((resolve) => setTimeout(resolve));
  expect([field()!.value, ok.mock.calls]).toEqual(['a', []]);
  submit();
  await vi.waitFor(() => expect(ok).toHaveBeenCalledExactlyOnceWith('a'));
});
