/*
 * Runs a behavior on a single element outside the document and checks the classes and children it
 * leaves behind.
 */
import { expect, it } from 'vitest';
import { View } from '@/lib/mvc';
import LineBehavior from '@/ui/behaviors/line.behavior';
import MdFeebackMessage from './feedback-message.behavior';

/**
 * Only the first element of the markup is drawn, and it is returned after the behavior has changed
 * it.
 */
const draw = (markup: string, behavior: typeof MdFeebackMessage | typeof LineBehavior) => {
  const place = document.createElement('div');
  place.innerHTML = markup;
  const element = place.firstElementChild!;
  const view = new View({ el: element as HTMLElement, behaviors: [behavior] });
  view.bindUIElements();
  return element;
};

it('gives a success its icon once, unless the template brings one', () => {
  const message = draw('<p>Sent</p>', MdFeebackMessage);
  expect(message.className).toBe('mat-feedback-message mat-feedback-type-success');
  expect(message.querySelectorAll('.icon-check-1')).toHaveLength(1);
  const own = draw('<p feedback-type="success"><i md-feedback-message-icon></i>Sent</p>', MdFeebackMessage);
  expect(own.children).toHaveLength(1);
  expect(draw('<p feedback-type="error">Failed</p>', MdFeebackMessage).children).toHaveLength(0);
});

// The item starts with `mat-2-line`, so the row with one line also proves that a class which no
// longer fits is removed.
it.each([
  [1, ''],
  [2, 'mat-2-line'],
  [3, 'mat-3-line'],
  [4, 'mat-multi-line'],
  [5, 'mat-multi-line'],
])('tells the style sheet of %i lines', (lines, name) => {
  expect(draw(`<li class="mat-2-line">${'<p md-line></p>'.repeat(lines)}</li>`, LineBehavior).className).toBe(
    name,
  );
});
