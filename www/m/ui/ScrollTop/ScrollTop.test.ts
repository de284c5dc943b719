/*
 * Drives the button by setting a scroll position and sending the scroll event by hand, then reads
 * from the markup whether it is shown.
 */
import { expect, it, vi } from 'vitest';
import { $ } from '@/lib/mvc';
import ScrollTop from './ScrollTop.view';

it('shows its button on the way up, far from the top, and leads there', () => {
  document.body.innerHTML = '<main></main>';
  const list = document.querySelector('main')!;
  const service = new ScrollTop({ scrollableContainer: $(list) });
  const scroll = (position: number) => {
    list.scrollTop = position;
    list.dispatchEvent(new Event('scroll'));
    return list.querySelector('.scrollable_scrollTopButtonContainer--shown') !== null;
  };
  // The position starts at 0, so 900 is a way down. The second 800 is no move and changes nothing;
  // 500 already counts as near.
  expect([900, 800, 800, 850, 700, 500, 400].map(scroll)).toEqual([
    false,
    true,
    true,
    false,
    true,
    false,
    false,
  ]);

  vi.useFakeTimers();
  list.querySelector('button')!.click();
  vi.advanceTimersByTime(400);
  vi.useRealTimers();
  expect(list.scrollTop).toBe(0);
  service.destroy();
  expect([list.childElementCount, scroll(800), scroll(700)]).toEqual([0, false, false]);
});
