/*
 * Checks the two things of the tool bar that depend on time and on scrolling: the delayed show()
 * against close(), and the shrinking of a flexible bar.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import MDCToolbar from './mdc-toolbar.view';

class Bar extends MDCToolbar {
  template() {
    return html`<b>Title</b>`;
  }
}

/**
 * Sets the position first, because the bar reads window.scrollY inside its scroll listener.
 */
function scrollTo(y: number) {
  vi.stubGlobal('scrollY', y);
  window.dispatchEvent(new Event('scroll'));
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

it('a tool bar closed at once stays closed', () => {
  vi.useFakeTimers();
  const bar = new Bar().render();
  bar.close();
  bar.show();
  vi.runAllTimers();
  expect(bar.el.hidden).toBe(false);
  bar.show();
  bar.close();
  vi.runAllTimers();
  expect(bar.el.hidden).toBe(true);
  bar.destroy();
});

it('a flexible one shrinks with the page, and the content below keeps its place', () => {
  const bar = new Bar({ className: 'mdc-toolbar--fixed mdc-toolbar--flexible' }).render();
  const content = document.createElement('main');
  const ratios: number[] = [];
  bar.listen(bar.strings.CHANGE_EVENT, (event) =>
    ratios.push((event as CustomEvent<{ flexibleExpansionRatio: number }>).detail.flexibleExpansionRatio),
  );
  bar.setFixedAdjustElement(content);
  const start = content.style.marginTop;
  // With 96 pixels of room, 48 gives 1 - 48 / 96 = 0.5. Both 500 and 600 are held at 0, so the
  // second of them emits nothing, and 0 gives 1 again.
  for (const y of [48, 500, 600, 0]) scrollTo(y);
  expect(ratios).toEqual([0.5, 0, 1]);
  expect(content.style.marginTop).toBe(start);
  bar.destroy();
  scrollTo(48);
  expect([ratios.length, content.style.marginTop]).toEqual([3, '']);
});
