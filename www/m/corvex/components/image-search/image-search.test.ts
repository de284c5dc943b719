/*
 * Checks the helpers that read a picture's data and name its file, and the folding of long groups
 * in a result. The view test works on the rendered element and counts the pages that lie in no
 * hidden block.
 */
import { expect, it } from 'vitest';
import { Model } from '@/lib/mvc';
import { fileNameOf, getAttributesFromQivMMData } from './multimedia-data';
import ImageResultView, { type ImageResult } from './result.view';

it('reads what the platform keeps with a picture', () => {
  const src = 'https://a.example/img/photo.jpg?x=1&y=2';
  // "alone" has no "=" and is dropped, the later `n` replaces 10, what follows its second "=" is
  // ignored, and "100%" stays because it cannot be decoded.
  expect(getAttributesFromQivMMData(`src=${encodeURIComponent(src)}&n=10&alone&n=11=12&bad=100%`)).toEqual({
    src,
    n: '11',
    bad: '100%',
  });
  expect(getAttributesFromQivMMData('')).toEqual({});
});

it.each([
  ['https://a.example/img/photo.jpg', 'photo.jpg'],
  ['https://a.example/?id=5', '?id=5'],
  ['https://a.example', '/'],
  ['/img/photo.jpg?x=/1', 'photo.jpg'],
  [undefined, ''],
])('names the file of %s', (address, name) => {
  expect(fileNameOf(address)).toBe(name);
});

it('shows two pages of a group, and the others on request', () => {
  const backlinks = Array.from({ length: 5 }, (_, page) => ({
    backlink: `https://a.example/${page}`,
    pathname: `/${page}`,
  }));
  const backlinksGroups = [{ fileName: '', nbBacklinks: 5, backlinks }];
  const model = new Model<ImageResult>({
    image_url: 'javascript:alert(1)',
    domain: 'a.example',
    isStock: false,
    backlinksGroups,
  });
  const { el } = new ImageResultView({ model }).render();
  document.body.replaceChildren(el);
  const shown = () =>
    [...el.querySelectorAll('.image-search__page')].filter((page) => !page.closest('[hidden]')).length;
  // Finds the button in view: first the opener, then the one inside the unfolded block.
  const press = () => el.querySelector<HTMLElement>('.js-more:not([hidden], [hidden] *)')!.click();
  // Two of the five pages show, and the script address has become an empty `src`.
  expect([shown(), el.querySelector('img')!.getAttribute('src')]).toEqual([2, '']);
  press();
  expect(shown()).toBe(5);
  press();
  expect(shown()).toBe(2);
});
