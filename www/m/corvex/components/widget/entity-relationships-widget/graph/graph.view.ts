import type Entity from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { loadModule } from '@/lib/modules';
import { View, type AnyView } from '@/lib/mvc';
import type { DisplayParameters, EntityGraphRecord, RelationshipsOptions } from '../relationships';

/** The drawing of an entity's relations, which the entity pages show too. */
export const ENTITY_GRAPH = 'corvex/components/entity/entity-graph/entity-graph.view';

type EntityGraph = new (
  options: EntityGraphRecord & { entity: Entity; displayParameters: DisplayParameters },
) => AnyView & { runLayout(layoutKey: string): void };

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

  onAttach() {
    this.showGraph().catch(console.error);
  }

  getLayout(): string {
    return 'fcose';
  }

  private async showGraph(): Promise<void> {
    const EntityGraph = await loadModule<EntityGraph>(ENTITY_GRAPH);
    if (this.isDestroyed()) return;
    const { entity, displayParameters } = this.options;
    const { nodes, edges } = entity.get('entityGraph') as EntityGraphRecord;
    const graph = new EntityGraph({ entity, nodes, edges, displayParameters });
    this.listenTo(graph, 'graph:ready', () => graph.runLayout(this.getLayout()));
    this.listenTo(graph, 'rendered', () => this.trigger('rendered'));
    this.showChildView('graph', graph);
  }
}

/** The same from top to bottom, as a company is organised. */
export class EntityOrganizationChartView extends EntityRelationshipsGraphView {
  getLayout(): string {
    return 'dagre';
  }
}
