/*
 * Makes an icon from an existing element and listens to all of its events, before and after it is
 * disabled.
 */
import { expect, it, vi } from 'vitest';
import { ZELKIcon } from './ZELKIcon';

it('is pressed by mouse and keyboard until it is disabled, and still tells the rest', () => {
  document.body.innerHTML = '<i name="star" on-click="onVote"></i>';
  const el = document.body.firstElementChild as HTMLElement;
  const icon = new ZELKIcon({ el }).render();
  // The name has moved from the attribute into the class, and on-click has made the element
  // focusable.
  expect([el.className, el.hasAttribute('name'), el.tabIndex]).toEqual(['zelk-icon icon-star', false, 0]);
  const heard = vi.fn();
  icon.on('all', heard);
  const press = () => {
    heard.mockClear();
    // An i element has no key handling of its own, so Enter has to arrive as a click.
    el.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
    el.dispatchEvent(new MouseEvent('mouseover'));
    // Leaves out the DOM event and keeps the name and whether the icon came along as last
    // argument.
    return heard.mock.calls.map(([name, , view]) => [name, view === icon]);
  };
  expect(press()).toEqual([
    ['click', true],
    ['mouseover', true],
  ]);
  icon.setProp('disable', true);
  expect(press()).toEqual([['mouseover', true]]);
});
