import NewsletterStats from '@/corvex/collections/newsletter-stats.coll';
import GridSearchView from '@/corvex/components/grid-generic/grid-search.view';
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

/** Switches the classic list of newsletters with a table of how they are read. */
export default class NewsletterStatsView extends View {
  declare private stats: NewsletterStats;
  declare private shown: Collection<Newsletter>;
  declare private searched: string;

  initialize() {
    this.stats = new NewsletterStats([], { withStats: true });
    this.shown = new Collection<Newsletter>();
    this.searched = '';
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
      'change [type="date"]': 'announcePeriod',
      'click .js-retry': 'announcePeriod',
      'change #filter-hide-empty-stats': 'filter',
    };
  }

  template() {
    const date = (id: string, label: string) =>
      html`<label>${label} <input type="date" class="form-control" id="filter-date-picker-${id}" /></label>`;
    return html`<div class="js-newsletter-stats-toggle"></div>
      <div class="newsletter-stats__filters js-newsletter-stats-content" hidden>
        <div class="js-name-filter"></div>
        ${date('start', t('korvane:newsletter-stats.from'))} ${date('end', t('korvane:newsletter-stats.to'))}
        <label class="checkbox">
          <input type="checkbox" id="filter-hide-empty-stats" />${t('korvane:newsletter-stats.hide-empty')}
        </label>
      </div>
      <div class="classic-card js-newsletter-stats-content" hidden>
        <p class="classic-card__empty js-failure" role="alert" hidden>
          ${t('korvane:newsletter-stats.failed')}
          <button type="button" class="mdc-button js-retry">${t('main:my-baskets.retry')}</button>
        </p>
        <div class="js-grid"></div>
      </div>`;
  }

  onRender() {
    const items = {
      admin: { label: t('korvane:newsletter-stats.admin') },
      stats: { label: t('korvane:newsletter-stats.stats') },
    };
    const onStateChange = ({ newState }: { newState: object }) => this.showPage(Object.keys(newState)[0]);
    const search = (text: string) => {
      this.searched = text.toLowerCase();
      this.filter();
    };
    this.showChildView('toggle', new ToggleButtonGroup({ items, selectedItems: ['admin'], onStateChange }));
    this.showChildView('nameFilter', new GridSearchView({ wait: 150, search }));
  }

  /** Up to now, unless the user has chosen a day. */
  announcePeriod(): void {
    const [start, end] = ['start', 'end'].map((id) => String(this.$(`#filter-date-picker-${id}`).val()));
    ventChannel.trigger(Events.NEWSLETTER_STATS_UPDATE, {
      ...(start && { from_date: dayjs(start).unix() }),
      to_date: (end ? dayjs(end).endOf('day') : dayjs()).unix(),
    });
  }

  filter(): void {
    const hidesEmpty = this.$('#filter-hide-empty-stats').is(':checked');
    this.shown.reset(
      this.stats.filter(
        ({ attributes: { name, openingRate } }) =>
          name.toLowerCase().includes(this.searched) && !(hidesEmpty && openingRate == null),
      ),
    );
  }

  private showPage(name?: string): void {
    const isStats = name === 'stats';
    this.$('.js-newsletter-stats-content').prop('hidden', !isStats);
    // Ids repeat from one context of the page to the next.
    const page = this.el.closest('[context_id]') ?? document;
    page.querySelector('#newsletter_list')?.toggleAttribute('hidden', isStats);
    if (isStats) this.announcePeriod();
  }

  private fetch(period: Period): void {
    const request = this.own(this.stats.fetch({ reset: true, data: period }), 'fetch');
    const settle = (hasFailed: boolean) => {
      this.$('.js-failure').prop('hidden', !hasFailed);
      this.$('.js-grid').prop('hidden', hasFailed).attr('aria-busy', 'false');
    };
    this.$('.js-grid').attr('aria-busy', 'true');
    request.fail((_response, reason) => reason === 'abort' || settle(true));
    request.done(() => {
      settle(false);
      this.filter();
      if (this.getChildView('grid')) return;
      const label = t('korvane:newsletter-stats.stats');
      const grid = this.showChildView('grid', new StatsGrid({ collection: this.shown, label }));
      // As the list beside it.
      grid.sortBy('name', 'asc').catch(console.error);
    });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The statistics of newsletters are wanted for another period. */
    [Events.NEWSLETTER_STATS_UPDATE](period: Period): void;
  }
}
