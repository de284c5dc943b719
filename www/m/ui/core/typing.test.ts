import { expect, it } from 'vitest';
import { isTyped } from './typing';

it.each([
  ['<input>', true],
  ['<input type="checkbox">', false],
  ['<select></select>', true],
  ['<div contenteditable="true"><b></b></div>', true],
  ['<button></button>', false],
])('a key pressed in %s is typed: %s', (markup, expected) => {
  document.body.innerHTML = markup;
  let answer: boolean | undefined;
  document.addEventListener('keydown', (event) => (answer = isTyped(event)), { once: true });
  const [last] = [...document.querySelectorAll('body *')].reverse();
  last!.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }));
  expect(answer).toBe(expected);
});
