/*
 * Loads newsletters with a narrower choice of criteria than the full list, from the same address
 * and without paging state of its own.
 */
import App from '@/app';
import Newsletter from '@/corvex/models/newsletter.model';
import { BARE, Collection, type Query } from '@/lib/mvc';
import type { NewslettersOptions } from './newsletters.coll';

/** The newsletters with how they are read. */
export default class NewsletterStats extends Collection<
  Newsletter,
  Pick<NewslettersOptions, 'filters' | 'short' | 'withStats'>
> {
  static model = Newsletter;
  static path = '/newsletters';

  query(): Query {
    const { filters, short, withStats } = this.options;
    // Asking for statistics also raises the page size to 1000; without them no size is sent.
    return {
      q: filters?.query || undefined,
      short: short ? BARE : undefined,
      with_stats: withStats || undefined,
      perPage: withStats ? 1000 : undefined,
    };
  }
}

App.setCollections({ NewsletterStats });
