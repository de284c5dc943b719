import SearchResultsView from '@/corvex/components/comments/views/comments-search.view';

/** The comments that a search found; a press anywhere in the classic page closes them. */
export default class ClassicSearchResultsView extends SearchResultsView {
  ui() {
    return { outside: '#layout-doc' };
  }
}
