/*
 * Runs markup through cleanHtml and compares what is left: the table checks styles and classes as
 * text, while the last test puts the result into the document and reads the elements there.
 */
import { expect, it } from 'vitest';
import { cleanHtml } from './html';

// A row with one entry must come back unchanged. `100vh` goes because `MOST` has no `vh`, which
// makes its limit 0.
it.each([
  ['<a style="position:fixed;inset:0;z-index:99999;color:red">x</a>', '<a style="color: red;">x</a>'],
  ['<p style="margin-top:-900px;transform:scale(90);box-shadow:0 0 0 200vw red">x</p>', '<p>x</p>'],
  ['<a style="padding:100vh;font-size:900px;line-height:0;height:0">x</a>', '<a>x</a>'],
  ['<a style="padding-top:calc(70px * 70)">x</a>', '<a>x</a>'],
  ['<a class="fixed-full dialog-overlay text-center">x</a>', '<a class="text-center">x</a>'],
  ['<dialog open>x</dialog><p popover>y</p>', 'x<p>y</p>'],
  ['<p style="width:9000px">x</p>', '<p style="width: 9000px; max-width: 100%;">x</p>'],
  ['<p style="text-align: center; margin-left: 40px;">x</p>'],
  ['<span style="font-weight: 700;">x</span>'],
  ['<b style="font-weight: 700">x</b><i style="font-weight: 400">y</i>', '<b>x</b><i>y</i>'],
])('keeps %s in its box', (markup, expected = markup) => {
  expect(cleanHtml(markup).text).toBe(expected);
});

it('keeps the players of other sites in a sandbox, and no other frame', () => {
  document.body.innerHTML = cleanHtml(`
    <iframe src="//video.example/1" srcdoc="<b>x</b>" sandbox="allow-top-navigation" onload="run()"></iframe>
    <iframe src="http://old.example/2"></iframe>
    <iframe src="javascript:run()"></iframe><iframe src="/sign-out"></iframe>`).text;
  // The `javascript:` and `/sign-out` frames leave nothing behind, so `others` must be empty.
  const [player, link, ...others] = document.body.children;
  expect(player!.getAttributeNames()).not.toContain('srcdoc');
  // The frame has no title, so its host name stands in; `onload` is null because a new element
  // replaces the given one.
  expect(['src', 'sandbox', 'title', 'onload'].map((name) => player!.getAttribute(name))).toEqual([
    'https://video.example/1',
    'allow-scripts allow-same-origin allow-presentation',
    'video.example',
    null,
  ]);
  expect([link!.tagName, link!.getAttribute('href'), others]).toEqual(['A', 'http://old.example/2', []]);
});
