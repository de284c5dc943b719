import { defineStore } from 'pinia';
import store from '../state-container';

/** Lets any button ask the statistics of a search for one more table or chart. */
export const useSearchAnalytics = defineStore('searchAnalytics', {
  state: () => ({ addConfigRequests: 0 }),
  actions: {
    triggerAddConfig(): void {
      this.addConfigRequests++;
    },
  },
});

store.registerModule(useSearchAnalytics);

declare module '../state-container' {
  interface StateModules {
    searchAnalytics: typeof useSearchAnalytics;
  }
}
