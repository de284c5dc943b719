/*
 * Loads newsletters page by page, filtered by text, dashboard or subscription. The remaining
 * options choose what each answer holds beside the newsletters and which of them are left out.
 */
import App from '@/app';
import Newsletter from '@/corvex/models/newsletter.model';
import { BARE, PageableCollection, type Id, type Query } from '@/lib/mvc';

export interface NewslettersOptions {
  filters: { query?: string; dashboard?: Id; onlysubscribe?: boolean };
  short: boolean;
  /** Leaves out those that are sent by hand. */
  excludeBaskets: boolean;
  /** Adds how many readers opened them. */
  withStats: boolean;
  perPage: number;
  with_dashboards: boolean;
  with_published_dashboards: boolean;
  sort_user_subscriptions: boolean;
}

export default class Newsletters extends PageableCollection<Newsletter, NewslettersOptions> {
  static model = Newsletter;
  static path = '/newsletters';
  static sizeOfAll = 5000;

  query(): Query {
    const { filters = {}, ...options } = this.options;
    // A given perPage wins over the 1000 that statistics bring: 50 with statistics sends 50,
    // statistics alone send 1000, and neither sends nothing. An empty text and a false withStats
    // are dropped, whereas a false excludeBaskets or onlysubscribe is passed on.
    return {
      q: filters.query || undefined,
      'dashboard-ids': filters.dashboard,
      onlysubscribe: filters.onlysubscribe,
      short: options.short ? BARE : undefined,
      exclude_baskets: options.excludeBaskets,
      with_stats: options.withStats || undefined,
      perPage: options.perPage ?? (options.withStats ? 1000 : undefined),
      with_dashboards: options.with_dashboards,
      with_published_dashboards: options.with_published_dashboards,
      sort_user_subscriptions: options.sort_user_subscriptions,
    };
  }
}

App.setCollections({ Newsletters });
