/*
 * Holds the hashtags of several documents edited together, apart for all and for some of them.
 * fetchHashtags resets the choice and requests the collection, which `follow` then copies into the
 * state and copies again whenever it changes. The hashtags for some documents are worked out from
 * the selected ids and that copy, so they appear only once the list is there. Importing the module
 * also registers the store.
 */
import { defineStore } from 'pinia';
import { markRaw } from 'vue';
import type Hashtags from '@/corvex/collections/hashtags.coll';
import '@/corvex/stores/hashtag.store';
import type { Id } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import { mainChannel } from '@/message-channels';
import store from './store';

interface HashtagEntry {
  id: Id;
  value: string;
}

interface State {
  /** The ids, as texts, of what only some of the documents carry. */
  selected: string[];
  /** All that there are. */
  hashtags: HashtagEntry[];
  forAllDocs: HashtagEntry[];
}

/** The hashtags of several documents that are edited together. */
export const useHashtags = defineStore('hashtags', {
  state: (): State => ({ selected: [], hashtags: [], forAllDocs: [] }),

  getters: {
    getHashtags: (state) => state.hashtags,
    getForAllDocs: (state) => state.forAllDocs,
    // Ids are compared as texts, so id 7 matches '7'. A selected id that the list lacks is left
    // out.
    getForSomeDocs: (state) => state.hashtags.filter(({ id }) => state.selected.includes(String(id))),
  },

  actions: {
    fetchHashtags({ selected }: { selected: string[] }) {
      this.selected = selected;
      this.forAllDocs = [];
      void mainChannel.request('store:hashtag:getCollection', {
        all: true,
        success: (hashtags) => this.follow(hashtags),
      });
    },

    setForSomeDocs(hashtags: readonly HashtagEntry[]) {
      this.selected = hashtags.map(({ id }) => String(id));
    },

    setForAllDocs(hashtags: HashtagEntry[]) {
      this.forAllDocs = hashtags;
    },

    addForAllDocsElement(hashtag: HashtagEntry) {
      this.forAllDocs.push(hashtag);
    },

    /** Keeps in step with a list of the store's. */
    follow(hashtags: Hashtags) {
      // markRaw keeps Vue from wrapping the collection in a proxy; the state gets plain entries
      // instead.
      const list = markRaw(hashtags);
      const read = () => {
        this.hashtags = list.map((hashtag) => ({ id: hashtag.id!, value: hashtag.get('value') }));
      };
      // With the store as context, this drops only its own listeners. Without it, following the
      // same list twice would run a `read` twice for each change.
      list.off('update reset change:value', undefined, this);
      list.on('update reset change:value', read, this);
      read();
    },
  },
});

store.registerModule(useHashtags, pinia);

declare module './store' {
  interface StateModules {
    hashtags: typeof useHashtags;
  }
}
