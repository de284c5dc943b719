import { defineStore } from 'pinia';
import { pinia } from '@/lib/vue';
import store from '@/corvex/state-modules/store';

/** Lets any button ask the statistics of a search for one more table or chart. */
export const useSearchAnalytics = defineStore('searchAnalytics', {
  state: () => ({ addConfigRequests: 0 }),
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
