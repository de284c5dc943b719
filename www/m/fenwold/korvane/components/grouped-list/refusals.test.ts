/*
 * Checks that a handler made by onRefusal passes on no message for TAKEN_BACK and the server's own
 * words for a 422, and holds back the general alert in both cases.
 */
import { expect, it, vi } from 'vitest';
import { TAKEN_BACK } from '@/ui/core/refusals';
import { onRefusal } from './refusals';

it.each([
  ['says nothing of what the user has taken back', TAKEN_BACK, []],
  ['says why the server refuses', { status: 422, responseJSON: { 'hydra:description': 'Taken' } }, ['Taken']],
])('%s', (_case, response, messages) => {
  const show = vi.fn<(violations: { message: string }[]) => void>();
  // Without cancelable, preventDefault would leave defaultPrevented false.
  const event = new CustomEvent('api-global-error', { cancelable: true });
  onRefusal(show)({} as never, response as never, event as never);
  expect(show.mock.lastCall![0].map(({ message }) => message)).toEqual(messages);
  expect(event.defaultPrevented).toBe(true);
});
