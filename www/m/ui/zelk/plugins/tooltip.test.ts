/*
 * Follows a tooltip from its creation until the pointer leaves its button.
 */
import { expect, it, vi } from 'vitest';
import tooltip from './tooltip';

it('a tooltip on demand shows its text as text, and leaves nothing behind', async () => {
  const target = document.createElement('button');
  document.body.replaceChildren(target);
  tooltip.create({ message: '<b>Paused</b>', target });
  await vi.waitFor(() => expect(document.querySelector('.q-tooltip')!.textContent).toBe('<b>Paused</b>'));
  target.dispatchEvent(new MouseEvent('pointerleave'));
  // Only the button may remain, so the element made for mounting must go too.
  await vi.waitFor(() => expect(document.body.innerHTML).toBe(target.outerHTML));
});
