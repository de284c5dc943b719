/*
 * Checks where `place` puts a menu, with and without cover and at the window's edges. Nothing is
 * laid out here, so `box` gives the elements fixed measures, and the real positioning library
 * computes with them.
 */
import { expect, it, vi } from 'vitest';
import { place } from './place';

/** Gives an element a box in a page that has no layout. */
function box(element: HTMLElement, left: number, top: number, width: number, height: number) {
  element.getBoundingClientRect = () => new DOMRect(left, top, width, height);
  for (const [name, value] of Object.entries({ Width: width, Height: height })) {
    // On the prototype these are getters without a setter, so they can't be assigned.
    // `configurable` lets the next case define those of the document again.
    Object.defineProperty(element, `offset${name}`, { value, configurable: true });
    Object.defineProperty(element, `client${name}`, { value, configurable: true });
  }
}

globalThis.DOMRect ??= class {
  readonly right: number;
  readonly bottom: number;
  constructor(
    readonly left: number,
    readonly top: number,
    readonly width: number,
    readonly height: number,
  ) {
    this.right = left + width;
    this.bottom = top + height;
  }
  get x() {
    return this.left;
  }
  get y() {
    return this.top;
  }
} as unknown as typeof DOMRect;

// A window of 1000 by 800, a reference of 80 by 30, a menu of 300 by 120.
it.each([
  ['covers', [100, 200], 'bottom-start', true, '100px 200px'],
  ['starts below', [100, 200], 'bottom-start', false, '100px 230px'],
  ['extends to the left', [600, 200], 'bottom-end', true, '380px 200px'],
  ['stays inside at the left', [100, 200], 'bottom-end', true, '10px 200px'],
  ['stays inside at the right', [900, 200], 'bottom-start', true, '690px 200px'],
  ['extends upwards', [100, 200], 'top-start', true, '100px 110px'],
  ['stays inside at the top', [100, 20], 'top-start', true, '100px 10px'],
  ['stays inside at the bottom', [100, 770], 'bottom-start', true, '100px 670px'],
  ['opens above where there is no room below', [100, 760], 'bottom-start', false, '100px 640px'],
] as const)('%s', async (_what, [left, top], placement, cover, expected) => {
  // With a margin of 10, the menu's left edge stays between 10 and 690 (1000 - 300 - 10), its top
  // between 10 and 670. An anchor at 760 leaves no room below, as 790 + 120 is too much, so the
  // menu stands above it at 760 - 120 = 640.
  const anchor = document.createElement('div');
  const menu = document.createElement('div');
  document.body.replaceChildren(anchor, menu);
  box(document.documentElement, 0, 0, 1000, 800);
  box(anchor, left, top, 80, 30);
  box(menu, 0, 0, 300, 120);
  const stop = place(menu, anchor, { placement, cover, distance: 0 });
  // The position is computed asynchronously, so it isn't there yet when `place` returns.
  await vi.waitFor(() => expect(`${menu.style.left} ${menu.style.top}`).toBe(expected));
  stop();
});
