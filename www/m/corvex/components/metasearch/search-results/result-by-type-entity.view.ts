/*
 * Adapts the entities list to search results, with pagination and selection of the first entry
 * switched on by default and a refetch after deletions.
 */
import EntitiesListView, {
  type EntitiesListOptions,
} from '@/corvex/components/generic-list/entities-list/entities-list.view';
import { refillAfterDeletion } from './refill';

/** The entities that a search found. */
export default class ResultByTypeEntityView extends EntitiesListView {
  preinitialize(options: EntitiesListOptions) {
    super.preinitialize(options);
    // Caller options win, even when false; null or undefined gives true.
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  initialize() {
    super.initialize();
    refillAfterDeletion(this);
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }
}
