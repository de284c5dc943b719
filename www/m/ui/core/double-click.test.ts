/*
 * Sends synthetic clicks to buttons and compares what their listeners heard with what may get
 * through after a change below the pointer. Both tests write to one list, so the first empties it.
 */
import { expect, it, vi } from 'vitest';
import { dropSecondClick } from './double-click';
import { holdFor } from './hold';

const heard: string[] = [];
function addButton(name: string): HTMLButtonElement {
  const button = document.body.appendChild(document.createElement('button'));
  button.addEventListener('click', ({ detail }) => void heard.push(`${name} ${detail}`));
  return button;
}
const press = (element: Element, detail: number, type = 'click') =>
  element.dispatchEvent(new MouseEvent(type, { detail, bubbles: true, cancelable: true }));

it('keeps the second click of a double click from what has just opened, and no other click', () => {
  // Below zero, so that the change noted at -1000 is long past once the real clock is back for the
  // next test.
  const now = vi.spyOn(performance, 'now').mockReturnValue(-1000);
  const button = addButton('button');
  press(button, 2);
  dropSecondClick();
  press(button, 2);
  expect(press(button, 2, 'mousedown'), 'it takes the focus').toBe(false);
  // Neither a first click nor one by the keyboard
  press(button, 1);
  press(button, 0);
  // At 500 ms after the change, beyond the limit of 400, a second click counts again.
  now.mockReturnValue(-500);
  press(button, 2);
  expect(heard.splice(0)).toEqual(['button 2', 'button 1', 'button 0', 'button 2']);
  now.mockRestore();
});

it('keeps it from the row that follows a deleted one, while a button that stays counts each click', async () => {
  const [first, next] = [addButton('first'), addButton('next')];
  press(first, 1);
  await holdFor(Promise.resolve(), [first]);
  press(first, 2);
  const deletion = Promise.resolve().then(() => first.remove());
  // The removal waits in a microtask, so this press still finds the button in the page.
  press(first, 1);
  await holdFor(deletion, [first]);
  press(next, 2);
  press(next, 1);
  expect(heard).toEqual(['first 1', 'first 2', 'first 1', 'next 1']);
});
