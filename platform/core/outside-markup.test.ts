/*
 * Runs captured markup through boxed() and compares the exact text that comes out.
 */
import { expect, it } from 'vitest';
import { boxed } from './outside-markup';

// Removing the inner script pair in the fifth row forms a new opening tag, which the tag pass
// drops.
it.each([
  ['<p>One <b>two</b> &amp; <a href="https://a.example/?x=1">three</a></p>', undefined],
  ['a</section></div><script>run()</script><img src=x onerror="run()">', 'a<img src="x">'],
  ['<div><table><tr><td>open', '<p><table><tr><td>open</td></tr></table></p>'],
  ['<a href="javascript:run()" title=\'a"b\'>x', '<a title="a&quot;b">x</a>'],
  ['1 < 2 <scr<script></script>ipt>run()<!-- ', '1 &lt; 2 run()&lt;!-- '],
  ['<textarea><iframe src="https://v.example"><b>x', '<iframe src="https://v.example">x</iframe>'],
])('keeps %s in its box', (given, expected = given) => {
  // Where a row gives no second text, the markup must come out unchanged.
  expect(boxed(given).text).toBe(expected);
});
