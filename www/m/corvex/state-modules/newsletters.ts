import { defineStore } from 'pinia';
import { markRaw } from 'vue';
import { mayDelete } from '@/corvex/helpers/model-dialogs';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type NewsletterHistory from '@/corvex/models/newsletter-history.model';
import '@/corvex/stores/newsletter-history.store';
import { Collection, noteChange, type Id } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import { holdFor } from '@/ui/core/hold';
import store from './store';

/** A sending, as lists show it. */
export interface SendingRecord {
  id: Id;
  /** When it was sent, to be read. */
  name: string;
  articlesCount: number;
}

interface State {
  /** The sendings of one newsletter, newest first. */
  historyList: SendingRecord[];
  sendings?: Collection<NewsletterHistory>;
  /** The documents of the sendings that were opened, by the sendings' ids. */
  articlesByHistory: Record<Id, Collection<CapitalizedDocument>>;
}

/** What a newsletter's documents are sorted by, as its presentation names it. */
const SORT_KEYS: Record<string, string> = {
  date_publish: 'datetimePublish',
  date_capitalization: 'datetimeCapitalize',
  custom: 'custom',
};

function sortAsPresented(articles: Collection<CapitalizedDocument>, presentation: Record<string, unknown>) {
  const { orderby, order_direction: direction } = presentation;
  const key = SORT_KEYS[orderby as string] ?? 'timestamp';
  const sign = direction === 'desc' && key !== 'custom' ? -1 : 1;
  articles.comparator = (article: CapitalizedDocument) =>
    sign * (Number(Reflect.get(article.attributes, key)) || 0);
  articles.sort();
}

/** What a newsletter has sent. */
export const useNewsletters = defineStore('newsletters', {
  state: (): State => ({ historyList: [], sendings: undefined, articlesByHistory: {} }),

  getters: {
    getHistoryById: (state) => (id: Id) => state.historyList.find((sending) => sending.id === id),
    getArticlesByHistoryId: (state) => (id: Id) =>
      state.articlesByHistory[id] as Collection<CapitalizedDocument> | undefined,
    canDeleteHistory: (state) => (id: Id) =>
      state.historyList.some((sending) => sending.id === id) && state.sendings?.get(id)?.canDelete(),
  },

  actions: {
    setHistoryListFromBBColl(collection: Collection<NewsletterHistory>) {
      this.sendings?.off(undefined, undefined, this);
      const sendings = markRaw(collection);
      sendings.comparator = (sending: NewsletterHistory) => -sending.get('timestamp');
      sendings.sort();
      const read = () => {
        this.historyList = sendings.map((sending) => ({
          id: sending.id!,
          name: sending.get('name'),
          articlesCount: sending.get('articlesCount'),
        }));
      };
      sendings.on('update reset sort change:name change:articlesCount', read, this);
      this.sendings = sendings;
      read();
    },

    async fetchArticlesByHistory({ historyId }: { historyId: Id }): Promise<void> {
      const sending = await mainChannel.request('store:newsletter-history:getItem', { id: historyId });
      // The documents hold the texts that were sent now: lists that were read before have their own.
      noteChange();
      const articles: unknown = sending.get('articles');
      if (!(articles instanceof Collection)) throw new Error('The sending came without its documents');
      const presentation = sending.get('newsletter')?.get('presentation');
      if (presentation) sortAsPresented(articles, presentation);
      this.articlesByHistory[historyId] = markRaw(articles);
    },

    /** Its item on the page shows that it is on its way out. */
    async deleteHistory(id: Id, item?: HTMLElement) {
      if (!this.canDeleteHistory(id)) return;
      const text = (name: string) => `harrowby:newsletter-viewer.${name}`;
      const { name: date } = this.getHistoryById(id)!;
      if (!(await mayDelete(text('deleteTitle'), text('confirmDeleteMessage'), { date }))) return;
      const deleting = mainChannel.request('store:newsletter-history:delete', { id });
      holdFor(deleting, item ? [item] : []).catch(() => {});
    },
  },
});

store.registerModule(useNewsletters, pinia);

declare module './store' {
  interface StateModules {
    newsletters: typeof useNewsletters;
  }
}
