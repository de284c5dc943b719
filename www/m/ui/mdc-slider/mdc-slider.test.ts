/*
 * Checks how the slider reads its attributes, answers to keys and completes its markup. The helper
 * builds the element from a string and shows the slider in a region of a page that is in the
 * document, because the attributes are read only on attaching.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import MDCSlider from './mdc-slider.view';

afterEach(() => document.body.replaceChildren());

function show(markup: string, options = {}) {
  const el = document.createElement('main');
  const page = new View({ el, template: () => html`<p></p>` });
  document.body.replaceChildren(el);
  page.addRegion('place', 'p');
  const place = document.createElement('div');
  place.innerHTML = markup;
  const slider = new MDCSlider({ el: place.firstElementChild as HTMLElement, ...options });
  return page.render().showChildView('place', slider);
}

// A maximum counts only above the minimum: 0 falls back to 100 beside a minimum of 0, but stays
// beside -10. With steps of 0.1 from 1, the value 1.32 becomes 1.3. A bare aria-disabled disables.
it.each([
  ['', [0, 0, 100, 1, false]],
  ['aria-valuemax="0" aria-disabled="false"', [0, 0, 100, 1, false]],
  ['aria-valuemin="-10" aria-valuemax="0" aria-valuenow="-4"', [-4, -10, 0, 1, false]],
  [
    'aria-valuemin="1" aria-valuemax="2" data-step="0.1" aria-valuenow="1.32" aria-disabled',
    [1.3, 1, 2, 0.1, true],
  ],
])('with the attributes %s starts as they say', (attributes, state) => {
  const slider = show(`<div ${attributes}></div>`);
  expect([
    slider.getValue(),
    slider.getMin(),
    slider.getMax(),
    slider.getStep(),
    slider.isDisabled(),
  ]).toEqual(state);
});

it('moves by the keyboard, inside its bounds, and tells it', () => {
  const slider = show('<div aria-valuenow="98"></div>', { isDiscrete: true });
  const heard = vi.fn();
  slider.on('input', (value: number) => heard('input', value));
  slider.on('change', (value: number) => heard('change', value));
  const press = (key: string) => slider.el.dispatchEvent(new KeyboardEvent('keydown', { key }));
  press('PageUp');
  press('ArrowRight');
  press('Home');
  slider.setDisabled(true);
  press('End');
  // PageUp wants 108 and stops at 100, so ArrowRight changes nothing and tells nothing. End comes
  // after disabling and is ignored.
  expect(heard.mock.calls).toEqual([
    ['input', 100],
    ['change', 100],
    ['input', 0],
    ['change', 0],
  ]);
  expect(slider.el.querySelector('.mdc-slider__pin')!.textContent).toBe('0');
});

it('keeps the parts that its element has', () => {
  // The second render must not add the thumb again.
  const slider = show('<div><div class="mdc-slider__track-container"></div></div>').render();
  expect([...slider.el.children].map((part) => part.className)).toEqual([
    'mdc-slider__track-container',
    'mdc-slider__thumb-container',
  ]);
});
