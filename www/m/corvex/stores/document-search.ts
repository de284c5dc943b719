import type { ArchivePeriod, DocumentFilters } from '@/corvex/collections/documents/documents.coll';
import { checkDocViewerFieldRight } from '@/lib/helpers/helpers-rights';
import type { Id, PageState } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { StoreRequest } from './store';

/** A sort of documents; 1 begins with the highest value, -1 with the lowest. */
export interface SearchSort {
  key: string;
  direction: number;
}

export interface SearchRequest<C> extends Omit<StoreRequest<C>, 'collection' | 'includes'> {
  filters?: DocumentFilters;
  archiveConf?: ArchivePeriod;
  /** The size of a page. */
  limit?: number;
  /** The saved search that is run, and whether only what is new to it is asked for. */
  requestId?: Id | false;
  forceNewDocs?: boolean;
  /** The address that shows the search, where that isn't the page's yet; false keeps it out of the saved searches. */
  portalRoute?: string | false;
  /** The page to begin with, its size and its order. */
  state?: Partial<PageState>;
}

/** The list request behind a search of documents. The server remembers the search, with the address that shows it. */
export function documentSearch<R extends SearchRequest<never>>(asked: R, currentSort: SearchSort) {
  const { limit, requestId, forceNewDocs, portalRoute, ...request } = asked;
  return {
    ...request,
    includes: {
      weight: true,
      with_nbComments: true,
      with_duplicates: false,
      with_analysis_terms: false,
      with_stats: true,
      attachments: true,
      rubriques: true,
      relevance: true,
      duplicateScore: checkDocViewerFieldRight('dupScore', undefined, 2) || undefined,
      requestId,
      forceNewDocs,
      storeQuery: portalRoute !== false,
      portalRoute: portalRoute || mainChannel.request('controller:getUrl'),
    },
    paginatorOptions: { pageSize: limit, currentSort },
  };
}
