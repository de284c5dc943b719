/*
 * Checks which page a list of sources asks for next when a source in it has changed its status.
 */
import { expect, it, vi } from 'vitest';
import Sources from './sources.coll';

it('whoever switches off active sources sees those that have moved up when he turns the page', () => {
  const sources = new Sources(
    [
      { id: 1, status: 1 },
      { id: 2, status: 1 },
    ],
    { data: { status: 'enabled' } },
  );
  // The spy keeps requests from being sent and records the page numbers.
  const shown = vi.spyOn(sources, 'getPage').mockReturnValue(undefined as never);
  void sources.getNextPage();
  sources.at(0)!.set({ status: 0 });
  void sources.getNextPage();
  sources.options.data = { status: 'all' };
  void sources.getNextPage();
  // Both active: page 2. One switched off: page 1 again. With `all`, the status doesn't matter:
  // page 2.
  expect(shown.mock.calls.map(([page]) => page)).toEqual([2, 1, 2]);
});
