import App from '@/app';
import { Consts } from '@/consts';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { formatTimestamp, type DateFormat } from '@/lib/helpers/helpers-templates';
import { many, one, RelationalModel, type Collection, type Id } from '@/lib/mvc';
import type CapitalizedDocument from './documents/capitalized-document.model';
import type Newsletter from './newsletter.model';
import User from './user.model';

export interface NewsletterHistoryAttributes {
  id: Id;
  /** When it was sent, in seconds. */
  timestamp: number;
  /** The same to be read: date and time, then each of them. */
  name: string;
  date: string;
  time: string;
  articles: Collection<CapitalizedDocument>;
  articlesCount: number;
  newsletter: Newsletter | null;
}

const written = (format: DateFormat) => ({
  transient: true,
  get: (sending: NewsletterHistory) => formatTimestamp(format, sending.get('timestamp')),
});

/** One sending of a newsletter. */
export default class NewsletterHistory extends RelationalModel<NewsletterHistoryAttributes> {
  static type = Consts.TYPE_NEWSLETTER_HISTORY;

  static relations() {
    return {
      articles: many('CapitalizedDocument'),
      newsletter: one('Newsletter', { reverse: 'history', json: 'id' }),
    };
  }

  static computed() {
    return {
      name: written('capitalizeTime'),
      date: written('capitalize'),
      time: written('timeNoSeconds'),
      timestamp: {
        transient: true,
        // The server's own date stays under its name.
        get: ({ attributes }: NewsletterHistory) => Number.parseInt(attributes.date, 10),
      },
    };
  }

  /** A sending whose newsletter isn't known can't be found, and the server says so. */
  path() {
    const newsletterId = this.get('newsletter')?.id ?? 0;
    return `/newsletters/${encodeURIComponent(newsletterId)}/histories/${encodeURIComponent(this.id ?? 0)}`;
  }

  canDelete(): boolean {
    const owners = this.get('newsletter')?.get('owners');
    const userId = User.current?.id;
    return (
      (userId !== undefined && owners?.get(userId) !== undefined) ||
      checkUserRight(Consts.MODULE_DIFF, Consts.RIGHT_ADMIN)
    );
  }
}

App.setModels({ NewsletterHistory });
