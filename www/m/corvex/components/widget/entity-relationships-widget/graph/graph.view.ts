/*
 * Passes the graph of an entity to EntityGraph and runs a layout once that is ready. A subclass
 * gets another arrangement by overriding `getLayout`; the rest is shared.
 */
import EntityGraph from '@/corvex/components/entity/entity-graph/entity-graph.view';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import type { RelationshipsOptions } from '@/corvex/components/widget/entity-relationships-widget/relationships';

/** The surroundings of an entity as a drawing. Triggers "rendered" after each drawing. */
export default class EntityRelationshipsGraphView extends View<RelationshipsOptions> {
  className() {
    return 'relationships-widget__graph';
  }

  regions() {
    return { graph: 'div' };
  }

  template() {
    return html`<div></div>`;
  }

  /**
   * Draws on attaching rather than on rendering, when the element is already in the document.
   */
  onAttach() {
    this.showGraph();
  }

  getLayout(): string {
    return 'fcose';
  }

  private showGraph(): void {
    const { entity, displayParameters } = this.options;
    const { nodes, edges } = entity.get('entityGraph') ?? {};
    const graph = new EntityGraph({ entity, nodes, edges, displayParameters });
    // Both listeners are registered before the graph is shown, so that events triggered during
    // showing aren't missed.
    this.listenTo(graph, 'graph:ready', () => graph.runLayout(this.getLayout()));
    this.listenTo(graph, 'rendered', () => this.trigger('rendered'));
    this.showChildView('graph', graph);
  }
}
