/*
 * Checks that markup survives a plain field unchanged, and that `markupField` chooses the plain
 * field on a phone only where a text can show everything.
 */
import { expect, it, vi } from 'vitest';
import App from '@/app';
import Form from '@/ui/form/form.view';
import { markupField } from './markup-area.editor';

it.each([
  ['<p>Tides &lt; winds</p><p>One<br>two</p>', 'Tides < winds\n\nOne\ntwo'],
  ['<p>See <a href="https://example.org">this</a></p>', '<p>See <a href="https://example.org">this</a></p>'],
  ['', ''],
])('a plain field loses nothing of %s', (body, shown) => {
  // Comparing the shown text and the value read back covers both directions, `accept` and
  // `getValue`.
  const form = new Form({ schema: { body: { type: 'MarkupArea' } }, data: { body } }).render();
  expect([form.el.querySelector('textarea')!.value, form.getValue('body')]).toEqual([shown, body]);
});

it('nobody is shown markup on a phone: the editor takes what a plain field can’t show', () => {
  // With the size fixed to mobile, the markup alone decides; null counts as an empty text.
  vi.spyOn(App, 'isMobileSize').mockReturnValue(true);
  const types = ['<p>One<br>two</p>', '<p>See <a href="https://example.org">this</a></p>', null];
  expect(types.map((markup) => markupField({}, markup).type)).toEqual([
    'MarkupArea',
    'RichText',
    'MarkupArea',
  ]);
});
