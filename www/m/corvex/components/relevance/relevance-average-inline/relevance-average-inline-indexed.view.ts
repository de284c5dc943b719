import RelevanceAverageInlineView from './relevance-average-inline.view';

/** The same for a document that a search found: the first vote brings it into the platform. */
export default class RelevanceAverageInlineIndexedView extends RelevanceAverageInlineView {
  async initRelevanceOverview() {
    const { default: Overview } = await import('../relevance-overview/relevance-overview-indexed.view');
    const { documentId, key, classicAnchor } = this.options;
    return new Overview({ documentId, model: this.model, key, classicAnchor });
  }
}
