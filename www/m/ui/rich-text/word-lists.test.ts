/*
 * Checks how paragraphs with typed marks become nested, numbered or separate lists, and which
 * paragraphs must come through unchanged.
 */
import { expect, it } from 'vitest';
import { restoreLists } from './word-lists';

const line = (mark: string, text: string, margin = 36) =>
  `<p class="MsoListParagraphCxSpMiddle" style="margin-left:${margin}.0pt;mso-list:l0 level1 lfo1"><![if !supportLists]><span><span style="mso-list:Ignore">${mark}<span>&nbsp;&nbsp; </span></span></span><![endif]>${text}</p>`;
/**
 * The parser turns `<![if …]>` and `<![endif]>` into comments, and the closing one lies behind the
 * removed mark, so it ends up in the item.
 */
const listsOf = (markup: string) => restoreLists(markup).replaceAll(/<!--.*?-->/g, '');

// A row without a second entry expects its markup back unchanged. In the first, margins of 36, 72
// and 36 open a list, nest one and return to the outer.
it.each([
  [
    line('·', 'a <b>b</b>') + line('o', 'in', 72) + line('·', 'c'),
    '<ul><li>a <b>b</b><ul><li>in</li></ul></li><li>c</li></ul>',
  ],
  [
    `${line('1.', 'a')}<p>Between</p>${line('2.', 'b')}${line('·', 'c')}`,
    '<ol><li>a</li></ol><p>Between</p><ol start="2"><li>b</li></ol><ul><li>c</li></ul>',
  ],
  [
    // As a browser pastes it by itself.
    '<p class="MsoListParagraph">1.<span style="font-size: 7pt;">&nbsp; </span><b>a</b></p>',
    '<ol><li><b>a</b></li></ol>',
  ],
  [line('·', 'a').replace('MsoListParagraphCxSpMiddle', 'MsoNormal'), '<ul><li>a</li></ul>'],
  ['<p class="MsoListParagraph"><span>«&nbsp;</span>Not a sign»</p>'],
  ['<p class="MsoListParagraph"><span>Not a sign</span> here</p>'],
])('makes lists of a word processor’s lines', (markup, expected = markup) => {
  expect(listsOf(markup)).toBe(expected);
});

it('leaves letters, to which the text may refer', () => {
  expect(listsOf(line('b)', 'x'))).toContain('b)');
});
