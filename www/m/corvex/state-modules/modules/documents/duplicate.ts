import { defineStore } from 'pinia';
import { markRaw } from 'vue';
import { Consts } from '@/consts';
import type CapitalizedDocumentDuplicate from '@/corvex/models/documents/capitalized-document-duplicate.model';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import '@/corvex/stores/documents/capitalized-document-duplicate.store';
import type { Id } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import store from '@/corvex/state-modules/store';

/** What becomes of a duplicate. */
export type Operation = 'none' | 'merge' | 'delete';

/** An address under which a document was met, with its place in the list. */
export interface DuplicateUrl {
  url: string;
  index: number;
}

type Pair = CapitalizedDocumentDuplicate;

interface State {
  /** The document whose duplicates are shown. */
  original?: CapitalizedDocument;
  /** From 0 to 100. */
  originalScore: number;
  /** The pair that the reader compares. */
  compareSelected?: Pair;
  compareType?: string;
  /** The pairs by their `DUPLICATE_TYPE_`; the addresses stand among them under theirs. */
  allByType: Record<string, readonly (Pair | DuplicateUrl)[]>;
  operations: Record<Id, Exclude<Operation, 'none'>>;
}

const URLS = Consts.DUPLICATE_TYPE_URL;

/** The last change of addresses, settled either way. */
let saving: Promise<unknown> = Promise.resolve();

/** The duplicates of a document, and what the reader means to do with them. */
export const useDuplicate = defineStore('duplicate', {
  state: (): State => ({
    original: undefined,
    originalScore: 0,
    compareSelected: undefined,
    compareType: undefined,
    allByType: {},
    operations: {},
  }),

  getters: {
    getOperation:
      (state) =>
      (pair: Pair): Operation =>
        state.operations[pair.id!] ?? 'none',
    getUrlList: (state) => (): string[] =>
      ((state.allByType[URLS] ?? []) as DuplicateUrl[]).map(({ url }) => url),
  },

  actions: {
    init(data: {
      documentModel: CapitalizedDocument;
      documentScore: number;
      duplicates: Record<string, readonly Pair[]>;
      urlList: readonly string[];
    }): void {
      const { documentModel, documentScore, duplicates, urlList } = data;
      this.$patch((state) => {
        state.original = markRaw(documentModel);
        state.originalScore = documentScore;
        state.compareSelected = undefined;
        state.compareType = undefined;
        state.operations = {};
        state.allByType = Object.fromEntries(
          Object.entries(duplicates).map(([type, pairs]) => [type, pairs.map((pair) => markRaw(pair))]),
        );
      });
      this.initUrlList({ list: urlList });
    },

    setCompareSelected({ model, type }: { model: Pair; type: string }): void {
      this.compareSelected = markRaw(model);
      this.compareType = type;
    },

    setOperation({ id, operation }: { id: Id | undefined; operation: Operation }): void {
      if (!id) return;
      if (operation === 'none') delete this.operations[id];
      else this.operations[id] = operation;
    },

    initUrlList({ list }: { list: readonly string[] }): void {
      this.allByType = { ...this.allByType, [URLS]: list.map((url, index) => ({ url, index })) };
    },

    /** The whole list is sent each time: a change waits for the one before, and is made to what that has left. */
    changeUrlList({ id, change }: { id: Id; change(urls: string[]): string[] }): Promise<void> {
      const saved = saving.then(async () => {
        const isShown = !this.original || String(this.original.id) === String(id);
        const urls = isShown
          ? this.getUrlList()
          : await mainChannel.request('store:capitalized-document-duplicate:getUrls', { id });
        await this.updateUrlList({ id, urlList: change(urls) });
      });
      saving = saved.catch(() => undefined);
      return saved;
    },

    /** Saves the addresses; what is shown is what the server has kept. */
    async updateUrlList({ id, urlList }: { id: Id; urlList: readonly string[] }): Promise<void> {
      const list = await mainChannel.request('store:capitalized-document-duplicate:updateUrls', {
        id,
        data: urlList,
      });
      // Another document may be shown by now.
      if (!this.original || String(this.original.id) === String(id)) this.initUrlList({ list });
    },
  },
});

store.registerModule(useDuplicate, pinia);

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    duplicate: typeof useDuplicate;
  }
}
