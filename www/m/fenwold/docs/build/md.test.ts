/*
 * Compares the markup that the configured markdown renderer writes with the expected text, for
 * links, pictures, code and notes. The cases run through the whole set of plugins, so they also
 * show that these work together.
 */
import { expect, it } from 'vitest';
import md from './md';

it('writes what the site knows as its own elements', () => {
  // A bare address stays text because `linkify` is off, and only opening braces are escaped in
  // code, which is enough to keep "{{" from starting an expression.
  const cases: [markdown: string, markup: string][] = [
    ['[Start](/start)', '<p><doc-link to="/start">Start</doc-link></p>'],
    ['[Café](https://a.org/caf%C3%A9)', '<p><doc-link to="https://a.org/café">Café</doc-link></p>'],
    [
      '![A map](doc:maps/one.png)',
      '<p><img src="fenwold/docs/pages/maps/one.png" alt="A map" class="doc-img"></p>',
    ],
    ['![](/data.php)', '<p><img src="/data.php" alt="" class="doc-img"></p>'],
    ['https://a.org', '<p>https://a.org</p>'],
    ['<doc-tokens />', '<doc-tokens />'],
    ['```ts\nf({{ a }}<b>);\n```', '<doc-code lang="ts">f(&#123;&#123; a }}&lt;b&gt;);\n</doc-code>'],
  ];
  for (const [markdown, markup] of cases) expect(md.render(markdown).trim()).toBe(markup);
});

it('writes notes with their titles', () => {
  const note = (kind: string, title: string) =>
    `<div class="doc-note doc-note--${kind}"><p class="doc-note__title">${title}</p>\n<p>Text</p>\n</div>`;
  // A note without a title gets that of its kind, "WARNING" for danger too; a given one is
  // escaped.
  const cases = [
    ['tip', note('tip', 'TIP')],
    ['important', note('important', 'IMPORTANT')],
    ['danger', note('danger', 'WARNING')],
    ['warning WATCH <OUT>', note('warning', 'WATCH &lt;OUT&gt;')],
    ['v-pre', '<div v-pre>\n<p>Text</p>\n</div>'],
  ];
  for (const [line, markup] of cases) expect(md.render(`::: ${line}\nText\n:::`).trim()).toBe(markup);
});
