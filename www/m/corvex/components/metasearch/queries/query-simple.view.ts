/*
 * Offers a text line whose content becomes a filter of type 'query' in the search store. The
 * button submits at any screen size, and so does Enter on a larger screen. On a mobile size Enter
 * only sends a message and leaves the text in place, where a request on the channel can still read
 * it.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { useMetaSearch } from '@/corvex/state-modules/meta-search/meta-search';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';
import { metasearchChannel } from '@/message-channels';

interface SimpleQuery {
  searchScope?: string;
  query: string;
}

/** One line for words to search for. @public */
export default class QuerySimpleView extends View<{ filters?: { query?: string | readonly string[] } }> {
  /**
   * An ordinary field would be initialised after the base constructor and could wipe what
   * initialize has stored by then.
   */
  declare private value: string;

  initialize() {
    // Takes a string, a list or nothing: ['solar', 'wind'] becomes 'solar,wind', and a missing
    // query becomes ''.
    this.value = [this.options.filters?.query ?? ''].flat().join(',');
    metasearchChannel.reply(Consts.MS_GET_CURRENT_QUERY_SIMPLE, () => this.getCurrentQuery());
  }

  className() {
    return 'query-simple';
  }

  events() {
    return { 'keydown input': 'onKeydown', 'click button': 'submitInput' };
  }

  template() {
    const label = t('harrowby:meta-search.quicksearch-placeholder');
    return html`<input type="search" class="form-control" value="${this.value}" aria-label="${label}" />
      <button type="button" class="query-simple__submit" title="${label}" aria-label="${label}">
        <i class="icon-search" aria-hidden="true"></i>
      </button>`;
  }

  getCurrentQuery(): SimpleQuery {
    // Reads the live input and not this.value, so text that was typed but not submitted counts.
    // The view must be rendered first.
    return { searchScope: undefined, query: this.input().value };
  }

  onKeydown(event: JQuery.KeyDownEvent) {
    if (event.key !== 'Enter') return;
    if (App.isMobileSize()) metasearchChannel.trigger(Consts.MS_TRIGGER_SEARCH_MOBILE);
    else this.submitInput();
  }

  submitInput(): void {
    // The text has to be kept before the input is emptied, because updateResults works from
    // this.value.
    this.value = this.input().value;
    this.updateResults();
    this.input().value = '';
  }

  updateResults(): void {
    const { value } = this;
    if (value) useMetaSearch().updateSearchParams({ addFilter: [{ type: 'query', value }] });
  }

  private input(): HTMLInputElement {
    return this.el.querySelector('input')!;
  }
}

declare module '@/message-channels' {
  interface MetasearchRequests {
    [Consts.MS_GET_CURRENT_QUERY_SIMPLE](): SimpleQuery;
  }
  interface MetasearchNotifications {
    /** Enter was pressed on a phone. */
    [Consts.MS_TRIGGER_SEARCH_MOBILE](): void;
  }
}
