import { expect, it } from 'vitest';
import Form from '@/ui/form/form.view';
import './markup-area.editor';

it.each([
  ['<p>Tides &lt; winds</p><p>One<br>two</p>', 'Tides < winds\n\nOne\ntwo'],
  ['<p>See <a href="https://example.org">this</a></p>', '<p>See <a href="https://example.org">this</a></p>'],
  ['', ''],
])('a plain field loses nothing of %s', (body, shown) => {
  const form = new Form({ schema: { body: { type: 'MarkupArea' } }, data: { body } }).render();
  expect([form.el.querySelector('textarea')!.value, form.getValue('body')]).toEqual([shown, body]);
});
