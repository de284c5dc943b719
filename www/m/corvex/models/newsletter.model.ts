import App from '@/app';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import {
  many,
  one,
  onlySet,
  RelationalModel,
  type Actions,
  type Collection,
  type Id,
  type Query,
} from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import type Basket from './basket.model';
import { commandsOf } from './commands';
import type Dashboard from './dashboard.model';
import type NewsletterHistory from './newsletter-history.model';
import type User from './user.model';

const loadCommands = lazy(() => import('@/corvex/commands/newsletter-commands'));
const run = commandsOf(loadCommands);

/** What the editors want done after a save. */
export interface SendingOptions {
  mustSendmail?: boolean;
  /** Sends to the user himself, to look at. */
  testMode?: boolean;
  sendInstantMail?: boolean;
  docList?: readonly Id[];
  /** Sends what its basket holds, though it has a schedule, which goes on as it was. */
  besideSchedule?: boolean;
}

export interface NewsletterAttributes {
  id: Id;
  name: string;
  isActivated: boolean;
  sendMode?: string;
  /** How often it goes out; 100 when it is sent by hand, from its basket. `NEWSLETTER_SCHEDULE_` names more. */
  frequency: number | string;
  /** For daily and rarer ones; Sunday is 0. */
  frequencyHour: number;
  frequencyDay: number;
  /** In seconds; test sendings don't count. */
  lastSend: number;
  latestHistorySent?: number;
  /** Which documents it takes by itself. */
  query: string;
  hashtagsQuery: string;
  docType: string;
  status: string;
  rubriques: Collection;
  /** The documents that somebody chose. */
  basket: Basket | null;
  /** How it looks, and who it seems to come from. */
  presentation: Record<string, unknown>;
  /** The receivers who have no account; the texts name contacts, groups or addresses. */
  programmation?: { dest_ext?: readonly string[] };
  /** The page on which readers subscribe. */
  subscribePermalink?: string;
  /** Whether the signed-in user gets it. */
  isSubscribed: boolean;
  /** Of a topic's newsletters: whether the user gets it with the topic. */
  isFollowed?: boolean;
  subscribersList?: readonly { name: string; email: string }[];
  subscribersCount: number;
  owners: Collection<User>;
  dashboards: Collection<Dashboard>;
  history: Collection<NewsletterHistory>;
  /** In per cent, with statistics only. */
  openingRate?: number;
  customOptions?: SendingOptions;
}

/** What an answer holds beside the newsletter itself. */
export interface NewsletterOptions {
  withBasket: boolean;
  withTemplateModel: boolean;
  withArticles: boolean;
  withRubriques: boolean;
  withOwners: boolean;
  withHistory: boolean;
  withSubscribersCount: boolean;
  withSubscribersList: boolean;
  limit: number;
  /** Asks how it would look, and saves nothing. */
  withPreview: boolean;
  sendmailOptions: { testMode?: boolean; justRefresh?: boolean };
}

/** Documents that go to readers by e-mail. */
export default class Newsletter extends RelationalModel<NewsletterAttributes, NewsletterOptions> {
  static type = Consts.TYPE_NEWSLETTER;
  static path = '/newsletters';

  static relations() {
    return {
      history: many('NewsletterHistory', { reverse: 'newsletter', json: false }),
      dashboards: many('Dashboard'),
      owners: many('User', { json: 'id' }),
      rubriques: many('Rubrique', { json: 'id' }),
      basket: one('Basket', { reverse: 'newsletter', json: false }),
    };
  }

  static computed() {
    return {
      subscribersCount: {
        transient: true,
        get: (newsletter: Newsletter, stored?: number) =>
          newsletter.get('subscribersList')?.length ?? stored ?? 0,
      },
    };
  }

  defaults() {
    return { ...super.defaults(), presentation: {} };
  }

  path() {
    return this.options.withPreview ? `${super.path()}/preview` : super.path();
  }

  query(): Query {
    const { options } = this;
    const { testMode, justRefresh } = options.sendmailOptions ?? {};
    return {
      ...onlySet({
        with_basket: options.withBasket,
        with_model_template: options.withTemplateModel,
        with_articles: options.withArticles,
        with_rubriques: options.withRubriques,
        with_owners: options.withOwners,
        with_history: options.withHistory,
        with_subscribers_count: options.withSubscribersCount,
        with_subscribers_list: options.withSubscribersList,
        perPage: options.limit,
      }),
      testMode: testMode || false,
      justRefresh: justRefresh || false,
    };
  }

  actions(): Actions {
    const action = (name: string) => ({ path: `${super.path()}/${name}`, query: this.query() });
    return { copy: action('copy'), subscribe: action('subscribe') };
  }

  /** Subscribes the user, or ends that. */
  toggleSubscribe(event?: Event): void {
    event?.stopPropagation();
    run(({ toggleSubscribe }) => toggleSubscribe(this));
  }

  /** Tells a user without an address that nothing can be sent to him. */
  displaySubscribeError(): void {
    ventChannel.trigger(Events.SHOW_MODAL, {
      type: Consts.MODAL_MESSAGE,
      title: 'main:newsletter.subscribeErrorModalTitle',
      contentText: 'main:newsletter.subscribeErrorModalMessage',
    });
  }

  /** Sends it, when the editor that saved it asked for that. Answers whether lists of baskets have changed. */
  async sendMail(): Promise<boolean | undefined> {
    const { mustSendmail, sendInstantMail } = this.get('customOptions') ?? {};
    if (!mustSendmail && !sendInstantMail) return undefined;
    const { sendMail } = await loadCommands();
    return sendMail(this);
  }

  getActionMenuLabelByAttribute(attribute: string): string {
    if (attribute !== 'isSubscribed') return '';
    return `harrowby:newsletter-viewer.${this.get('isSubscribed') ? 'unsubscribe' : 'subscribe'}`;
  }

  getIconActionButtonStyleByAttribute(attribute: string): 'primary' | '' {
    return attribute === 'isSubscribed' && this.get('isSubscribed') ? 'primary' : '';
  }

  getToggleButtonAttributeName() {
    return 'isSubscribed' as const;
  }

  getToggleButtonOnText(): string {
    return t('harrowby:newsletter-viewer.subscribe');
  }

  getToggleButtonFollowingText(): string {
    return t('harrowby:newsletter-viewer.subscribed');
  }

  getToggleButtonOffText(): string {
    return t('harrowby:newsletter-viewer.unsubscribe');
  }

  getToggleButtonCallback(event?: Event): void {
    this.toggleSubscribe(event);
  }
}

App.setModels({ Newsletter });
