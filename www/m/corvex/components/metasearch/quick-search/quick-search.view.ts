/*
 * Runs the search line: it takes the text, learns the scope from the menu and answers with a
 * drop-down of first results or with the search page. `instantRequest` is the fork. Everything and
 * the current topic go through `doRequest` to the drop-down, other scopes through `triggerSearch`
 * to the page, and at phone size the page opens in either case. The menu's events keep
 * `restriction` up to date, which is mixed into the filters of the drop-down. `opened` and
 * `scopeOpened` mirror the two pop-ups, so they must change together with the markup, in
 * `setResults` and `setScopeMenu`.
 */
import App from '@/app';
import { Consts } from '@/consts';
import { search } from '@/corvex/helpers/helpers-search';
import type { SearchParams } from '@/corvex/state-modules/meta-search/search-state';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { View } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { metasearchChannel, uiChannel, ventChannel } from '@/message-channels';
import { hashtagSuggestions } from '@/ui/core/hashtag-suggestions';
import type Suggestions from '@/ui/core/suggestions';
import { waitingBar } from '@/ui/progress-bar/waiting-bar';
import {
  getEntries,
  restrictionTo,
  type DropdownFilters,
  type SearchTypeEntry,
  type TopicRestriction,
} from './dropdown';
import { acceptsHashtags } from './hashtag-check';
import QuickSearchScopeContainer, { type SearchContext } from './quick-search-scope-container.view';
import QuickSearchScope from './quick-search-scope.view';
import { getTypeSearchAssocArray, isIndex } from './scopes';

interface QuickSearchOptions {
  /** The box of the home page. */
  onboard?: boolean;
  plainInputStyle?: boolean;
}

interface RequestOptions {
  /** The scope was chosen in the menu: while the box is empty, that searches nothing. */
  changeCategory?: unknown;
  idx?: string;
  query?: string | readonly string[];
}

const loadResults = lazy(() => import('./quick-search-results.view'));
const loadHistory = lazy(() => import('@/corvex/components/user-requests/history-popup'));

/**
 * The sign has to start the text or follow white space: "acme #solar" matches, "a#b" doesn't.
 */
const HASHTAG = /(^|\s)#/;

/** The words that the home page shows results for. They are kept with its place in the browser's history. */
const HOME_SEARCH = 'home search';

/** One line to search from anywhere: the first results of all kinds below it, or the search page. */
export default class QuickSearchView extends View<QuickSearchOptions> {
  declare opened: boolean;
  declare scopeOpened: boolean;
  declare hasSearched: boolean;
  /**
   * Empty when no topic restricts the first results. It is replaced as a whole, so nothing of an
   * earlier topic stays behind.
   */
  declare private restriction: TopicRestriction;
  declare private scopes?: QuickSearchScopeContainer;
  declare private suggestions?: Suggestions<string>;

  /**
   * The fields are only declared and get no value by that, so their start values are set here,
   * ahead of `initialize`.
   */
  preinitialize() {
    this.opened = false;
    this.scopeOpened = false;
    this.hasSearched = false;
    this.restriction = {};
  }

  initialize() {
    this.listenTo(ventChannel, Events.TOGGLE_SEARCH_HISTORY, this.showHistory);
    this.listenTo(ventChannel, Events.SEARCH_DROPDOWN_ALL_RESULTS_FETCHED, this.hideProgressBar);
    // On the home page a navigation may bring noted words back, whereas elsewhere it closes what
    // is open.
    this.listenTo(
      ventChannel,
      Events.STATES_UPDATE_AFTER_NAVIGATE,
      this.options.onboard ? this.restoreSearch : this.closePopups,
    );
    // At phone size a missing type falls back to that of the search page, then to the default
    // type. On larger screens a call without a type does nothing.
    this.listenTo(ventChannel, Events.STATES_NAVIGATE_SEARCH, (type?: string, options?: RequestOptions) => {
      if (App.isMobileSize()) this.updateFiltersMobile(type ?? this.getPageFilters().type, options);
      else if (type) this.triggerSearch(type, options);
    });
    this.listenTo(uiChannel, 'page:resized', () => {
      // The template sets `disabled` for the first drawing only, so a change of size has to adjust
      // it here.
      this.input().disabled = App.isMobileSize();
      if (App.isMobileSize()) this.closePopups();
    });
  }

  className() {
    return `meta-search ${this.options.plainInputStyle ? 'meta-search--plainInput' : ''}`;
  }

  attributes() {
    return { role: 'search' };
  }

  regions() {
    return { scope: '.js-scope-label', scopeMenu: '.js-scope-menu', results: '.js-results' };
  }

  events() {
    return {
      'mousedown .meta-search-input': 'onPressInput',
      'keydown .meta-search-input': 'searchKeypress',
      'input .meta-search-input': 'updateIsSearching',
      'focusout .meta-search-input': 'onInputFocusOut',
      'click .js-clear': 'onCrossIconClick',
      'click .js-search': () => this.instantRequest(),
      'click .js-scope': 'toggleScopeMenu',
      'click .js-history': () => ventChannel.trigger(Events.TOGGLE_SEARCH_HISTORY),
      'click .meta-search__field': 'onClickField',
      keydown: 'onKeydown',
    };
  }

  /**
   * The options of "contextButtonClick" become those of `instantRequest`, so the menu decides
   * whether an empty box may search.
   */
  childViewEvents() {
    return {
      selectContext: 'onChildSelectContext',
      triggerSearch: 'triggerSearch',
      contextButtonClick: 'instantRequest',
    };
  }

  template() {
    const button = (name: string, icon: string, text: string, hiding = '') =>
      html`<button
        type="button"
        class="meta-search__button js-${name} ${hiding}"
        title="${text}"
        aria-label="${text}"
      >
        <i class="icon-${icon}" aria-hidden="true"></i>
      </button>`;
    const placeholder = t('harrowby:meta-search.quicksearch-placeholder');
    return html`<div class="meta-search__box">
        ${button('history', 'history', t('harrowby:search-history.title'), 'phone-hide')}
        <span class="meta-search__field">
          <input
            class="meta-search-input"
            placeholder="${placeholder}"
            aria-label="${placeholder}"
            enterkeyhint="search"
            ${App.isMobileSize() && html`disabled`}
          />
          ${button('clear', 'cancel-1', t('harrowby:meta-search.clear'), 'hidden')}
        </span>
        <button type="button" class="meta-search__scope phone-hide js-scope" aria-expanded="false">
          <span class="js-scope-label"></span> <i class="icon-angle-down" aria-hidden="true"></i>
        </button>
        ${button('search', 'search', t('harrowby:navbar.search'), this.options.onboard ? 'phone-only' : '')}
      </div>
      <div class="meta-search__popup js-scope-menu" hidden></div>
      <div class="meta-search__popup meta-search__popup--results" hidden>
        ${waitingBar({ class: 'js-progress', label: t('harrowby:meta-search.fetching'), hidden: true })}
        <div class="js-results"></div>
      </div>`;
  }

  onRender() {
    this.renderScopeMenu();
  }

  onAttach() {
    const box = this.find('.meta-search__box');
    // The home page keeps this view when it is drawn anew, and attaches it again.
    this.suggestions ??= hashtagSuggestions(this.input(), () => this.updateIsSearching(), box);
  }

  onBeforeDestroy() {
    this.suggestions?.destroy();
  }

  getQuery(): string {
    // Before the first render there is no field, and the query counts as empty.
    return this.isRendered() ? this.input().value : '';
  }

  // Scope

  private renderScopeMenu(): void {
    // One map serves both views, so the label and the menu use the same names for the kinds.
    const searchType = getTypeSearchAssocArray();
    this.scopes = new QuickSearchScopeContainer({ searchType });
    this.showChildView('scope', new QuickSearchScope({ searchType }));
    this.showChildView('scopeMenu', this.scopes);
  }

  toggleScopeMenu(): void {
    // Read before `closePopups`, which marks the menu as closed: read afterwards, it would open
    // the menu on each click and never close it.
    const isOpen = !this.scopeOpened;
    this.closePopups();
    this.setScopeMenu(isOpen);
  }

  /** The first results are restricted to the topic that the scope names. */
  onChildSelectContext({ dashboard }: SearchContext): void {
    // Without a topic this gives {}, which lifts the restriction.
    this.restriction = restrictionTo(dashboard);
  }

  // Searching

  /** Searches what the scope covers. */
  instantRequest(options: RequestOptions = {}): void {
    if (App.isMobileSize()) {
      this.updateFiltersMobile();
      return;
    }
    // Comes before `triggerSearch`, because `buildSearchConfig` mixes the current filters of the
    // search page into the new ones.
    metasearchChannel.request(Consts.MS_CLEAR_CURRENT_SEARCH_FILTERS);
    const scope = this.scopes?.selectedContext ?? Consts.SEARCH_CONTEXT_ALL;
    if (scope === Consts.SEARCH_CONTEXT_ALL || scope === Consts.SEARCH_CONTEXT_CURRENT) {
      if (options.changeCategory && !this.getQuery()) return;
      this.setScopeMenu(false);
      this.hasSearched = true;
      void this.doRequest(this.getQuery(), scope).catch(console.error);
    } else if (isIndex(scope)) {
      // The menu knows an index by its key alone, while the search page takes the type and the
      // index apart: the scope "press" becomes the type of indexed documents with the idx "press".
      this.triggerSearch(Consts.TYPE_INDEXED_DOCUMENT, { idx: scope });
    } else {
      this.triggerSearch(scope);
    }
  }

  /** Shows the first results of each kind below the box. */
  async doRequest(query: string, queryContext: string | null = null): Promise<void> {
    if (this.options.onboard) noteLook(HOME_SEARCH, query);
    // The restriction is copied at this moment, so a scope that is picked later doesn't change a
    // search that is under way.
    const filters = { query, queryContext, ...this.restriction };
    this.showProgressBar();
    // Has to come before the next step, which gives up when the drop-down isn't marked as open.
    this.openSearchResults();
    await this.buildSearchResultsList(getEntries(), filters, Consts.META_SEARCH_DROPDOWN_LIMIT);
  }

  /** After a result of the home page, "Back" shows the words and the other results again. */
  private restoreSearch(): void {
    const query = readLook<string>(HOME_SEARCH);
    // Only undefined means that nothing was noted: an empty text was a search too, and is
    // repeated. A text that is already in the box is left alone.
    if (query === undefined || this.getQuery()) return;
    this.input().value = query;
    this.updateIsSearching();
    void this.doRequest(query, Consts.SEARCH_CONTEXT_ALL).catch(console.error);
  }

  /** Opens the search page for a kind of things. Without a text, a kind that was chosen only becomes the scope. */
  triggerSearch(
    type: string,
    options?: RequestOptions,
    period?: Pick<SearchParams, 'archiveConf' | 'periodOnce'>,
  ): void {
    // The scope of everything has no page of its own here, so for it this method only closes the
    // pop-ups.
    if (type !== Consts.SEARCH_CONTEXT_ALL) {
      const cfg = { ...this.buildSearchConfig(type, options), ...period };
      const query = cfg.filters?.query as readonly string[] | undefined;
      // The query may also come from the search page when the box is empty. Picking a kind there
      // searches at once, although nothing is written in the box.
      if (!options?.changeCategory || query) void this.search(type, cfg, query?.[0]).catch(console.warn);
      else this.changeScope(type, options);
    }
    // `closePopups` is for the user, who gives the results up: after "Back" from the search page they show again.
    this.setScopeMenu(false);
    this.closeSearchResults();
  }

  /**
   * The filters of the search page win over the options, apart from its type, which is taken out
   * first. For the index "press", the text "wind" and no such filters, the result has the type,
   * idx 'press' and query ['wind'].
   */
  buildSearchConfig(type?: string, options?: RequestOptions): SearchParams {
    if (!type && !options) return {};
    const { type: _type, ...pageFilters } = this.getPageFilters();
    const filters: Record<string, unknown> = { type, ...options, ...pageFilters };
    // The presence of the key counts, not its value. Without it the text of the box is taken, and
    // the query of the search page only when the box is empty.
    const query = options && 'query' in options ? options.query : this.getQuery() || pageFilters.query;
    // A single text and a list both end as a list: "wind" gives ['wind'], and ['acme ', '#solar']
    // stays as it is.
    if (query?.length) filters.query = [query].flat();
    return { filters };
  }

  private async search(type: string, cfg: SearchParams, query = ''): Promise<void> {
    // Only a search for capitalized documents is checked, and only when the box holds a hashtag;
    // other searches open the page without asking the server.
    if (type === Consts.TYPE_CAPITALIZED_DOCUMENT && HASHTAG.test(this.getQuery())) {
      // The filters are built anew around the two parts, while `cfg` still brings the period, if
      // one was given.
      const searchParts = (parts: readonly string[]) =>
        search({ ...cfg, ...this.buildSearchConfig(type, { query: parts }) });
      if (!(await acceptsHashtags(query, searchParts))) return;
    }
    search(cfg);
  }

  private changeScope(type: string, { idx }: RequestOptions): void {
    // Indexed documents are a scope by their index, so `idx` has to be given for that type. A key
    // that the menu has no label for leaves the label empty.
    const key = type === Consts.TYPE_INDEXED_DOCUMENT ? idx! : type;
    this.scopes?.setCurrentScope(this.scopes.scopeLabels.get(key) ?? '', key);
  }

  /**
   * Opens the search page directly, without the check of hashtags that `triggerSearch` makes for
   * documents.
   */
  private updateFiltersMobile(type: string = App.getMetasearchDefaultType(), options?: RequestOptions): void {
    search(this.buildSearchConfig(type, options));
  }

  private getPageFilters(): { type?: string; query?: readonly string[] } {
    return metasearchChannel.request(Consts.MS_GET_CURRENT_SEARCH_FILTERS) ?? {};
  }

  private async buildSearchResultsList(
    entries: readonly SearchTypeEntry[],
    filters: DropdownFilters,
    limit: number,
  ): Promise<void> {
    const QuickSearchResultsView = await loadResults();
    // While the module was loading, the user may have closed the drop-down or left the page, and
    // nothing may be shown then.
    if (this.isDestroyed() || !this.opened) return;
    // The groups and rows get this view as their box: through it they close the results or open
    // the search page.
    this.showChildView('results', new QuickSearchResultsView({ entries, filters, limit, metasearch: this }));
  }

  // What the user does

  searchKeypress(event: JQuery.KeyDownEvent): void {
    // A key is reported before the browser changes the text. Deleting the last character therefore
    // still finds a query, and the pop-ups close with the next press, in the empty box.
    if (event.key === 'Enter') this.instantRequest();
    else if (['Backspace', 'Delete'].includes(event.key) && !this.getQuery()) this.closePopups();
  }

  onKeydown({ key }: JQuery.KeyDownEvent): void {
    // While nothing is open, Escape changes neither the pop-ups nor the focus.
    if (key !== 'Escape' || !(this.opened || this.scopeOpened)) return;
    this.closePopups();
    this.input().focus();
  }

  /** Entering the box selects its text, as in a browser's address line. The tab key does so by itself. */
  onPressInput(event: JQuery.MouseDownEvent): void {
    if (document.activeElement === this.input()) return;
    // The browser would otherwise set the caret at the end of the press and undo the selection.
    // That also stops it from giving the focus, which is done by hand. In a field that already has
    // the focus the press stays with the browser, so a part of the text can be marked.
    event.preventDefault();
    this.input().focus();
    this.input().select();
  }

  /**
   * On a phone, a tap on the field opens the search page, which takes the text. Its cross still clears a text that was written
   * before the phone was turned.
   */
  onClickField({ target }: JQuery.ClickEvent): void {
    if (!App.isMobileSize() || (target as Element).closest('.js-clear')) return;
    const begin = () => {
      const field = document.querySelector<HTMLInputElement>('.query-advanced__input');
      field?.focus();
      // `SearchQueryAdvanced` brings back words that were typed there and not sent.
      field?.select();
    };
    // Registered before the request that leads to the navigation, so that its event can't be
    // missed. The timeout lets the other listeners finish first; if the page has no such field
    // even then, `begin` does nothing.
    ventChannel.once(Events.STATES_UPDATE_AFTER_NAVIGATE, () => setTimeout(begin));
    this.instantRequest();
  }

  onInputFocusOut({ relatedTarget }: JQuery.FocusOutEvent): void {
    // When the focus moves to the cross, the cross is left alone here; its own click handler
    // updates it.
    if (!(relatedTarget as Element | null)?.closest('.js-clear')) this.updateIsSearching();
  }

  onCrossIconClick(): void {
    this.input().value = '';
    // A value set by code fires no input event, so the cross has to be hidden by hand.
    this.updateIsSearching();
    this.closePopups();
    this.input().focus();
  }

  updateIsSearching(): void {
    this.find('.js-clear').classList.toggle('hidden', !this.getQuery());
  }

  // Pop-ups

  closePopups(): void {
    // Has to come first, because `closeSearchResults` resets `opened`. With the note gone,
    // `restoreSearch` finds nothing to bring back.
    if (this.opened && this.options.onboard) noteLook(HOME_SEARCH, undefined);
    this.setScopeMenu(false);
    this.closeSearchResults();
  }

  closeSearchResults(): void {
    // The noted words stay, unlike in `closePopups`, so a result that was opened on the home page
    // can be left with "Back".
    this.setResults(false);
    this.getRegion('results')?.empty();
  }

  openSearchResults(): void {
    this.setResults(true);
  }

  showProgressBar(): void {
    this.find('.js-progress').hidden = false;
  }

  hideProgressBar(): void {
    // The bar lies within the drop-down and vanishes along with it; it is switched off itself only
    // when all groups have settled.
    this.find('.js-progress').hidden = true;
  }

  private setScopeMenu(isOpen: boolean): void {
    this.scopeOpened = isOpen;
    this.find('.js-scope-menu').hidden = !isOpen;
    this.el.querySelector('.js-scope')?.setAttribute('aria-expanded', String(isOpen));
  }

  private setResults(isOpen: boolean): void {
    this.opened = isOpen;
    this.find('.meta-search__popup--results').hidden = !isOpen;
  }

  private async showHistory(): Promise<void> {
    // The event reaches each quick search that listens, so the box of the home page leaves the
    // history to another one.
    if (this.options.onboard) return;
    const showSearchHistory = await loadHistory();
    showSearchHistory();
  }

  /**
   * Looked up each time, as a new render replaces the element. It may be used only after the first
   * render; `getQuery` checks that for itself.
   */
  private input(): HTMLInputElement {
    return this.el.querySelector('.meta-search-input')!;
  }

  /**
   * The result is taken to exist, so a selector has to match something in this view's own
   * template, and the view has to be rendered.
   */
  private find(selector: string): HTMLElement {
    return this.el.querySelector(selector)!;
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** Shows what the user searched for before. */
    [Events.TOGGLE_SEARCH_HISTORY](): void;
    [Events.SEARCH_DROPDOWN_ALL_RESULTS_FETCHED](): void;
    /** Searches for things of a kind with the text of the quick search. */
    [Events.STATES_NAVIGATE_SEARCH](type?: string, options?: RequestOptions): void;
  }
}

declare module '@/message-channels' {
  interface MetasearchRequests {
    /** What the search page is restricted to; without the page there is no answer. */
    [Consts.MS_GET_CURRENT_SEARCH_FILTERS](): { type?: string; query?: readonly string[] } | undefined;
  }
}
