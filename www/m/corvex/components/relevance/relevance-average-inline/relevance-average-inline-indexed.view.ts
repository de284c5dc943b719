import { lazy } from '@/lib/lazy';
import RelevanceAverageInlineView from './relevance-average-inline.view';

const loadOverview = lazy(() => import('../relevance-overview/relevance-overview-indexed.view'));

/** The same for a document that a search found: the first vote brings it into the platform. */
export default class RelevanceAverageInlineIndexedView extends RelevanceAverageInlineView {
  async initRelevanceOverview() {
    const Overview = await loadOverview();
    const { documentId, key, classicAnchor } = this.options;
    return new Overview({ documentId, model: this.model, key, classicAnchor });
  }
}
