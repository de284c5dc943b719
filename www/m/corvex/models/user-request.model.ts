import App from '@/app';
import { Consts } from '@/consts';
import { formatTimestamp, type DateFormat } from '@/lib/helpers/helpers-templates';
import { RelationalModel, type Actions, type Id, type RequestOptions } from '@/lib/mvc';

/** What a run of the search found. */
export interface SearchRun {
  /** A date that `Date` can read. */
  date: string;
  resultCount: number;
}

export interface UserRequestAttributes {
  id: Id;
  name: string;
  /** The values of each filter, in a list or joined by commas. */
  filters: Record<string, unknown>;
  newDocumentsCount: number;
  /** Whether it last showed only what was new. */
  newDocsMode?: boolean;
  /** Whether it is pinned, and whether new documents are sent, all in one mail or each in its own. */
  isFavorite: boolean;
  isAlert: boolean;
  isGroupedMail: boolean;
  /** `portal_route` is the query of the page that shows the search. */
  config?: { portal_route?: string };
  /** The runs, the latest last. */
  results?: Record<string, SearchRun>;
}

/** A search that the platform remembers for the user. */
export default class UserRequest extends RelationalModel<UserRequestAttributes> {
  static type = Consts.TYPE_USER_REQUEST;
  static path = '/search/requests';

  actions({ mode }: RequestOptions): Actions {
    const path = this.path();
    return {
      pin: `${path}/favorite`,
      unpin: `${path}/unfavorite`,
      alert: `${path}/alert`,
      unalert: `${path}/unalert`,
      sendByEmail: { path: `${path}/sendByEmail`, query: { mode: mode as string | undefined } },
      demoSendMail: `${path}/demoSendMail`,
      demoRemoveOldResults: `${path}/demoRemoveOldResults`,
    };
  }

  _hasPreviousResults(): boolean {
    return Object.keys(this.run(-2) ?? {}).length > 0;
  }

  _getQueryDate(): string | false {
    return this.written(-1);
  }

  _getQueryTime(): string | false {
    return this.written(-1, 'timeNoSeconds');
  }

  _getPreviousQueryDate(): string | false {
    return this.written(-2);
  }

  _getPreviousQueryTime(): string | false {
    return this.written(-2, 'timeNoSeconds');
  }

  _getPreviousQueryNbRes(): number | false {
    return this.run(-2)?.resultCount ?? false;
  }

  private run(index: -1 | -2): SearchRun | undefined {
    return Object.values(this.get('results') ?? {}).at(index);
  }

  private written(index: -1 | -2, format?: DateFormat): string | false {
    const run = this.run(index);
    return run ? formatTimestamp(format, Date.parse(run.date) / 1000) : false;
  }
}

App.setModels({ UserRequest });
