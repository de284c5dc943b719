/*
 * Builds ratings from markup and checks the state classes of their icons and the numbers they
 * report. In the marks, "a" is active, "e" is exselected, "h" is hovered and "-" is none of these.
 */
import { expect, it, vi } from 'vitest';
import { ZELKRating } from './ZELKRating';

function make(markup: string) {
  document.body.innerHTML = markup;
  return new ZELKRating({ el: document.body.firstElementChild as HTMLElement }).render();
}
/** One word for each icon: the first letters of its states. */
const marks = ({ el }: ZELKRating) =>
  [...el.children].map((icon) => (icon.className.match(/(?<=icon--)\w/g) ?? ['-']).join(''));

it.each([
  ['max="3" value="2"', 0, ['a', 'a', '-']],
  ['max="3" value="2"', 1, ['ah', 'e', '-']],
  ['max="3" value="1.5" icon-half="star-half-alt"', 0, ['a', 'a', '-']],
  ['max="3" value="1.5" icon-half="star-half-alt"', 1, ['ah', 'ae', '-']],
  ['max="3" value="1.5"', 0, ['a', '-', '-']],
])('with %s and the pointer on icon %i marks its icons', (attributes, mouse, expected) => {
  const rating = make(`<span ${attributes}></span>`);
  // Stands in for a pointer over that icon. With value 2 and the pointer on icon 1, the second
  // icon is no longer active but still marked as chosen before.
  rating.setProp('mouse-model', mouse);
  expect(marks(rating)).toEqual(expected);
});

it('tells what the user chose by mouse or keyboard, until it is disabled', () => {
  const rating = make('<span max="3"></span>');
  const chosen = vi.fn();
  rating.on('input', chosen);
  const press = (key: string) => rating.el.dispatchEvent(new KeyboardEvent('keydown', { key }));
  (rating.el.children[1] as HTMLElement).click();
  press('End');
  press('ArrowRight');
  rating.setProp('value', 1);
  rating.setProp('disable', true);
  press('End');
  (rating.el.children[1] as HTMLElement).click();
  // The click gives 2 and End gives 3. ArrowRight stays at 3 and is silent, as are setProp and all
  // input after disabling.
  expect(chosen.mock.calls).toEqual([[2], [3]]);
  expect(marks(rating)).toEqual(['a', '-', '-']);
});
