/*
 * Checks where the focus goes once a request has removed the focused button.
 */
import { expect, it } from 'vitest';
import { whileLoading } from './while-loading';

it('the keyboard goes on beside what the user has deleted', async () => {
  document.body.innerHTML = ['one', 'two', 'three']
    .map((id) => `<p><button id="${id}"></button></p>`)
    .join('');
  const two = document.getElementById('two')!;
  two.focus();
  // The removal waits for a microtask, so `whileLoading` still finds `two` focused when it starts.
  await whileLoading(Promise.resolve().then(() => two.parentElement!.remove()));
  expect(document.activeElement?.id).toBe('three');
});
