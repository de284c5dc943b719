import { expect, it, vi } from 'vitest';
import { returnFocusTo } from './returning-focus';
import Suggestions from './suggestions';

it('ends its list when the focus goes elsewhere, and opens none when a refusal leads back to its field', async () => {
  document.body.innerHTML = '<input><button></button>';
  const [input, button] = [document.querySelector('input')!, document.querySelector('button')!];
  const list = new Suggestions(input, {
    search: async () => ['Solar power'],
    labelOf: String,
    pick() {},
    opensOnFocus: true,
  });
  const isOpen = () => input.ariaExpanded === 'true';
  input.focus();
  await vi.waitUntil(isOpen);
  input.blur();
  expect(isOpen()).toBe(true);
  input.focus();
  button.focus();
  expect(isOpen()).toBe(false);
  vi.useFakeTimers();
  returnFocusTo(input);
  await vi.runAllTimersAsync();
  expect([document.activeElement, isOpen()]).toEqual([input, false]);
  // A dialog that opens late takes the focus for a moment.
  input.dispatchEvent(new Event('input'));
  button.focus();
  input.focus();
  await vi.runAllTimersAsync();
  expect(isOpen()).toBe(true);
  vi.useRealTimers();
  list.destroy();
});
