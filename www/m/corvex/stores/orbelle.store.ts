import metaSearchStore, { type SearchResultStore } from './meta-search.store';
import type { StoreAnswers } from './store';

const operations = ['getSearchTypes', 'getSearchResults', 'getContext', 'getCurrentSort'] as const;

/** The media-centred search asks the same store under its own name. */
export default metaSearchStore.answer('orbelle', operations);

declare module '@/message-channels' {
  interface MainRequests extends StoreAnswers<'orbelle', SearchResultStore, typeof operations> {}
}
