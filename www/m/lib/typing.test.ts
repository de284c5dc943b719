/*
 * Sends made-up key events through a page and checks which of them count as typing and which reach
 * the listeners of the document. Importing `./typing` also registers its capturing listeners on
 * the window, which run before those of the document.
 */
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
  // The last element in document order is the innermost: for the editable `div` it is the `b`, so
  // the field has to be found among its ancestors.
  const [last] = [...document.querySelectorAll('body *')].reverse();
  last!.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }));
  expect(answer).toBe(expected);
});

it('keys that choose a letter while it is put together are no commands', () => {
  document.body.innerHTML = '<input>';
  const commands: string[] = [];
  for (const type of ['keydown', 'keyup'] as const)
    document.addEventListener(type, ({ key }) => commands.push(`${type} ${key}`));
  const press = (key: string, keyCode: number) => {
    const options = { key, bubbles: true };
    const input = document.querySelector('input')!;
    input.dispatchEvent(new KeyboardEvent('keydown', { ...options, keyCode }));
    // The `keyup` carries no 229, so it can be held back only because the `keydown` before it was
    // remembered.
    input.dispatchEvent(new KeyboardEvent('keyup', options));
  };
  press('Enter', 229);
  press('Escape', 229);
  press('Enter', 13);
  expect(commands).toEqual(['keydown Enter', 'keyup Enter']);
});
