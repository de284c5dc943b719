/*
 * Lays out one page of helpPages: the notations in sight and the advanced sections folded away
 * beneath a button. The whole page is rendered at once, so unfolding only changes attributes of
 * elements that are there already.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { helpPages } from './search-help-pages';

/** Explains the query language in the user's own language, or in English. */
export default class SearchHelpView extends View<{ lang?: string }> {
  className() {
    return 'search-help';
  }

  events() {
    return { 'click .show-advanced-help': 'toggleSearch' };
  }

  template() {
    // Two fallbacks: no language at all asks for 'en', and a language without a page, such as
    // 'de', finds undefined and gets the English page too.
    const page = helpPages[this.options.lang ?? 'en'] ?? helpPages.en;
    return html`<p><strong>${page.name}</strong></p>
      <h3>Description</h3>
      <p>${page.description}</p>
      <dl class="search-help__notations">
        ${page.notations.map(
          ([example, text]) =>
            html`<div>
              <dt><code>${example}</code></dt>
              <dd>${text}</dd>
            </div>`,
        )}
      </dl>
      <button type="button" class="show-advanced-help" aria-expanded="false">
        ${page.advancedTitle} <i class="icon-angle-down" aria-hidden="true"></i>
      </button>
      <div class="advanced-help" hidden>
        ${page.advanced.map(
          ([title, ...paragraphs]) =>
            html`<h4>${title}</h4>
              ${paragraphs.map((text) => html`<p>${text}</p>`)}`,
        )}
      </div>`;
  }

  /** Folds and unfolds the advanced part. */
  toggleSearch(): void {
    const part = this.el.querySelector<HTMLElement>('.advanced-help')!;
    // The hidden state is turned first and the button follows from it. The first click makes
    // hidden false, aria-expanded 'true' and the arrow point up. The template has to start with
    // all three in the folded state.
    part.hidden = !part.hidden;
    const button = this.el.querySelector('.show-advanced-help')!;
    button.ariaExpanded = String(!part.hidden);
    button.querySelector('i')!.className = part.hidden ? 'icon-angle-down' : 'icon-angle-up';
  }
}
