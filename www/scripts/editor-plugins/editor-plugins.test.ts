/*
 * Checks the pure helpers behind the editor's picture dialog and its pasting, with no editor
 * opened. Picture styles are written and read back, while pasted text is compared with the exact
 * markup expected.
 */
import { expect, it } from 'vitest';
import { getAttrib, PLACING, updateStyle, type Placing } from './image-server/picture-style';
import { plainTextAsMarkup, withoutOfficeMarkup } from './text-cleaner/pasted';

const NOWHERE: Placing = { align: '', border: '', hspace: '', vspace: '' };

it.each<Partial<Placing>>([
  { align: 'left', hspace: '5' },
  { align: 'texttop', vspace: '12', border: '2' },
  {},
])('reads a placing back from the style that it gave: %o', (given) => {
  const placing = { ...NOWHERE, ...given };
  const picture = new Image();
  // The old float and margin must give way even in the empty case, while opacity, which places
  // nothing, must survive.
  picture.style.cssText = updateStyle('float: right; margin: 9px; opacity: 0.5', placing);
  expect(Object.fromEntries(PLACING.map((name) => [name, getAttrib(picture, name, true)]))).toEqual(placing);
  expect(picture.style.opacity).toBe('0.5');
});

// Without line breaks a newline becomes a space; with them one gives a br, two part paragraphs,
// and a last one adds nothing.
it.each([
  ['a <b>\nc', false, 'a &lt;b&gt; c'],
  ['a\r\nb', true, 'a<br>b'],
  ['a\n\nb\nc\n', true, '<p>a</p><p>b<br>c</p>'],
])('pastes %j as text', (text, linebreaks, markup) => {
  expect(plainTextAsMarkup(text, linebreaks)).toBe(markup);
});

it("keeps the structure of a word processor's text, and nothing of its look", () => {
  // Expected are the blank paragraph gone, weight 700 turned into strong, and the link without its
  // handler.
  const pasted = `<h2 class="MsoTitle" style="color:red"><span lang="FR">Title</span></h2><p class="MsoNormal">&nbsp;</p><p><font face="Arial"><b>Bold</b></font> <span style="font-weight:700">Heavy</span> <a href="https://example.org" onclick="steal()">link</a></p>`;
  expect(withoutOfficeMarkup(pasted)).toBe(
    '<h2>Title</h2><p><b>Bold</b> <strong>Heavy</strong> <a href="https://example.org">link</a></p>',
  );
});
