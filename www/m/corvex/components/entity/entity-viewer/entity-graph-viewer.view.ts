import { Events } from '@/events';
import type Entity from '@/corvex/models/entity.model';
import type { EntityType } from '@/corvex/models/entity.model';
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import EntityGraph from '@/corvex/components/entity/entity-graph/entity-graph.view';

interface GraphViewerOptions {
  /** The title of an entity, in place of a model that has its graph. */
  entityName?: string;
  entityType?: EntityType;
}

/** How many relations away from the entity the page shows. */
const DEPTH = 5;

/** The relations of an entity on a page of their own. */
export default class EntityGraphViewer extends View<GraphViewerOptions, Entity | undefined> {
  className() {
    return 'entity-graph-viewer';
  }

  regions() {
    return { graph: '.js-graph' };
  }

  template() {
    return html`<div class="entity-graph-viewer__graph js-graph"></div>`;
  }

  onRender() {
    const { entityName: title, entityType } = this.options;
    if (this.model || !title) return;
    const includes = {
      with_graphEntities: true,
      neighboors_deep: DEPTH,
      with_detailled_list: true,
      graph: 'entity_graph',
    };
    // The store tells of a failure.
    void mainChannel.request('store:entity:getItemByName', { title, includes }).done((entity) => {
      if (this.isDestroyed()) return;
      this.model = entity;
      if (entityType) entity.set({ entityType });
      if (this.isAttached()) this.showGraph();
    });
  }

  onAttach() {
    this.showGraph();
  }

  goBack(): void {
    this.triggerMethod(Events.VIEW_CANCEL);
  }

  private showGraph(): void {
    const entity = this.model;
    const graph = entity?.get('entityGraph');
    if (!entity || !graph) return;
    const { nodes, edges } = graph;
    const entityTypes = [...new Set(nodes.map(({ data }) => data.entityType))];
    const view = new EntityGraph({ entity, nodes, edges, displayParameters: { depth: DEPTH, entityTypes } });
    this.listenTo(view, 'graph:ready', () => view.runLayoutNodes());
    this.showChildView('graph', view);
  }
}
