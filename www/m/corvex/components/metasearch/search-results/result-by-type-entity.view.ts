import EntitiesListView, {
  type EntitiesListOptions,
} from '@/corvex/components/generic-list/entities-list/entities-list.view';
import { cancelableDebounce } from '@/lib/helpers/helpers';

/** The entities that a search found. */
export default class ResultByTypeEntityView extends EntitiesListView {
  preinitialize(options: EntitiesListOptions) {
    super.preinitialize(options);
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  initialize() {
    super.initialize();
    // A page that lost an entity for good gets the next one. Whoever is back before that has a new list, which hears no
    // "realRemove".
    const refill = cancelableDebounce(() => void this.collection.fetch(), 0);
    this.listenTo(this.collection, 'realRemove destroy', refill);
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }
}
