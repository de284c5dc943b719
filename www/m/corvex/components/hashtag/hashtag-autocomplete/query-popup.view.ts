/*
 * Puts a query input and a row of term buttons at the head of the popup. A button carries no more
 * than its index in the list of terms; a press looks up the term with its blanks and leaves the
 * insertion to the input view, which knows the cursor.
 */
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import HashtagAutocompletePopup from './hashtag-autocomplete-popup.view';
import HashtagAdvancedTextarea from './query-input.view';

/** What the buttons insert, and whether a blank stands before and after. */
const TERMS: [term: string, leftSpace: boolean, rightSpace: boolean][] = [
  ['#', true, false],
  ['AND', true, true],
  ['OR', true, true],
  ['NOT', true, true],
  ['(', true, false],
  [')', false, true],
];

/** Writes a query, with the hashtags to choose from below. */
export default class QueryPopupView extends HashtagAutocompletePopup {
  regions() {
    return { ...super.regions(), query: { el: '.js-query', replaceElement: true } };
  }

  events() {
    return { ...super.events(), 'click .js-term': 'onClickTerm' };
  }

  onRender() {
    // The input is in place before the base class does its own part of the rendering.
    this.showChildView('query', new HashtagAdvancedTextarea({ controller: this.options.controller }));
    super.onRender();
  }

  onClickTerm({ currentTarget }: JQuery.ClickEvent<Element, unknown, HTMLElement, HTMLElement>) {
    // The index comes back as a string: "3" finds NOT, with a blank on both sides. Reordering the
    // list is harmless, since the buttons are made from it.
    const term = TERMS[Number(currentTarget.dataset.term)]!;
    (this.getChildView('query') as HashtagAdvancedTextarea).addTerm(...term);
  }

  protected head() {
    const buttons = TERMS.map(
      ([term], index) =>
        html`<button type="button" class="btn btn-raised btn-xs js-term" data-term="${index}">
          ${term}
        </button>`,
    );
    return html`<div class="js-query"></div>
      <div class="hashtag-popup__terms">
        <span>${t('main:hashtags.hashtag-autocomplete.text.input-help-title')}</span>
        ${buttons}
      </div>`;
  }
}
