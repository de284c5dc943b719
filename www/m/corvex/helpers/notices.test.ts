/*
 * Puts addresses with and without a notice into the window, and checks both what consumeNotice
 * returns and what it leaves in the hash.
 */
import { expect, it, vi } from 'vitest';
import { consumeNotice } from './notices';

/**
 * Encoded, since a bare "&" or "?" in the message would split the notice into pieces.
 */
const notice = (record: object) => `snackbar=${encodeURIComponent(JSON.stringify(record))}`;

it('takes the notice out of the address and leaves the rest as it was', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const saved = { message: 'Saved & closed?', type: 'info' };
  const cases: [before: string, after: string, found: object | undefined][] = [
    [`#dashboards/12?${notice(saved)}`, '#dashboards/12', saved],
    [`#search?type=x&${notice(saved)}&status=all`, '#search?type=x&status=all', saved],
    [`#search?${notice(saved)}&status=all`, '#search?status=all', saved],
    ['#a&b=1', '#a?b=1', undefined],
    ['#inbox', '#inbox', undefined],
    ['#inbox?snackbar=%7Bbroken', '#inbox', undefined],
    [`#inbox?${notice({ type: 'error' })}`, '#inbox', undefined],
  ];
  for (const [before, after, found] of cases) {
    window.location.hash = before;
    // The array is filled from left to right, so the hash is read after the notice was taken out.
    expect([consumeNotice(), window.location.hash]).toEqual([found, after]);
  }
});
