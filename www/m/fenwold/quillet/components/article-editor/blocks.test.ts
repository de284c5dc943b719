/*
 * Checks how markup is split into blocks, and what is left of it after a cut.
 */
import { expect, test } from 'vitest';
import { splitIntoBlocks } from './blocks';

// Wrappers are opened and a list stays whole. Loose text keeps its inline elements, and the first
// line break after it; blank paragraphs and scripts give no block.
test.each([
  ['<p>One</p>\n<ul><li>Two</li></ul>', ['<p>One</p>', '<ul><li>Two</li></ul>']],
  [
    '<div><section><p>One</p>Two <b>words</b></section></div><img src="a.png">',
    ['<p>One</p>', 'Two <b>words</b>', '<img src="a.png">'],
  ],
  ['One &lt;b&gt;<br><br>Two<p> </p><script>run()</script>', ['One &lt;b&gt;<br>', 'Two']],
])('%s falls into its blocks', (markup, contents) => {
  expect(splitIntoBlocks(markup).blocks.map(({ content }) => content)).toEqual(contents);
});

test('what is not cut out stays as it was, also what the editor does not show', () => {
  const video = '<iframe src="https://video.example/1"></iframe>';
  const { blocks, remaining } = splitIntoBlocks(`<div class="story"><p>Advert</p><p>Text</p>${video}</div>`);
  // The cut comes first, since remaining() gives the markup as it is when called.
  blocks[0]!.remove();
  expect(remaining()).toBe(`<div class="story"><p>Text</p>${video}</div>`);
});
