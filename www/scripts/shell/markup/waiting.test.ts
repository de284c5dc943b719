/*
 * Checks that pressing the retry button of a failed `loadInto` puts the focus on the place itself,
 * and only for a while.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { loadInto } from './waiting';

it('keeps the keyboard in a place that is tried again', async () => {
  document.body.innerHTML = '<div></div><input>';
  const place = document.querySelector('div')!;
  const load = vi.fn(async () => html`<p>Here</p>`);
  load.mockRejectedValueOnce(new Error('down'));
  await loadInto(place, load);
  const retry = place.querySelector('button')!;
  retry.focus();
  retry.click();
  await vi.waitFor(() => expect(place.textContent).toBe('Here'));
  expect(document.activeElement).toBe(place);
  // Moving the focus away fires the blur that takes the temporary tabindex off again.
  document.querySelector('input')!.focus();
  expect(place.hasAttribute('tabindex')).toBe(false);
});
