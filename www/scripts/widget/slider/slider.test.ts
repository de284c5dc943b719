/*
 * Drives the sliders with DOM events and direct calls, then checks their values and the calls
 * their callbacks receive. Each test starts from a fresh form, and the expected numbers rest on a
 * track 200 pixels long.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { DualSlider } from './dual-slider';
import { LIST_SLIDER, NUM_SLIDER } from './scale';
import { Slider } from './slider';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.innerHTML = '<form id="options"><div id="s"></div></form>';
});

/**
 * The event does not bubble, so the listener must sit on the thumb itself or capture from above.
 * With two thumbs, the first in the document gets it.
 */
const press = (key: string) =>
  document.querySelector('[role="slider"]')!.dispatchEvent(new KeyboardEvent('keydown', { key }));

it('moves by one tick for each key, and answers numbers or entries', () => {
  const action = vi.fn();
  const numbers = new Slider('s', action, { type: NUM_SLIDER, data: ['10', '50'] });
  expect(numbers.getValue()).toBe(10);
  // One tick is 20 of 200 pixels, a tenth of the range 10 to 50, so each arrow adds 4.
  for (const key of ['ArrowRight', 'ArrowRight', 'End']) press(key);
  expect(action.mock.calls).toEqual([[14], [18], [50]]);
  const list = new Slider('s', null, { type: LIST_SLIDER, data: ['a', 'b', 'c'], tick: 100 });
  press('ArrowRight');
  expect([list.getValue(), list.getValue(true)]).toEqual(['b', 1]);
});

it('keeps a range in bounds and in order, and moves the nearer thumb', () => {
  const slider = new DualSlider('s', '#options', null, { type: NUM_SLIDER, data: [0, 100] });
  const range = () => [slider.minModel, slider.maxModel];
  slider.setValueInModel(500, -5);
  expect(range()).toEqual([0, 100]);
  for (const pixels of [10, 100, 20]) slider.onClickSlider(pixels);
  expect([range(), slider.to!.value]).toEqual([[10, 50], '50']);
});

it('works with two entries, and acts once for each new range', () => {
  const action = vi.fn();
  const slider = new DualSlider('s', '#options', action, { type: LIST_SLIDER, data: ['May', 'June'] });
  press('ArrowRight');
  slider.action();
  slider.to!.value = '0';
  slider.to!.dispatchEvent(new Event('change'));
  // Three triggers give two calls: action() finds the range unchanged, and an upper value of 0
  // under a lower one of 1 comes back in order.
  expect(action.mock.calls).toEqual([
    [1, 1],
    [0, 1],
  ]);
});
