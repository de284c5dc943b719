/*
 * Runs the form for choosing users in a real dialog against a started test platform. It goes
 * through one session: preset people, one added and removed by keyboard, a confirm that is refused
 * and one that succeeds.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startPlatform } from '../../../../../platform/testing';
import Dialog from '@/ui/Dialog/Dialog.view';
import UserListFormView from './user-list-form.view';

let platform: Awaited<ReturnType<typeof startPlatform>>;
beforeAll(async () => {
  platform = await startPlatform();
  document.body.innerHTML = '<main></main>';
});
afterAll(() => platform.close());

it('answers the people chosen before, with those that the keyboard adds', async () => {
  const onFormSubmitted = vi.fn();
  new Dialog({
    childView: UserListFormView,
    childViewOptions: { ids: ['2', '3'], onFormSubmitted } as object,
  });
  const input = document.querySelector<HTMLInputElement>('[role="combobox"]')!;
  const labels = () => Array.from(document.querySelectorAll('.chip_label'), ({ textContent }) => textContent);
  // The chips start from ids, so their names have to arrive before the keyboard is used.
  await vi.waitFor(() =>
    expect(labels()).toEqual([expect.stringMatching(/\w/), expect.stringMatching(/\w/)]),
  );
  const press = (key: string) => input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));

  input.value = 'sandoval';
  input.dispatchEvent(new Event('input', { bubbles: true }));
  await vi.waitFor(() => expect(document.querySelectorAll('[role="option"]')).toHaveLength(1));
  press('Enter');
  expect([labels().at(-1), input.value]).toEqual(['Nora Sandoval', '']);
  // In the emptied input this removes the last chip, the one just added, and leaves the two preset
  // ids.
  press('Backspace');
  const confirm = document.querySelector<HTMLElement>('.dialog_confirm button')!;
  // Text that was typed but not chosen makes the form invalid, so the confirm shows an error and
  // submits nothing.
  input.value = 'conti';
  confirm.click();
  expect(onFormSubmitted).not.toHaveBeenCalled();
  expect(document.querySelector('.dialog .has-error')).not.toBeNull();
  input.value = '';
  confirm.click();
  // One call with the ids as its single argument. The callback returns no promise, so the dialog
  // closes at once.
  expect(onFormSubmitted.mock.calls).toEqual([[['2', '3']]]);
  expect(document.querySelector('.dialog')).toBeNull();
});
