/*
 * Checks how search terms are collected and marked in the page, which language a document opens
 * in, and which word lies at a position. The marking tests write their own markup into
 * document.body and count the marks left there; the language test sets App.qivConfig, which is
 * emptied after each test.
 */
import { afterEach, describe, expect, it } from 'vitest';
import App from '@/app';
import { $ } from '@/lib/mvc';
import {
  getDefaultLangToDisplay,
  getTermsToHighlightFromFilters,
  getWordAt,
  highlightText,
} from './helpers-text';

afterEach(() => {
  App.qivConfig = {};
});

describe('the text helpers', () => {
  it('collect the words of a search, without empty ones', () => {
    const filters = {
      title: ['gamma'],
      hashtag: { a: 'delta' },
      query: ' alpha  beta ',
      summary: '',
      other: 'x',
    };
    // The order follows the helper's own list of filters, where query comes before title and
    // hashtag, not the order of the object. "other" is not in that list, so its text is left out.
    expect(getTermsToHighlightFromFilters(filters)).toEqual(['alpha', 'beta', 'gamma', 'delta']);
    expect(getTermsToHighlightFromFilters(undefined)).toBeUndefined();
  });

  it('mark terms in sets, elements and anchors only', () => {
    document.body.innerHTML = `<p id="a">Solar energy</p>
      <div id="b">energy <b class="highlight-anchor">wind energy</b></div>`;
    // "a." is taken literally; read as a pattern it would also mark the "ar" of "Solar". In #b the
    // first "energy" stays unmarked because it lies outside the anchor.
    highlightText(['energy', 'a.'], [$('#a'), document.querySelector('#b'), null]);
    const marks = [...document.querySelectorAll('.text-keywords-highlight')];
    expect(marks.map((mark) => mark.parentElement!.textContent)).toEqual(['Solar energy', 'wind energy']);
  });

  it('mark a term whichever apostrophe the text has', () => {
    document.body.innerHTML = `<p>Prix de l’énergie</p><p>l'énergie</p>`;
    highlightText(["l'énergie"], [document.body]);
    const marks = [...document.querySelectorAll('.text-keywords-highlight')];
    expect(marks.map((mark) => mark.textContent)).toEqual(['l’énergie', "l'énergie"]);
  });

  it.each([
    ['fr', 'fr'],
    ['de', 'en'],
    [undefined, 'en'],
  ])('open an English document with a French translation for readers of "%s" in "%s"', (preferred, shown) => {
    App.qivConfig = { documentsI18n: { preferredLanguage: preferred } };
    const fields: Record<string, unknown> = { lang: 'en', translations: { fr: {} } };
    expect(getDefaultLangToDisplay({ get: (name: string) => fields[name] })).toBe(shown);
  });

  // The text up to and including the position must end in a non-blank: at 8, "hello wor" leads
  // back to the start of "world", while at 5 it ends in a space and gives nothing. A position past
  // the end finds the last word.
  it.each([
    ['hello world', 8, 'world'],
    ['hello world', 5, ''],
    ['hello world', 20, 'world'],
    ['hello @jane', 10, '@jane'],
    ['one\u00A0two', 4, 'two'],
    ['', 0, ''],
  ])('find in "%s" at %i the word "%s"', (text, position, word) => {
    expect(getWordAt(text, position)).toBe(word);
  });
});
