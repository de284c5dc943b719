/*
 * Turns typing in the help's search field into requests to the help store, and shows the answers
 * below. Typing restarts a pause, after which the trimmed text is sent. Answers may arrive in any
 * order, so both callbacks compare their query with the field before they touch the results.
 */
import type Helps from '@/corvex/collections/helps.coll';
import { cancelableDebounce, type Debounced } from '@/lib/helpers/helpers';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import HelpSearchResultsView from './help-search-results.view';

const DELAY = 250;

/** Finds help sections while the user types. */
export default class HelpSearch extends View {
  declare private search: Debounced<this, [], void>;

  preinitialize() {
    // `onSearch` reads the view through `this`, so the debounced function is called as a method of
    // the view.
    this.search = cancelableDebounce(this.onSearch, DELAY);
  }

  className() {
    return 'help-search';
  }

  regions() {
    return { results: '.help-search__results' };
  }

  events() {
    return { 'input input': () => this.search() };
  }

  template() {
    const label = t('main:help.search');
    return html`<div class="input-help-search">
        <i class="icon icon-search"></i>
        <input class="form-control" type="search" placeholder="${label}" aria-label="${label}" />
      </div>
      <div class="help-search__results"></div>`;
  }

  onBeforeDestroy() {
    this.search.cancel();
  }

  focus(): void {
    this.field().focus();
  }

  private onSearch(): void {
    const query = this.field().value.trim();
    const results = this.getRegion('results');
    // Blanks alone count as empty: the old results go and nothing is requested.
    if (!query) {
      results.empty();
      return;
    }
    // A later letter may have been answered first.
    const isLatest = () => query === this.field().value.trim();
    // If "prof" is answered after the user has gone on to "profile", the texts differ and the
    // answer is dropped. The same holds once the field has been cleared.
    const success = (collection: Helps) => {
      if (isLatest()) results.show(new HelpSearchResultsView({ collection, query }));
    };
    // Those of another query would answer the question that failed.
    const error = () => {
      if (isLatest()) results.empty();
    };
    mainChannel.request('store:help:getSearchResults', { query, context: this, success, error });
  }

  private field(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}
