import { defineStore } from 'pinia';
import type { Id } from '@/lib/mvc';
import { pinia } from '@/lib/vue';
import store from '@/corvex/state-modules/store';

interface State {
  addConfigRequests: number;
  /** The set of tables that the user looked at last. */
  chosenSet: Id | undefined;
}

/** Lets any button ask the statistics of a search for one more table or chart. */
export const useSearchAnalytics = defineStore('searchAnalytics', {
  state: (): State => ({ addConfigRequests: 0, chosenSet: undefined }),
  actions: {
    triggerAddConfig(): void {
      this.addConfigRequests++;
    },
  },
});

store.registerModule(useSearchAnalytics, pinia);

declare module '@/corvex/state-modules/store' {
  interface StateModules {
    searchAnalytics: typeof useSearchAnalytics;
  }
}
