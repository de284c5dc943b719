import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import RelevanceAverageInlineView from './relevance-average-inline.view';

const loadOverview = lazy(
  () => import('@/corvex/components/relevance/relevance-overview/relevance-overview-indexed.view'),
);

/** The same for a document that a search found: the first vote brings it into the platform. */
export default class RelevanceAverageInlineIndexedView extends RelevanceAverageInlineView {
  async initRelevanceOverview() {
    if (this.options.documentId) return super.initRelevanceOverview();
    const Overview = await loadOverview();
    const { documentId, key, classicAnchor } = this.options;
    const overview = new Overview({ documentId, model: this.model, key, classicAnchor });
    this.listenTo(overview, 'captured', (id: Id) => Object.assign(this.options, { documentId: id }));
    return overview;
  }
}
