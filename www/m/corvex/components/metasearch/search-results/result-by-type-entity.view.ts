import EntitiesListView, {
  type EntitiesListOptions,
} from '@/corvex/components/generic-list/entities-list/entities-list.view';

/** The entities that a search found. */
export default class ResultByTypeEntityView extends EntitiesListView {
  preinitialize(options: EntitiesListOptions) {
    super.preinitialize(options);
    this.displayPaginationButtons = options.displayPaginationButtons ?? true;
    this.selectFirstDocOnLoad = options.selectFirstDocOnLoad ?? true;
  }

  initialize() {
    super.initialize();
    // A page that lost an entity for good gets the next one.
    this.listenTo(this.collection, 'destroy', () => void this.collection.fetch());
  }

  className() {
    return `${super.className()} results-by-type-group`;
  }
}
