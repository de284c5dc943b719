/*
 * Shows one page of discussions with sorting, paging and a search field. Construction waits for
 * the element, builds the field once, and loads a page. Searching, paging and sorting change
 * `query`, `offset` or `mode` and go through `showFrom` to `updateContent`, which either finds an
 * error in the settings or sends a request. An answer passes through `format`, which draws the
 * page from the fields it has just set, and `display`, which puts an error in its place.
 */
import { fetchAnswer, type Answer } from '@classic/shell/io/ask';
import { stringifyRequest } from '@classic/shell/io/query';
import { htmlLabel, T } from '@classic/shell/labels';
import { createNode, showFragment } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { loadInto } from '@classic/shell/markup/waiting';
import { whenPresent } from '@classic/shell/nodes';
import { ownerOf, renewOwner } from '@classic/shell/owner';
import { cleanHtml, html } from '@/lib/html';
import type { Id } from '@/lib/mvc';
import { articleDoc } from './article';
import { commentDoc } from './comment';
import { DEFAULT_NB_MAX_COMMMENTS, type TalkPage, type TalkSearch } from './protocol';

export interface CommunityOptions extends Omit<TalkSearch, 'nbmaxcomments'> {
  /** The `mod` of its requests. */
  module: string;
  /** The id of its element. */
  anchor: string;
  id: Id;
  /** "0" when the user has chosen none. */
  mode?: string;
  relevanceRatebarImagesPrefix?: string;
  bouquet?: Id | false;
  sources?: Id | false;
  /** The section into which documents are captured. */
  rubrique?: Id | false;
  nbMaxResults?: Id;
  offset?: Id;
  nbresults?: Id;
  nbmaxcomments?: Id;
  /** The id of an element elsewhere that gets the search field. */
  search_anchor?: string | false;
  /** Conditions on metadata, which go with every request. */
  metaDataQuery?: string[];
}

/**
 * Leading digits count, so "30" gives 30. What is no number gives the fallback, and so does 0: a
 * page size of 0 becomes 5.
 */
const whole = (value: Id | undefined, otherwise: number) => Number.parseInt(String(value), 10) || otherwise;
/**
 * A quoted attribute value takes ids that `#id` would not, such as one that starts with a digit.
 */
const withId = (id: string) => `[id=${JSON.stringify(id)}]`;

/** One page of the discussions that were collected from some sources. The server's pages make it. */
export class communitySourcesViewer {
  static readonly DEFAULT_NB_MAX_COMMMENTS = DEFAULT_NB_MAX_COMMMENTS;

  readonly id: Id;
  readonly age_restrict?: Id;
  readonly hyp?: Id | boolean;
  readonly relevanceRatebarImagesPrefix: string;
  readonly nbresults: number;
  readonly nbmaxcomments: number;
  mode: string;
  query: string;
  offset: number;
  nbMaxResults: number;
  currentHits = 0;
  totalHits = 0;
  /** Markup that shows in the place of the list. */
  error = '';
  metaDataQuery: string[] | false = false;

  /**
   * Stays for the life of the viewer while its content is replaced page by page. The tabindex lets
   * scripts give it focus without making it a tab stop.
   */
  private readonly container = createNode(html`<div class="community_list" tabindex="-1"></div>`);
  private element?: HTMLElement;
  private searchField?: HTMLElement;

  constructor(private readonly options: CommunityOptions) {
    this.id = options.id;
    this.age_restrict = options.age_restrict;
    this.hyp = options.hyp;
    this.relevanceRatebarImagesPrefix = options.relevanceRatebarImagesPrefix ?? '';
    this.nbresults = whole(options.nbresults, 5);
    this.nbmaxcomments = whole(options.nbmaxcomments, DEFAULT_NB_MAX_COMMMENTS);
    this.mode = String(options.mode ?? 'artsSortByRecentComments');
    this.query = options.query ?? '';
    this.offset = whole(options.offset, 0);
    this.nbMaxResults = whole(options.nbMaxResults, 100);
    this.setMetaDataQuery();
    // The element may come later than the viewer, so what needs it is done in here.
    whenPresent(withId(options.anchor), (element) => {
      this.element = element;
      this.build();
      void this.updateContent();
    });
  }

  getBouquet = () => this.options.bouquet || false;
  getSources = () => this.options.sources || false;
  /**
   * The text "0" is truthy, so it is ruled out by itself.
   */
  isSetRubrique = () => Boolean(this.options.rubrique) && this.options.rubrique !== '0';

  /**
   * An empty list becomes false, which `getData` sends as no conditions.
   */
  setMetaDataQuery(conditions = this.options.metaDataQuery): void {
    this.metaDataQuery = conditions?.length ? conditions : false;
  }

  build(): void {
    this.buildContainer();
    const { search_anchor: anchor } = this.options;
    // Without a place of its own, the field goes into a footer below the list; otherwise it waits
    // for that place only as long as the viewer's element lasts.
    if (!anchor) return this.buildFooter().append(this.buildSearch());
    whenPresent(
      withId(anchor),
      (place) => showFragment(place, this.buildSearch()),
      ownerOf(this.element!).signal,
    );
  }

  buildContainer(): void {
    showFragment(this.element!, this.container);
  }

  buildFooter(): HTMLElement {
    return this.element!.appendChild(createNode(html`<div class="community_footer"></div>`));
  }

  buildSearch(): HTMLElement {
    // One field serves for good, so that a later call keeps what was typed.
    if (this.searchField) return this.searchField;
    const label = T('community_search_label');
    const field = createNode(
      html`<div class="search_res_search classic-search">
        <input
          type="text"
          class="form-control"
          id="community_search${this.id}"
          value="${this.query}"
          placeholder="${label}"
          aria-label="${label}"
        />
        <button type="button" class="mdc-button" id="community_search_valid${this.id}">
          ${htmlLabel('reader_search')}
        </button>
      </div>`,
    );
    field.querySelector('input')!.addEventListener('keydown', (event) => {
      // An Enter that ends the composing of a character must not search.
      if (event.key !== 'Enter' || event.isComposing) return;
      event.preventDefault();
      this.search();
    });
    field.querySelector('button')!.addEventListener('click', () => this.search());
    return (this.searchField = field);
  }

  search(): void {
    // Before the field is built, the query from the options stands.
    this.query = this.searchField?.querySelector('input')!.value ?? this.query;
    this.showFrom(0);
  }

  previous(): void {
    // From offset 3 with pages of 5 this goes to 0, not to -2.
    if (this.offset > 0) this.showFrom(Math.max(0, this.offset - this.nbresults));
  }

  next(): void {
    if (this.hasNext()) this.showFrom(this.offset + this.nbresults);
  }

  /**
   * The old error has to go first: `getData` sends no request while one is set, so a failed page
   * would block the next.
   */
  updateContent(): Promise<void> {
    this.error = '';
    this.getError();
    return this.getData();
  }

  getError(): void {
    if (this.mode === '0') this.error += `<p>${T('community_error_nomode')}</p>`;
    else if (!this.getBouquet() && !this.getSources())
      this.error += `<p>${T('community_error_nosource')}</p>`;
  }

  async getData(): Promise<void> {
    if (this.error) {
      renewOwner(this.container);
      return this.display();
    }
    const { mode, query, hyp, offset, nbresults, nbmaxcomments, age_restrict } = this;
    const { module, rubrique, bouquet, sources } = this.options;
    const fields = stringifyRequest({
      action: 'get_talk_message',
      mod: module,
      mode,
      query,
      hyp,
      offset,
      nbresults,
      nbmaxcomments,
      age_restrict,
      rubrique: rubrique || false,
      ...(bouquet && { bouquet }),
      ...(sources && { sources }),
      'metaDataQuery[]': this.metaDataQuery || [],
    });
    // The buttons that have led here are about to go.
    if (this.container.contains(document.activeElement)) this.container.focus({ preventScroll: true });
    await loadInto(this.container, async ({ signal }) => {
      // `display` runs after `format`, since the answer itself may have set the error.
      this.format(await fetchAnswer<TalkPage>(`ajax.php?${fields}`, '', { method: 'GET', signal }));
      this.display();
    });
  }

  /**
   * The counts are set before `buildNavButtons` reads them, and an error keeps that from drawing.
   */
  format({ YUIParam: page }: Pick<Answer<TalkPage>, 'YUIParam'>): void {
    const result = page.result ?? [];
    this.totalHits = whole(page.totalhits, 0);
    this.nbMaxResults = whole(page.nbMaxResults, this.nbMaxResults);
    // An answer without this field counts as failed too and gets the general text.
    this.error = page.error === '' ? '' : page.error || T('error_occurred');
    this.currentHits = result.length;
    const nothing = html`<p class="classic-card__empty">${htmlLabel('community_nothing')}</p>`;
    showFragment(this.container, result.length > 0 ? html`` : nothing);
    this.buildNavButtons();
    const area = this.container.appendChild(createNode(html`<div class="community_results"></div>`));
    for (const item of result) {
      // Masterid 0 opens a discussion. Any other entry is a comment with an empty anchor, which
      // hides its bookmark button.
      const { htmlDoc } =
        String(item.masterid) === '0' ? new articleDoc(item, this) : new commentDoc('', item);
      area.append(htmlDoc, createNode(html`<div class="comsrcreader_separator"></div>`));
    }
  }

  buildNavButtons(): void {
    if (this.error || !this.element?.isConnected) return;
    const { offset, currentHits, totalHits } = this;
    const modes = {
      artsSortByRecentComments: T('artsSortByRecentComments'),
      artsSortByNbComments: T('artsSortByNbComments'),
    };
    // Below the cap `nbMaxResults` the total stands as it is; from the cap on, another label
    // presents it.
    const total =
      totalHits < this.nbMaxResults
        ? htmlLabel('community_results_count_label', totalHits)
        : htmlLabel('community_first_results_count_label', totalHits);
    // Counted from 1: offset 5 with 5 entries reads "6 - 10", and an empty page shows no range.
    const block = createNode(
      html`<div class="community_navblock">
        <select id="readerSortSelect${this.id}" class="form-control" aria-label="${T('community_sort')}">
          ${Object.entries(modes).map(([mode, label]) => html`<option value="${mode}" ${mode === this.mode && html`selected`}>${label}</option>`)}
        </select>
        <div class="community_navblock__pages">
          <span class="search_res_count my_srcread_rescount"
            >${currentHits > 0 && html`${offset + 1} - ${offset + currentHits} ${total}`}</span
          >
        </div>
      </div>`,
    );
    const select = block.querySelector('select')!;
    // An offset has no meaning in another order, so this begins at the first page.
    select.addEventListener('change', () => {
      this.mode = select.value;
      this.showFrom(0);
    });
    const previous = createIconButton('icon-chevron-left', T('community_previous'), () => this.previous());
    const next = createIconButton('icon-chevron-right', T('community_next'), () => this.next());
    previous.disabled = offset === 0;
    next.disabled = !this.hasNext();
    block.lastElementChild!.prepend(previous, next);
    // Goes above whatever `format` has put into the container so far.
    this.container.prepend(block);
  }

  /** The list is in place by now, unless there is something to say instead. */
  display(): void {
    if (this.error)
      showFragment(this.container, html`<div class="error_io" role="alert">${cleanHtml(this.error)}</div>`);
  }

  /**
   * Ends at the total or the cap, whichever is less: with 250 hits, a cap of 100 and pages of 5,
   * offset 90 has a next page and offset 95 has none.
   */
  private hasNext(): boolean {
    return this.offset + this.nbresults < Math.min(this.totalHits, this.nbMaxResults);
  }

  private showFrom(offset: number): void {
    this.offset = offset;
    void this.updateContent();
  }
}
