/*
 * Checks the fallbacks and the size. Lower-case "btn" becomes rect, "spin" becomes wave,
 * square="false" still counts as set, and a width of 50% wins over a size of 80px, which then
 * gives only the height.
 */
import { expect, it } from 'vitest';
import { ZELKSkeleton } from './ZELKSkeleton';

it.each([
  ['type="btn" animation="none"', 'light --type-rect', ''],
  ['type="Btn" animation="spin" square="false"', 'light --type-Btn --anim-wave --square', ''],
  [
    'type="text" animation="fade" size="80px" width="50%"',
    'light --type-text --anim-fade',
    'width: 50%; height: 80px;',
  ],
])('with %s has its shape', (attributes, classes, style) => {
  document.body.innerHTML = `<div ${attributes}></div>`;
  const { el } = new ZELKSkeleton({ el: document.body.firstElementChild as HTMLElement });
  expect(el.className.replaceAll('zelk-skeleton', '').trim()).toBe(`--${classes}`);
  expect(el.style.cssText).toBe(style);
});
