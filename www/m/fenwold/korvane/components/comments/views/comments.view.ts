/*
 * Replaces the list of the comments search by the one for classic pages, which shows the found
 * comments in resultsRegion with the document's id.
 */
import type Comments from '@/corvex/collections/comments.coll';
import CommentsView from '@/corvex/components/comments/views/comments.view';
import SearchResultsView from './search-results.view';

/** The discussion of a document inside a classic page. */
export default class ClassicCommentsView extends CommentsView {
  buildSearchResultsList(collection: Comments): void {
    this.showChildView(
      'resultsRegion',
      new SearchResultsView({ collection, idArticle: this.options.idArticle }),
    );
  }
}
