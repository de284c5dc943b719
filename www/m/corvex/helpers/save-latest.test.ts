/*
 * Plays a server whose answers are given by hand, to check that changes made during a request are
 * merged into the next one and dropped when it is refused.
 */
import { expect, it, vi } from 'vitest';
import { isInputAtStake } from '@/ui/core/input-guard';
import { saveLatest } from './save-latest';

it('sends one arrangement at a time, the last one in the end, and takes a refused one back', async () => {
  let order = 'ab';
  const sent: { order: string; end(isRefused?: boolean): void }[] = [];
  const save = () =>
    new Promise<void>((resolve, reject) => {
      sent.push({ order, end: (isRefused) => (isRefused ? reject(new Error('refused')) : resolve()) });
    });
  const [undo, ended] = [vi.fn(), vi.fn()];
  const arrange = saveLatest(save, undo);
  const to = (next: string) => {
    order = next;
    void arrange().then(ended);
  };
  const orders = () => sent.map((request) => request.order);

  for (const next of ['ba', 'bca', 'cba']) to(next);
  // The first save starts within the call itself. The other two only mark a change, so "bca" is
  // never sent.
  expect(orders()).toEqual(['ba']);
  sent[0]!.end();
  await vi.waitFor(() => expect(orders()).toEqual(['ba', 'cba']));
  expect(ended).not.toHaveBeenCalled();
  // Whoever loads the page again is asked.
  expect(isInputAtStake()).toBe(true);
  to('abc');
  sent[1]!.end(true);
  await vi.waitFor(() => expect(undo).toHaveBeenCalledOnce());
  // "abc" was waiting when the refusal came, and goes with it.
  expect(sent).toHaveLength(2);
  await vi.waitFor(() => expect(isInputAtStake()).toBe(false));
  to('acb');
  expect(orders()).toEqual(['ba', 'cba', 'acb']);
});
