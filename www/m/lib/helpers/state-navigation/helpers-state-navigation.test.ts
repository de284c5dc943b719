/*
 * Opens two views over the page under fake timers and follows the first through its states, to
 * show that closing one leaves the other in place. Time has to be moved on by hand for a slide to
 * end.
 */
import { expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import StateNavigationModule from './helpers-state-navigation.lib';

class PageView extends View {
  template() {
    return html`<p>Page</p>`;
  }
}

it('a pushed view slides in, and each one slides out by itself', () => {
  vi.useFakeTimers();
  const heard = vi.fn();
  const [first, second] = [new PageView(), new PageView()].map((view) => StateNavigationModule().open(view));
  first!.on('all', heard);
  expect(first!.state).toBe('opening');
  expect(first!.view.el.style.transform).toBe('translateX(100%)');
  vi.advanceTimersByTime(510);
  expect(first!.state).toBe('opened');

  first!.dismiss();
  vi.advanceTimersByTime(500);
  // Dismissing a closed view again changes nothing: "after:closed" is still heard once.
  first!.dismiss();
  expect(first!.state).toBe('closed');
  expect(
    heard.mock.calls.map(([event]) => event as string).filter((event) => event.startsWith('after')),
  ).toEqual(['after:opened', 'after:closed']);
  expect(first!.view.isDestroyed()).toBe(true);
  // Only the pane of the second view is left in the document.
  expect([...document.querySelectorAll('.cdk-overlay-pane')]).toEqual([
    second!.overlayRef.getOverlayElement(),
  ]);
  vi.useRealTimers();
});
