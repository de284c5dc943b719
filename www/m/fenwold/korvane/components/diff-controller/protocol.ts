/*
 * Nothing here runs: the imports are types, and the declarations merge into interfaces that other
 * modules own, so that senders and handlers of these messages are checked against the same
 * signatures. A request gives its sender a value, while a notification returns void and tells him
 * nothing of what came of it. Filters travel through these signatures in the shapes that the
 * preferences code uses.
 */
import type { TreeTab } from '@classic/tree/tree-controller';
import type { Consts } from '@/consts';
import type { Events } from '@/events';
import type { Model } from '@/lib/mvc';
import type DiffChipsSelector from '@/fenwold/korvane/components/diff-chips-selector/diff-chips-selector.view';
import type TreeSelectorView from '@/fenwold/korvane/components/tree-selector/views/tree-selector.view';
import type { DiffAdvancedSearch } from './diff.advanced-search';
import type { DiffQuery } from './diff.query';
import type { Filter, FilterValue, StoreAction, StoredFilters } from './filters';

/** A filter, or the values of the advanced form, which become several. */
export type NewFilter = Filter | { type: 'advanced'; value: StoredFilters };

/**
 * Both fields of the message and its argument are optional, so a handler has to cope with no
 * options at all.
 */
export interface SearchOptions {
  /** The panes that show the answer. */
  pos?: 'right' | 'left' | 'both';
}

declare module '@/events' {
  interface EventPayloads {
    /** The search is about to take the place of any basket. */
    [Events.BASKET_CLOSE](): void;
  }
}

/**
 * The merge works because the imports make this a module; otherwise the block would declare the
 * channels anew instead of adding to them.
 */
declare module '@/message-channels' {
  interface DiffRequests {
    'controller:getSelectedIdsByType'(type: string): FilterValue[] | undefined;
    'controller:getDiffCurrentTreeview'(): TreeTab | undefined;
    'controller:getSearchFiltersFromPref'(): Promise<Filter[] | undefined>;
  }
  // A change of preferences may carry a single filter, whereas `storeFilters` loops over an array.
  interface DiffNotifications {
    'controller:registerQuery'(query: DiffQuery): void;
    'controller:registerAdvancedSearch'(search: DiffAdvancedSearch): void;
    'controller:registerTreeSelector'(trees: TreeSelectorView): void;
    'controller:registerChipsView'(chips: DiffChipsSelector): void;
    'controller:onChipsViewLoaded'(): void;
    'controller:addSearchFilter'(filter: NewFilter): void;
    'controller:addAdvancedSearchFilter'(formText: string): void;
    'controller:removeSearchFilter'(filter: Filter): void;
    'controller:updateUserPref'(change: { action: StoreAction; prefs: Filter | Filter[] }): void;
    'controller:resetPagination'(): void;
    'controller:triggerSearch'(options?: SearchOptions): void;
    /** The next search opens this document. */
    'controller:setArticleIdToOpen'(id: FilterValue): void;
    'controller:basketSelected'(): void;
    'controller:openAdvancedSearchDialog'(chips?: DiffChipsSelector): void;
    'controller:setOpenStatusDialogCallback'(open: (event?: Event) => void): void;
    'controller:openStatusDialog'(event?: Event): void;
    'controller:changeTreeTab'(filter: Pick<Filter, 'type' | 'value'>): void;
    'controller:saveCurrentSelectedTreeView'(tab: TreeTab): void;
    'controller:refreshTreeStats'(request: { treeId?: string; clearCaches?: boolean }): void;
    /**
     * A sender may give some fields alone, so a handler can't count on a value being there.
     */
    [Consts.MS_FILTER_REMOVE](fields: Partial<Filter>): void;
    /**
     * The chip comes as a model, whose fields are read with `get`, not as a plain filter.
     */
    [Consts.MS_FILTER_EDIT](chip: Model<Filter>): void;
    [Consts.MS_FILTER_INTERACTION](type: string): void;
  }
}
