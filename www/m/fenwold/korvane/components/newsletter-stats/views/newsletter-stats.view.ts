/*
 * Puts a toggle above the classic list of newsletters that hides it and shows a filtered table of
 * statistics instead. A period goes out as an event on the vent channel, which this view hears
 * itself and answers with a request. What comes back is kept in `stats`; the part that passes the
 * filters is copied to `shown`, which the grid draws. Page, search, dates and sorting are noted in
 * the query around the view and read from there at the start.
 */
import NewsletterStats from '@/corvex/collections/newsletter-stats.coll';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
import { noteInPlace, readPlace } from '@/corvex/helpers/classic-place';
import type Newsletter from '@/corvex/models/newsletter.model';
import { Events } from '@/events';
import { dayjs } from '@/lib/dates';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';
import StatsGrid from './stats-grid.view';

/** In seconds since 1970. */
interface Period {
  from_date?: number;
  to_date?: number;
}

/** They name what is shown in the query of the page around it. */
const [PAGE, QUERY, START, END, HIDES_EMPTY] = ['show', 'q', 'from', 'to', 'sent'] as const;

/** Switches the classic list of newsletters with a table of how they are read. */
export default class NewsletterStatsView extends View {
  /**
   * All that was fetched for the period, before any filter.
   */
  declare private stats: NewsletterStats;
  /**
   * What passes the filters. Being apart from `stats`, it can grow again without a new request
   * when a filter is loosened.
   */
  declare private shown: Collection<Newsletter>;
  declare private searched: string;
  /** How the user has left it when he comes back by "back", "forward" or a reload. */
  declare private place: URLSearchParams;

  initialize() {
    // Comes first, since the search text below, the template and the first sorting take their
    // initial values from it.
    this.place = readPlace();
    this.stats = new NewsletterStats([], { withStats: true });
    this.shown = new Collection<Newsletter>();
    this.searched = this.place.get(QUERY) ?? '';
    // Whoever triggers this event makes the table load; `announcePeriod` is the way to it from
    // within.
    this.listenTo(ventChannel, Events.NEWSLETTER_STATS_UPDATE, this.fetch);
  }

  className() {
    return 'newsletter-stats';
  }

  regions() {
    return { toggle: '.js-newsletter-stats-toggle', nameFilter: '.js-name-filter', grid: '.js-grid' };
  }

  events() {
    return {
      'change [type="date"]': 'onPeriodChange',
      'click .js-retry': 'announcePeriod',
      'change #filter-hide-empty-stats': 'onHideEmptyChange',
      'click .table__sort': 'onSorted',
    };
  }

  template() {
    const date = (id: string, label: string, field: string) =>
      html`<label
        >${label}
        <input
          type="date"
          class="form-control"
          id="filter-date-picker-${id}"
          value="${this.place.get(field) ?? ''}"
      /></label>`;
    return html`<div class="js-newsletter-stats-toggle"></div>
      <div class="newsletter-stats__filters js-newsletter-stats-content" hidden>
        <div class="js-name-filter"></div>
        ${date('start', t('korvane:newsletter-stats.from'), START)}
        ${date('end', t('korvane:newsletter-stats.to'), END)}
        <label class="checkbox">
          <input
            type="checkbox"
            id="filter-hide-empty-stats"
            ${this.place.has(HIDES_EMPTY) && html`checked`}
          />${t('korvane:newsletter-stats.hide-empty')}
        </label>
      </div>
      <div class="classic-card js-newsletter-stats-content" hidden>
        <p class="classic-card__empty js-reversed" role="alert" hidden>${t('main:archive.reversed')}</p>
        <div class="js-result">
          <p class="classic-card__empty js-failure" role="alert" hidden>
            ${t('korvane:newsletter-stats.failed')}
            <button type="button" class="mdc-button js-retry">${t('main:my-baskets.retry')}</button>
          </p>
          <div class="js-grid"></div>
        </div>
      </div>`;
  }

  onRender() {
    const items = {
      admin: { label: t('korvane:newsletter-stats.admin') },
      stats: { label: t('korvane:newsletter-stats.stats') },
    };
    // Anything but 'stats' in the query counts as the list.
    const shown = this.place.get(PAGE) === 'stats' ? 'stats' : 'admin';
    const onStateChange = ({ newState }: { newState: object }) => {
      const [name] = Object.keys(newState);
      // The list is the default and is noted as null, not by its name.
      noteInPlace({ [PAGE]: name === 'stats' ? name : null }, true);
      this.showPage(name);
    };
    const search = (text: string) => {
      noteInPlace({ [QUERY]: text });
      this.searched = text;
      this.filter();
    };
    this.showChildView('toggle', new ToggleButtonGroup({ items, selectedItems: [shown], onStateChange }));
    this.showChildView('nameFilter', new GridSearchView({ wait: 150, searched: this.searched, search }));
  }

  onAttach() {
    // Waits for the attachment because `showPage` looks for the classic list from the ancestors of
    // this element, which it doesn't have before. The list needs no call, as the template starts
    // with the statistics hidden.
    if (this.place.get(PAGE) === 'stats') this.showPage('stats');
  }

  onPeriodChange() {
    const [start, end] = this.days();
    noteInPlace({ [START]: start, [END]: end });
    this.announcePeriod();
  }

  onHideEmptyChange() {
    noteInPlace({ [HIDES_EMPTY]: this.hidesEmpty() ? 1 : null });
    this.filter();
  }

  /** The table has been put in order by now. */
  onSorted({ currentTarget }: JQuery.ClickEvent<HTMLElement, unknown, HTMLElement, HTMLElement>) {
    const { ariaSort } = currentTarget.closest('th')!;
    // "descending" gives 'desc' and "ascending" gives 'asc'. Without an `aria-sort` the order is
    // empty, and then the column isn't noted either.
    const order = ariaSort && (ariaSort === 'descending' ? 'desc' : 'asc');
    noteInPlace({ sort: order && currentTarget.dataset.column, order });
  }

  /** Up to now, unless the user has chosen a day. */
  announcePeriod(): void {
    const [start, end] = this.days();
    // Date inputs give year, month and day with leading zeros, so comparing them as text compares
    // the days. From the 10th to the 9th is reversed; the same day twice is a valid period, and so
    // is one with an open end.
    const isReversed = Boolean(start && end) && start! > end!;
    this.$('[type="date"]').attr('aria-invalid', String(isReversed));
    this.$('.js-reversed').prop('hidden', !isReversed);
    this.$('.js-result').prop('hidden', isReversed);
    if (isReversed) return;
    // An empty start leaves `from_date` out altogether. A chosen end is moved to the last second
    // of its day, so that this day counts in full; otherwise the period ends at the present
    // moment.
    ventChannel.trigger(Events.NEWSLETTER_STATS_UPDATE, {
      ...(start && { from_date: dayjs(start).unix() }),
      to_date: (end ? dayjs(end).endOf('day') : dayjs()).unix(),
    });
  }

  filter(): void {
    const hidesEmpty = this.hidesEmpty();
    const searched = this.searched.toLowerCase();
    // An empty search matches every name. Only a missing rate counts as empty: a newsletter with a
    // rate of 0 stays in the table.
    this.shown.reset(
      this.stats.filter(
        ({ attributes: { name, openingRate } }) =>
          name.toLowerCase().includes(searched) && !(hidesEmpty && openingRate == null),
      ),
    );
  }

  private days(): string[] {
    // A date that isn't chosen is an empty string, which the callers treat as an open end.
    return ['start', 'end'].map((id) => String(this.$(`#filter-date-picker-${id}`).val()));
  }

  private hidesEmpty(): boolean {
    return this.$('#filter-hide-empty-stats').is(':checked');
  }

  private showPage(name?: string): void {
    const isStats = name === 'stats';
    this.$('.js-newsletter-stats-content').prop('hidden', !isStats);
    // Ids repeat from one context of the page to the next.
    const page = this.el.closest('[context_id]') ?? document;
    page.querySelector('#newsletter_list')?.toggleAttribute('hidden', isStats);
    // Every switch to the statistics announces the period again, so the figures are requested anew
    // and an open end moves up to now.
    if (isStats) this.announcePeriod();
  }

  /**
   * Loads a period into `stats` and refills `shown`. The grid is created with the first successful
   * answer; later ones find it in place and only change the collection it was given, so the
   * sorting from the query is applied just once.
   */
  private fetch(period: Period): void {
    const request = this.own(this.stats.fetch({ reset: true, data: period }), 'fetch');
    const settle = (hasFailed: boolean) => {
      this.$('.js-failure').prop('hidden', !hasFailed);
      this.$('.js-grid').prop('hidden', hasFailed).attr('aria-busy', 'false');
    };
    this.$('.js-grid').attr('aria-busy', 'true');
    // An aborted request is no failure: it leaves the message and the grid as they are.
    request.fail((_response, reason) => reason === 'abort' || settle(true));
    request.done(() => {
      settle(false);
      this.filter();
      if (this.getChildView('grid')) return;
      const label = t('korvane:newsletter-stats.stats');
      const grid = this.showChildView('grid', new StatsGrid({ collection: this.shown, label }));
      const [name, order] = [this.place.get('sort'), this.place.get('order')];
      // At first as the list beside it.
      grid.sortBy(name ?? 'name', order === 'desc' ? 'desc' : 'asc').catch(console.error);
    });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The statistics of newsletters are wanted for another period. */
    [Events.NEWSLETTER_STATS_UPDATE](period: Period): void;
  }
}
