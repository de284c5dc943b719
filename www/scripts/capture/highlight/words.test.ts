/*
 * Checks that highlighting in a markup string and in live nodes gives the same result for single
 * terms, then covers for each way what the other cases leave out: words split by tags, and
 * undoing.
 */
import { expect, it } from 'vitest';
import { wrapTerm, wrapWords } from './in-markup';
import { wrapInPage } from './in-page';

const short = (markup: string) => markup.replaceAll('<span>', '[').replaceAll('</span>', ']');

/**
 * Each row holds a term, the markup and the expected result. "lection" stays unmarked in
 * "élection" because é counts as a letter, which a plain \b wouldn't see.
 */
const CASES = [
  ['ville', 'la Ville, les villes et Deauville, la ville', 'la [Ville], les villes et Deauville, la [ville]'],
  ['lection', 'une élection', 'une élection'],
  ['espa', 'españa', 'españa'],
  ['na', 'nana', 'nana'],
  ['Été', 'un été chaud', 'un [été] chaud'],
  ['C++', 'en C++ ou C', 'en [C++] ou C'],
  ['amp', 'a &amp; b', 'a &amp; b'],
  ['sun', '<a title="a sun">x</a><script>sun</script>sun', '<a title="a sun">x</a><script>sun</script>[sun]'],
  ['', 'any text', 'any text'],
];

it.each(CASES)('marks "%s" as a whole word in the text of %s', (term, markup, expected) => {
  expect(short(wrapTerm(markup, term, '<span>'))).toBe(expected);

  const page = Object.assign(document.createElement('div'), { innerHTML: markup });
  wrapInPage(page, [{ term }], () => document.createElement('span'));
  expect(short(page.innerHTML)).toBe(expected);
});

it('follows a term of several words across tags', () => {
  const mark = (markup: string, term = 'Nouvelle Aquitaine') => short(wrapWords(markup, term, '<span>'));
  // The space after "Nouvelle" is dropped from the first element and comes back inside the second
  // highlight.
  expect(mark('<i>Nouvelle </i><b>Aquitaine</b>')).toBe('<i>[Nouvelle]</i><b>[ Aquitaine]</b>');
  for (const markup of ['Nouvelle et Aquitaine', '<a title="Nouvelle Aquitaine">x</a>'])
    expect(mark(markup)).toBe(markup);
  expect(mark('Paris 2024', 'Paris 2024')).toBe('Paris 2024');
});

it('takes the longest term of a page, never across paragraphs, and gives the page back as it was', () => {
  const markup = '<p>New <b>York</b> and York, New</p><p>York</p>';
  const page = Object.assign(document.createElement('div'), { innerHTML: markup });
  const node = page.firstChild!.firstChild;
  // Filled for first pieces only, so "New York" is counted once although it gets two wrappers:
  // four spans, three entries.
  const found: string[] = [];
  const undo = wrapInPage(page, [{ term: 'York' }, { term: 'New York' }], ({ term }, isFirst) => {
    if (isFirst) found.push(term);
    return document.createElement('span');
  });
  expect(short(page.innerHTML)).toBe('<p>[New ]<b>[York]</b> and [York], New</p><p>[York]</p>');
  expect(found).toEqual(['New York', 'York', 'York']);

  undo();
  expect(page.innerHTML).toBe(markup);
  // Identity matters here, not just equal markup: the original text node must still be the one in
  // the page.
  expect(page.firstChild!.firstChild).toBe(node);
});
